namespace Kelvo.Data;

/// <summary>The definition of a unit: its own block over a fallback block. What the simulation reads every step is parsed once.</summary>
public class UnitDef
{
    private const int AbilitySlots = 35;

    public readonly string Name;
    public readonly Json Raw;

    private readonly Json? baseDef;
    private readonly Dictionary<string, float> floats = [];

    public UnitDef(string name, Json raw, Json? baseDef)
    {
        Name = name;
        Raw = raw;
        this.baseDef = baseDef;
        (HullRadius, CollisionPadding) = HullOf(S("BoundsHullName"));
        RelationshipClass = RelationshipOf(S("UnitRelationshipClass"));
        FlyingVision = S("MovementCapabilities") == "KELVO_UNIT_CAP_MOVE_FLY";
        AttackRangeActivityModifiers = Thresholds("AttackRangeActivityModifiers");
        AttackSpeedActivityModifiers = Thresholds("AttackSpeedActivityModifiers");
        MovementSpeedActivityModifiers = Thresholds("MovementSpeedActivityModifiers");
        ClearCache();
    }

    /// <summary>Every ability in slot order, a hero's talents and attribute bonus included. Shared: do not change.</summary>
    public List<string> Abilities { get; private set; } = [];

    public float ModelScale { get; private set; }
    public float HealthBarOffset { get; private set; }
    public float BaseHealth { get; private set; }
    public float BaseHealthRegen { get; private set; }
    public float BaseMana { get; private set; }
    public float BaseManaRegen { get; private set; }
    public float BaseArmor { get; private set; }
    public float MagicResist { get; private set; }
    public float AttackDamageMin { get; private set; }
    public float AttackDamageMax { get; private set; }
    public float BaseAttackTime { get; private set; }
    public float BaseAttackSpeed { get; private set; }
    public float AttackPoint { get; private set; }
    public float AttackRange { get; private set; }
    public float AttackAcquisitionRange { get; private set; }
    public float AttackRangeBuffer { get; private set; }
    public float ProjectileSpeed { get; private set; }
    public float MoveSpeed { get; private set; }
    public float TurnRate { get; private set; }
    public float DayVision { get; private set; }
    public float NightVision { get; private set; }
    public float BountyGoldMin { get; private set; }
    public float BountyGoldMax { get; private set; }
    public float BountyXp { get; private set; }
    public bool DisableDamageDisplay { get; private set; }
    public bool HasAggressiveStance { get; private set; }
    public bool WakesNeutrals { get; private set; }
    public bool IsMelee { get; private set; }
    public bool CanAttack { get; private set; }
    public bool CanMove { get; private set; }
    public string? Model { get; private set; }
    public string? ProjectileModel { get; private set; }
    public string? AnimationModifier { get; private set; }
    public string? DeathSound { get; private set; }
    public bool FlyingVision { get; }
    public float HullRadius { get; }
    public float CollisionPadding { get; }

    /// <summary>1 hero, 2 building, 3 barracks, 4 siege, 5 ward, 6 courier, 7 attached, 0 anything else.</summary>
    public int RelationshipClass { get; }

    public (string Name, float Threshold)[] AttackRangeActivityModifiers { get; }
    public (string Name, float Threshold)[] AttackSpeedActivityModifiers { get; }
    public (string Name, float Threshold)[] MovementSpeedActivityModifiers { get; }
    public float LoadoutScale => KV.Str(Raw, "LoadoutScale") is not null ? F("LoadoutScale", 1) : ModelScale;
    public string LocalizedName => GameData.Localize(Name, Name);

    /// <summary>The text under a key, from the own block or the fallback block.</summary>
    public string? S(string key) => KV.Str(Raw, key) ?? KV.Str(baseDef, key);

    /// <summary>The number under a key, parsed on the first request.</summary>
    public float F(string key, float fallback = 0)
    {
        if (!floats.TryGetValue(key, out float number))
            floats[key] = number = KV.Float(KV.Str(Raw, key) is not null ? Raw : baseDef, key, fallback);

        return number;
    }

    /// <summary>The activity modifiers under a key, each with the value from which it applies.</summary>
    public (string Name, float Threshold)[] Thresholds(string key)
    {
        var thresholds = new List<(string, float)>();
        foreach (var (name, value) in (Raw[key] is not null ? Raw : baseDef).BlockOrEmpty(key).Members)
        {
            if (KV.TryNumber(value.IsNumber ? value.ToString() : value.Text, out float threshold))
                thresholds.Add((name, threshold));
        }

        return [.. thresholds];
    }

