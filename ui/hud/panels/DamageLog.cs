namespace Kelvo.Ui;

/// <summary>The damage that the player's hero has taken lately, for the recap after a death.</summary>
internal sealed class DamageLog
{
    private const float RecapSeconds = 15;
    private const int MaxEntries = 200;

    private readonly List<Entry> entries = new(MaxEntries + 1);

    /// <summary>A hero's or another unit's name as the player reads it.</summary>
    public static string UnitName(string npc, EntityKind kind) =>
        kind == EntityKind.Hero ? MobileHud.HeroName(npc) : GameData.Localize(npc, npc);

    public void Record(GameEvent damage)
    {
        entries.Add(new Entry(Time.Now, damage.Detail, damage.OtherName, damage.OtherKind, damage.Amount, (DamageType)damage.Type));
        if (entries.Count > MaxEntries)
            entries.RemoveRange(0, MaxEntries / 2);
    }

    /// <summary>The damage of the seconds before a moment by source, the largest first, each in the colour of its latest hit.</summary>
    public List<(string Source, float Total, Color Color)> Recap(float moment) =>
    [
        .. entries.Where(entry => moment - entry.At <= RecapSeconds)
            .GroupBy(entry => entry.Source)
            .Select(hits => (Source: hits.Key, Total: hits.Sum(hit => hit.Amount), hits.Last().Color))
            .OrderByDescending(source => source.Total),
    ];

    private readonly record struct Entry(float At, string? Ability, string? Attacker, EntityKind Kind, float Amount, DamageType Type)
    {
        public string Source => this switch
        {
            { Ability.Length: > 0 } => GameData.Localize("KELVO_Tooltip_ability_" + Ability, Ability),
            { Attacker.Length: > 0 } => UnitName(Attacker, Kind),
            _ => GameData.Localize("kelvo_killcam_generic_damage", "Урон"),
        };

        public Color Color => Type switch
        {
            DamageType.Magical => MobileUi.MagicBlue,
            DamageType.Physical => MobileUi.DmgPhysical,
            _ => MobileUi.DmgPure,
        };
    }
}
