namespace Kelvo.Data;

/// <summary>The definition of an ability: behaviour, targeting and the table of its per-level values.</summary>
public partial class AbilityDef
{
    /// <summary>The values that every ability has, which may be written in its block itself.</summary>
    public static readonly IReadOnlyList<string> TopLevelValues =
    [
        "AbilityCooldown", "AbilityManaCost", "AbilityCastRange", "AbilityCastPoint", "AbilityDuration",
        "AbilityChannelTime", "AbilityDamage", "AbilityHealthCost", "AbilityCharges", "AbilityChargeRestoreTime",
    ];

    public readonly string Name;
    public readonly Json Raw;
    public readonly AbilityBehavior Behavior;
    public readonly int ScepterUpgradeId;
    public readonly int ShardUpgradeId;

    private readonly Dictionary<string, AbilityValue> values = [];
    private readonly string nameToken;
    private bool targetsInvulnerable;

    public AbilityDef(string name, Json raw)
    {
        Name = name;
        Raw = raw;
        nameToken = "KELVO_Tooltip_ability_" + name;
        Behavior = ParseBehavior(KV.Str(raw, "AbilityBehavior")) | (KV.Flag(raw, "Innate") ? AbilityBehavior.Innate : 0);
        ScepterUpgradeId = KV.Int(raw, "ScepterUpgradeID");
        ShardUpgradeId = KV.Int(raw, "ShardUpgradeID");
        ReadValues();
        FindCommonValues();
        ReadKeys();
        TeamMask = ParseTeam(TargetTeam);
        TypeMask = ParseType(TargetType);
        FlagMask = ParseFlags(TargetFlags);
    }

    public string? DamageType { get; private set; }
    public string? CastAnimation { get; private set; }
    public string? Dispellable { get; private set; }
    public string? SpellImmunity { get; private set; }
    public string? SharedCooldown { get; private set; }
    public string TargetTeam { get; private set; } = "";
    public string TargetType { get; private set; } = "";
    public string TargetFlags { get; private set; } = "";
    public string Texture { get; private set; } = "";
    public bool Learnable { get; private set; }
    public bool IsUltimate { get; private set; }
    public bool PiercesDebuffImmunity { get; private set; }

    /// <summary>The written level cap; <see cref="MaxLevelFor"/> adds what talents and the scepter change.</summary>
    public int MaxLevel { get; private set; }

    public TargetTeam TeamMask { get; }
    public TargetType TypeMask { get; }
    public TargetFlags FlagMask { get; }
    public string LocalizedName => GameData.Localize(nameToken, Name);
    public bool Visible => !Is(AbilityBehavior.Hidden);
    public bool Passive => Is(AbilityBehavior.Passive);

    /// <summary>The value table, in the order in which the keys were written.</summary>
    public IReadOnlyDictionary<string, AbilityValue> Values => values;

    public static AbilityBehavior ParseBehavior(string? text) => FlagWords.Behavior.Parse(text);

    public static TargetTeam ParseTeam(string? text) => FlagWords.Team.Parse(text);

    public static TargetType ParseType(string? text) => FlagWords.Type.Parse(text);

    public static TargetFlags ParseFlags(string? text) => FlagWords.Condition.Parse(text);

    /// <summary>True when any of the given flags is set.</summary>
    public bool Is(AbilityBehavior flags) => (Behavior & flags) != 0;

    public bool Has(string key) => values.ContainsKey(key);

    /// <summary>Debuff immunity never forbids aiming at an enemy; it only decides what the ability then does.</summary>
    public bool CanTargetEnemy(bool invulnerable, bool debuffImmune) => !invulnerable || targetsInvulnerable;

    public override string ToString() => Name;

    /// <summary>Reads the keys that an addon may override.</summary>
    internal virtual void ReadKeys()
    {
        DamageType = KV.Str(Raw, "AbilityUnitDamageType");
        CastAnimation = KV.Str(Raw, "AbilityCastAnimation");
        Dispellable = KV.Str(Raw, "SpellDispellableType");
        SpellImmunity = KV.Str(Raw, "SpellImmunityType");
        SharedCooldown = KV.Str(Raw, "AbilitySharedCooldown") is { Length: > 0 } group ? group : null;
        TargetTeam = KV.Str(Raw, "AbilityUnitTargetTeam", "");
        TargetType = KV.Str(Raw, "AbilityUnitTargetType", "");
        TargetFlags = KV.Str(Raw, "AbilityUnitTargetFlags", "");
        Texture = KV.Str(Raw, "AbilityTextureName", Name == HeroDef.AttributeBonus ? "attribute_bonus" : Name);
        Learnable = !Is(AbilityBehavior.NotLearnable) && (Raw["OnLearnbar"] is not { } shown || (shown.Text ?? shown.ToString()) != "0");
        IsUltimate = KV.Str(Raw, "AbilityType", "").EndsWith("ABILITY_TYPE_ULTIMATE", StringComparison.Ordinal);
        PiercesDebuffImmunity = SpellImmunity == "SPELL_IMMUNITY_ENEMIES_YES";
        MaxLevel = KV.Int(Raw, "MaxLevel", KV.Int(Raw, "MaxUpgradeLevel", IsUltimate ? 3 : 4));
        targetsInvulnerable = TargetFlags.Contains("INVULNERABLE");
    }

    private void ReadValues()
    {
        foreach (string key in TopLevelValues)
        {
            if (Raw[key] is { IsString: true } text)
                values[key] = AbilityValue.Parse(text);
        }

        foreach (var (key, value) in Raw.BlockOrEmpty("AbilityValues").Members)
        {
            try
            {
                values[key] = AbilityValue.Parse(value);
            }
            catch (FormatException error)
            {
                throw Documents.Damaged($"{Name}.{key}", error);
            }
        }
    }
}
