namespace Kelvo.Sim;

/// <summary>A hero's own courier: it carries items between the shops and the hero, and grows with the hero's level.</summary>
public sealed partial class CourierUnit : Unit
{
    public const string UnitName = "npc_kelvo_courier";
    public const int Slots = Inventory.Slots;
    public const int FlyingLevel = 4;
    public const int BurstLevel = 10;
    public const int ShieldLevel = 20;

    private const float RespawnBase = 45;
    private const float RespawnPerLevel = 5;
    private const float BountyBase = 20;
    private const float BountyPerLevel = 5;
    private const float CorpseTime = 2;
    private const float HomeRadius = 1200;
    private const float MeleeHeroDamage = 6;
    private const float RangedHeroDamage = 3;
    private const float OtherDamage = 1;

    public static new readonly List<CourierUnit> All = [];

    private float burstReadyAt;
    private float shieldReadyAt;

    public HeroUnit Owner { get; private set; } = null!;

    public int Level { get; private set; }

    /// <summary>Once it flies it always does.</summary>
    public bool Flying { get; private set; }

    public CourierState State { get; private set; }

    /// <summary>Where it returns and respawns.</summary>
    public Vector3 BasePos { get; private set; }

    /// <summary>-1 while alive.</summary>
    public float RespawnAt { get; private set; } = -1;

    public float RespawnLeft => IsAlive ? 0 : Math.Max(0, RespawnAt - SimTime.Now);

    public bool BurstUnlocked => Level >= BurstLevel;
    public bool ShieldUnlocked => Level >= ShieldLevel;
    public float BurstCooldownLeft => Math.Max(0, burstReadyAt - SimTime.Now);
    public float ShieldCooldownLeft => Math.Max(0, shieldReadyAt - SimTime.Now);
    public float BurstCooldown => AbilityValue(CourierBurst.Name, "AbilityCooldown");
    public float ShieldCooldown => AbilityValue(CourierShield.Name, "AbilityCooldown");

    public bool InHomeShop => ShopZones.HasZones ? ShopZones.In(this, ShopZones.Home) : KelvoUnits.Flat(Position, BasePos) <= HomeRadius;

    public bool InSecretShop => IsAlive && ShopZones.In(this, ShopZones.Secret);

    public override float BountyGoldMin => BountyBase + BountyPerLevel * Level;
    public override float BountyGoldMax => BountyGoldMin;
    public override float BountyXp => 0;
    public override bool FlyingVisionNow => Flying;

    public override bool Blind
    {
        get
        {
            foreach (var zone in MapData.CourierNoVision)
            {
                if (IsAlive && zone.Contains(Position, KelvoUnits.U(HullRadius)))
                    return true;
            }

            return false;
        }
    }

    public static CourierUnit? Of(HeroUnit? hero)
    {
        foreach (var courier in All)
        {
            if (courier.Owner == hero)
                return courier;
        }

        return null;
    }

    /// <summary>Spawns the hero's courier at its team's numbered spawn; null when it has one or couriers are not defined.</summary>
    public static CourierUnit? SpawnFor(HeroUnit? owner, int slot)
    {
        if (!Exists(owner) || Of(owner) is not null || GameData.Unit(UnitName) is not { } def)
            return null;

        string spawn = "info_courier_spawn_" + owner.Team.Word();
        if (!MapData.CourierSpawns.TryGetValue($"{spawn}_{slot}", out var point) && !MapData.CourierSpawns.TryGetValue(spawn, out point))
            point = owner.SpawnPoint;
        if (HeroDemo.Active && HeroDemo.Fountain(owner.Team) is { } fountain)
            point = fountain;

        var courier = new SceneObject("courier_" + owner.Def.Name, point, Quaternion.Identity).Add<CourierUnit>();
        courier.Init(owner, def, KelvoNav.NearestWalkable(point));
        return courier;
    }