    /// <summary>Reads numbers and texts again after the block has changed.</summary>
    public void ClearCache()
    {
        floats.Clear();
        Abilities = [.. Enumerable.Range(1, AbilitySlots).Select(slot => S("Ability" + slot) ?? "").Where(ability => ability != "")];
        ModelScale = F("ModelScale", 1);
        HealthBarOffset = F("HealthBarOffset", -1);
        BaseHealth = F("StatusHealth");
        BaseHealthRegen = F("StatusHealthRegen");
        BaseMana = F("StatusMana");
        BaseManaRegen = F("StatusManaRegen");
        BaseArmor = F("ArmorPhysical");
        MagicResist = F("MagicalResistance");
        AttackDamageMin = F("AttackDamageMin");
        AttackDamageMax = F("AttackDamageMax");
        BaseAttackTime = F("AttackRate", 1.7f);
        BaseAttackSpeed = F("BaseAttackSpeed", 100);
        AttackPoint = F("AttackAnimationPoint");
        AttackRange = F("AttackRange");
        AttackAcquisitionRange = F("AttackAcquisitionRange");
        AttackRangeBuffer = F("AttackRangeBuffer");
        ProjectileSpeed = F("ProjectileSpeed");
        MoveSpeed = F("MovementSpeed");
        TurnRate = F("MovementTurnRate");
        DayVision = F("VisionDaytimeRange");
        NightVision = F("VisionNighttimeRange");
        BountyGoldMin = F("BountyGoldMin");
        BountyGoldMax = F("BountyGoldMax");
        BountyXp = F("BountyXP");
        DisableDamageDisplay = F("DisableDamageDisplay") != 0;
        HasAggressiveStance = F("HasAggressiveStance") > 0;
        WakesNeutrals = F("WakesNeutrals", 1) != 0;
        IsMelee = S("AttackCapabilities") == "KELVO_UNIT_CAP_MELEE_ATTACK";
        CanAttack = S("AttackCapabilities") != "KELVO_UNIT_CAP_NO_ATTACK";
        CanMove = S("MovementCapabilities") != "KELVO_UNIT_CAP_MOVE_NONE";
        Model = S("Model");
        ProjectileModel = S("ProjectileModel");
        AnimationModifier = S("AnimationModifier");
        DeathSound = S("SoundSet") is { } set ? set + ".Death" : null;
    }

    private static (float Radius, float Padding) HullOf(string? name) => name switch
    {
        "KELVO_HULL_SIZE_SMALLEST" => (2, 2),
        "KELVO_HULL_SIZE_SMALL" => (8, 10),
        "KELVO_HULL_SIZE_REGULAR" => (16, 20),
        "KELVO_HULL_SIZE_SIEGE" => (16, 24),
        "KELVO_HULL_SIZE_LARGE" => (40, 1),
        "KELVO_HULL_SIZE_BIG_HERO" => (40, 3),
        "KELVO_HULL_SIZE_HUGE" => (80, 0),
        "KELVO_HULL_SIZE_FILLER" => (96, 16),
        "KELVO_HULL_SIZE_TOWER" => (144, 0),
        "KELVO_HULL_SIZE_BARRACKS" => (144, 16),
        "KELVO_HULL_SIZE_BUILDING" => (0, 16),
        _ => (24, 3),
    };

    private static int RelationshipOf(string? name) => name switch
    {
        "KELVO_NPC_UNIT_RELATIONSHIP_TYPE_HERO" => 1,
        "KELVO_NPC_UNIT_RELATIONSHIP_TYPE_BUILDING" => 2,
        "KELVO_NPC_UNIT_RELATIONSHIP_TYPE_BARRACKS" => 3,
        "KELVO_NPC_UNIT_RELATIONSHIP_TYPE_SIEGE" => 4,
        "KELVO_NPC_UNIT_RELATIONSHIP_TYPE_WARD" => 5,
        "KELVO_NPC_UNIT_RELATIONSHIP_TYPE_COURIER" => 6,
        "KELVO_NPC_UNIT_RELATIONSHIP_TYPE_ATTACHED" => 7,
        _ => 0,
    };
}
