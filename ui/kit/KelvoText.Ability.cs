namespace Kelvo.Ui;

// The whole tooltip of an ability.
public static partial class KelvoText
{
    private static readonly (string Suffix, string Token)[] DamageTokens =
        [("MAGICAL", "Magical"), ("PHYSICAL", "Physical"), ("PURE", "Pure")];
    private static readonly (string Suffix, string Token)[] DispelTokens =
        [("YES_STRONG", "Yes_Strong"), ("_YES", "Yes_Soft"), ("_NO", "No")];
    private static readonly (string Suffix, string Token)[] ImmunityTokens =
        [("ALLIES_YES_ENEMIES_NO", "AlliesYesEnemiesNo"), ("_YES", "Yes"), ("_NO", "No")];

    /// <summary>The first that fits holds.</summary>
    private static readonly (AbilityBehavior[] Needs, string Token)[] BehaviourTokens =
    [
        ([AbilityBehavior.Aura], "Aura"),
        ([AbilityBehavior.Passive], "Passive"),
        ([AbilityBehavior.Channelled], "Channeled"),
        ([AbilityBehavior.Toggle], "Toggle"),
        ([AbilityBehavior.UnitTarget, AbilityBehavior.Point], "UnitOrPoint_Target"),
        ([AbilityBehavior.UnitTarget], "Target"),
        ([AbilityBehavior.Point], "Point"),
        ([AbilityBehavior.NoTarget], "NoTarget"),
    ];

    public static AbilityTooltip Ability(AbilityDef def, int level, IValueContext context) => new(
        Name: AbilityName(def).ToUpperInvariant(),
        Level: level < 1 ? "" : GameData.Localize("KELVO_AbilityTooltip_Level", "{s:level}").Replace("{s:level}", level.ToString()),
        Description: FillRich(TextOf(def, "Description"), def, context, level, key => AttributeLine(def, key, context, level) is not null),
        Attributes: string.Join('\n', AttributeLines(def, context, level)),
        Cooldown: Cost(def, AnyValue(def, "AbilityCharges", context) ? "AbilityChargeRestoreTime" : "AbilityCooldown", context, level),
        Mana: Cost(def, "AbilityManaCost", context, level),
        Lore: Html(TextOf(def, "Lore")),
        Target: TargetLines(def));

    /// <summary>What an ability does, with its values at all levels, for where no table of them stands beside it.</summary>
    public static string Description(AbilityDef def, IValueContext context) => FillRich(TextOf(def, "Description"), def, context, level: 1);

    /// <summary>Appends a label with its value, unless the value has no text.</summary>
    public static void TargetLine(List<string> lines, string labelKey, string valueKey)
    {
        if (GameData.Localize(valueKey, "") is { Length: > 0 } value)
            lines.Add($"{GameData.Localize(labelKey, "")} {Paint(Html(value), current: true)}");
    }

    private static string Cost(AbilityDef def, string key, IValueContext context, int level) =>
        !def.Passive && AnyValue(def, key, context) ? LevelsRich(def, key, context, level) : "";

    private static IEnumerable<string> AttributeLines(AbilityDef def, IValueContext context, int level) =>
        def.Values.Keys.Select(key => AttributeLine(def, key, context, level)).Prepend(RangeLine(def, context, level)).OfType<string>();

    private static string? RangeLine(AbilityDef def, IValueContext context, int level)
    {
        const string Key = "AbilityCastRange";
        bool aimed = def.Is(AbilityBehavior.Point) || def.Is(AbilityBehavior.UnitTarget);
        if (!aimed || !def.Has(Key) || !AnyValue(def, Key, context))
            return null;
        return $"{GameData.Localize("KELVO_ToolTip_CastRange", "Дальность:")} {LevelsRich(def, Key, context, level)}";
    }

    private static string? AttributeLine(AbilityDef def, string key, IValueContext context, int level)
    {
        var value = def.Values[key];
        bool locked = (value.RequiresScepter && !context.HasScepter) || (value.RequiresShard && !context.HasShard);
        string label = TextOf(def, key).Trim();
        bool listed = !key.StartsWith("Ability") && def.Raw["AbilityValues"]?[key] is not null;
        if (locked || !listed || label.Length == 0 || !AnyValue(def, key, context))
            return null;
        bool percent = label.StartsWith('%');
        return $"{Html(percent ? label[1..] : label)} {LevelsRich(def, key, context, level)}{(percent ? Paint("%", current: false) : "")}";
    }

    private static List<string> TargetLines(AbilityDef def)
    {
        List<string> lines = [];
        Add("Ability", BehaviourToken(def));
        Add("Targeting", TargetingToken(def.TargetTeam, def.TargetType));
        Add("Damage", TokenBySuffix("AbilityUnitDamageType", DamageTokens));
        Add("PiercesSpellImmunity", TokenBySuffix("SpellImmunityType", ImmunityTokens));
        Add("Dispellable", TokenBySuffix("SpellDispellableType", DispelTokens));
        return lines;

        string? TokenBySuffix(string key, (string Suffix, string Token)[] tokens) =>
            tokens.FirstOrDefault(entry => def.Raw.Str(key)?.EndsWith(entry.Suffix) == true).Token;

        void Add(string topic, string? token)
        {
            if (token is not null)
                TargetLine(lines, $"KELVO_ToolTip_{topic}", $"KELVO_ToolTip_{topic}_{token}");
        }
    }

    private static string? BehaviourToken(AbilityDef def) => Array.Find(BehaviourTokens, entry => entry.Needs.All(def.Is)).Token;

    private static string? TargetingToken(string team, string type)
    {
        var kinds = (Buildings: type.Contains("BUILDING"), Heroes: type.Contains("HERO"), Creeps: type.Contains("BASIC"));
        if (team.Contains("ENEMY"))
        {
            return kinds switch
            {
                _ when type.Contains("TREE") => "TreesAndEnemyUnits",
                { Buildings: true, Creeps: true } => "EnemyUnitsAndBuildings",
                { Buildings: true } => "EnemyHeroesAndBuildings",
                { Heroes: true, Creeps: true } => "EnemyUnits",
                { Heroes: true } => "EnemyHero",
                { Creeps: true } => "EnemyCreeps",
                _ => "Enemy",
            };
        }

        if (team.Contains("FRIENDLY"))
        {
            return kinds switch
            {
                { Buildings: true } => "AlliedUnitsAndBuildings",
                { Heroes: true } or { Creeps: true } => "AlliedUnits",
                _ => "Allies",
            };
        }

        return team.Contains("BOTH") ? "Units" : null;
    }

    /// <summary>The parts of an ability's tooltip as rich text; a part that is absent is empty.</summary>
    /// <param name="Attributes">One line per value: its label, a colon, its levels.</param>
    /// <param name="Target">The lines about behaviour, targets, damage, spell immunity and dispelling.</param>
    public sealed record AbilityTooltip(
        string Name, string Level, string Description, string Attributes, string Cooldown, string Mana, string Lore, List<string> Target);
}
