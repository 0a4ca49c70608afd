namespace Kelvo.Sim;

/// <summary>The kinds of building.</summary>
public enum BuildingKind
{
    Tower,
    Barracks,
    Ancient,
    Fountain,
    Filler,
}

/// <summary>A tower, barracks, main building, fountain or filler; invulnerable while the buildings that protect it stand.</summary>
public sealed partial class BuildingUnit : Unit
{
    public const float TowerAuraRadius = 900;
    public const float AuraInterval = 0.25f;

    private const float AuraLinger = 0.5f;
    private const float RadiantFountainRadius = 1275, DireFountainRadius = 1370;
    private const float TowerTrueSight = 860, FountainTrueSight = 1200;
    private const int FullBottle = 3;

    /// <summary>Standing and fallen, in the order of creation.</summary>
    public static readonly List<BuildingUnit> AllBuildings = [];

    public BuildingKind Kind;

    /// <summary>1 to 4 for towers, 3 for barracks, else 0.</summary>
    public int Tier;

    /// <summary>"top", "mid", "bot" or empty.</summary>
    public string Lane = "";

    /// <summary>Names the building to the clients.</summary>
    public string ViewKey = "";

    /// <summary>The name by which other map entries refer to it.</summary>
    public string? TargetName;

    private MapData.Building? mapEntry;
    private int protectors;
    private bool vulnerableOnCreepSpawn;
    private string[] protectedNames = [];
    private float nextAura;

    public static bool CreepsSpawned => GameWorld.Instance is not { MatchTime: < 0 };

    public bool MeleeBarracks { get; private set; }
    public bool MapInvulnerable => protectors > 0 || (vulnerableOnCreepSpawn && (!CreepsSpawned || DuelRules.SideTower(this)));

    public override bool Untargetable => MapInvulnerable || base.Untargetable;
    public override float HullRadius => BuildingHull(Def, mapEntry?.ModelHalfX ?? 0);

    public override float TrueSight => Kind switch
    {
        _ when !IsAlive => 0,
        BuildingKind.Tower or BuildingKind.Ancient => TowerTrueSight,
        BuildingKind.Fountain => FountainTrueSight,
        _ => 0,
    };

    public static BuildingUnit? ByName(string targetName) => AllBuildings.Find(building => building.TargetName == targetName);

    public static float BuildingHull(UnitDef def, float modelHalfWidth) => KelvoRules.BuildingHull(def, modelHalfWidth);

    public static bool BarracksDown(Team team, string lane, bool melee)
    {
        foreach (var b in AllBuildings)
        {
            if (b.Kind == BuildingKind.Barracks && b.Team == team && b.Lane == lane && b.MeleeBarracks == melee && !b.IsAlive)
                return true;
        }
        return false;
    }

    public static bool AllBarracksDown(Team team) => CountBarracks(team, standing: true) == 0 && CountBarracks(team, standing: false) > 0;

    public static int CountBarracks(Team team, bool standing)
    {
        int count = 0;
        foreach (var b in AllBuildings)
        {
            if (b.Kind == BuildingKind.Barracks && b.Team == team && b.IsAlive == standing)
                count++;
        }
        return count;
    }

    public void Init(string unitName, Team team, BuildingKind kind, int tier, string lane, string viewKey)
    {
        InitUnit(GameData.Unit(unitName) ?? throw new ArgumentException($"There is no unit '{unitName}'.", nameof(unitName)), team);
        Kind = kind;
        Tier = tier;
        Lane = lane;
        ViewKey = viewKey;
        MeleeBarracks = kind == BuildingKind.Barracks && unitName.Contains("_melee_");
        Orders.fixedFacing = true;
        Orders.autoAcquire = Def.CanAttack;
        if (!AllBuildings.Contains(this))
            AllBuildings.Add(this);
        UpdateInvulnerability();
        AddBuildingModifiers();
    }

    /// <summary>How many buildings protect this one, and the names of those it protects itself.</summary>
    public void SetMapLinks(string targetName, int invuln, bool vulnerableOnCreepSpawn, string[]? reduce)
    {
        TargetName = targetName;
        protectors = invuln;
        this.vulnerableOnCreepSpawn = vulnerableOnCreepSpawn;
        protectedNames = reduce ?? [];
        UpdateInvulnerability();
    }

    public void SetLook(MapData.Building entry) => mapEntry = entry;

    public void ReduceInvulnCount()
    {
        protectors--;
        UpdateInvulnerability();
    }

    public override void SimTick()
    {
        base.SimTick();
        if (!IsAlive || Def is null)
            return;
        UpdateInvulnerability();
        if (SimTime.Now < nextAura)
            return;
        nextAura = SimTime.Now + AuraInterval;
        if (Kind == BuildingKind.Fountain)
            PulseFountainAura();
        else if (Kind == BuildingKind.Tower)
            PulseTowerAura();
    }

    /// <summary>Under the glyph, towers above the first tier also shoot at the nearest other enemies.</summary>
    public override void ExtraAttackTargets(Unit main, List<Unit> result)
    {
        if (Kind != BuildingKind.Tower || Tier == 1 || Find<GlyphModifier>() is null)
            return;
        using var near = RentedList<Unit>.Rent();
        InRadius(Position, AttackRange, near);
        foreach (var other in near)
        {
            if (other == main || !IsEnemy(other) || !CanAttack(other) || other is BuildingUnit || other.Invisible)
                continue;
            int place = result.Count;
            while (place > 0 && DistanceTo(result[place - 1]) > DistanceTo(other))
                place--;
            result.Insert(place, other);
        }
        if (result.Count > Glyph.MultishotTargets)
            result.RemoveRange(Glyph.MultishotTargets, result.Count - Glyph.MultishotTargets);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // At once, so that a map built in the same frame does not take the old buildings for its own.
        if (!Exists(this))
            AllBuildings.Remove(this);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        AllBuildings.Remove(this);
    }

    private void UpdateInvulnerability() => Invulnerable = Kind == BuildingKind.Fountain || MapInvulnerable;

    private void AddBuildingModifiers()
    {
        if (Kind == BuildingKind.Fountain)
            return;
        if (Find<BackdoorProtection>() is null && DefinitionAbility.Find(Def, "backdoor_protection") is { } backdoor)
            AddModifier(new BackdoorProtection(backdoor), this, null, -1);
        CreepSiege.Apply(this);
        if (Kind == BuildingKind.Tower && Def.Name.Contains("tower4"))
            AddOrRefresh<ArmorPerBarracks>(this, null, -1);
    }

    private void PulseFountainAura()
    {
        float radius = Team == Team.Dire ? DireFountainRadius : RadiantFountainRadius;
        foreach (var ally in All)
        {
            if (ally.Team != Team || ally is BuildingUnit or WardUnit || !ally.IsAlive || !ally.WithinRadius(Position, radius))
                continue;
            ally.AddOrRefresh<FountainAuraBuff>(this, null, AuraLinger);
            if (ally is not HeroUnit hero)
                continue;
            foreach (var item in hero.Items.Bag)
            {
                if (item?.Def.Name == "item_bottle")
                    item.Charges = FullBottle;
            }
        }
    }

    private void PulseTowerAura()
    {
        foreach (var ally in All)
        {
            if (ally.Team == Team && ally.LooksLikeHero && ally.IsAlive && ally.WithinRadius(Position, TowerAuraRadius))
                ally.AddOrRefresh<TowerAuraBonus>(this, null, AuraLinger)?.FirstTier = Tier == 1;
        }
    }
}