    public static void DespawnAll()
    {
        for (int i = All.Count - 1; i >= 0; i--)
            All[i].Object.Destroy();
    }

    /// <summary>Hands the courier and its load to another hero.</summary>
    public void Rebind(HeroUnit hero)
    {
        Owner = hero;
        foreach (var item in Items)
        {
            item?.MoveTo(hero);
            item?.Purchaser = hero;
        }

        Level = 0;
        FollowOwnerLevel();
    }

    /// <summary>Goes over to its owner's new side, to the base there.</summary>
    public void ChangeSides()
    {
        Team = Owner.Team;
        BasePos = KelvoNav.NearestWalkable(HeroDemo.Fountain(Team) ?? Owner.SpawnPoint);
        if (IsAlive)
        {
            Idle(CourierState.AtBase);
            StandAtBase();
        }
    }

    public override void SimTick()
    {
        if (!Exists(Owner))
        {
            GameWorld.Despawn(Object);
            return;
        }

        FollowOwnerLevel();
        base.SimTick();
        if (IsAlive)
        {
            RunTask();
        }
        else if (SimTime.Now >= RespawnAt)
        {
            Respawn();
        }
        else if (SimTime.Now - DeathTime > CorpseTime)
        {
            Position = Orders.SnapToGround(BasePos);
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        All.Add(this);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        All.Remove(this);
    }

    /// <summary>A courier counts hits, not damage.</summary>
    protected override float ModifyIncoming(DamageInfo d, float amount) => d switch
    {
        { IsAttack: false } or { Attacker: null } => 0,
        { Attacker: HeroUnit or IllusionUnit } => d.Attacker.IsMeleeNow ? MeleeHeroDamage : RangedHeroDamage,
        _ => OtherDamage,
    };

    protected override void OnDeath(DamageInfo killingBlow)
    {
        Idle(CourierState.Dead);
        RespawnAt = SimTime.Now + RespawnBase + RespawnPerLevel * Level;
        var killer = Rewards.Credit(killingBlow.Attacker);
        GameEvents.Emit(new GameEvent
        {
            Kind = GameEventKind.CourierKilled,
            Entity = Id,
            Name = Def.Name,
            Team = Team,
            Other = killer?.Id ?? 0,
            OtherName = killer?.Def.Name,
            OtherTeam = killer?.Team ?? Team.None,
            Value = Maths.RoundEven(BountyGoldMin),
            Pos = Position,
        });
    }

    private static float AbilityValue(string ability, string key) => GameData.Ability(ability)?.Value(key, 1) ?? 0;

    private void Init(HeroUnit owner, UnitDef def, Vector3 home)
    {
        Owner = owner;
        BasePos = home;
        InitUnit(def, owner.Team);
        Orders.autoAcquire = false;
        FollowOwnerLevel();
        StandAtBase();
    }

    private void StandAtBase()
    {
        Position = Orders.SnapToGround(BasePos);
        AddModifier(new CourierPassive(this), this, null, -1);
        State = CourierState.AtBase;
    }

    private void Respawn()
    {
        RespawnAt = -1;
        Revive();
        Orders.OnRespawn();
        StandAtBase();
        Fx.On(HeroEffects.Respawn, this);
    }

    private void FollowOwnerLevel()
    {
        int level = Math.Clamp(Owner.Level, 1, KelvoRules.MaxLevel);
        if (level != Level && Level > 0 && IsAlive)
            Fx.On(HeroEffects.LevelUp, this);

        Level = level;
        Flying |= level >= FlyingLevel;
    }

    private CommandResult UseBoost(Modifier boost, string ability, bool unlocked, ref float readyAt)
    {
        if (!unlocked || SimTime.Now < readyAt)
            return unlocked ? CommandResult.Cooldown : CommandResult.Failed;

        AddModifier(boost, this, null, AbilityValue(ability, "duration"));
        readyAt = SimTime.Now + AbilityValue(ability, "AbilityCooldown");
        return CommandResult.Ok;
    }
}
