namespace Kelvo.Sim;

/// <summary>The sound events of a sound set, composed once.</summary>
public sealed class AttackSounds(string set)
{
    public const string PreAttackSuffix = ".PreAttack";

    [SurvivesWorld]
    private static readonly Dictionary<string, AttackSounds> bySet = [];

    public string? PreAttack { get; } = set is "Tower.Water" or "Tower.Fire" ? null : set + PreAttackSuffix;
    public string Attack { get; } = set + ".Attack";
    public string Impact { get; } = set + ".ProjectileImpact";

    public static AttackSounds? Of(Unit unit) => Of(unit.SoundSet);

    public static AttackSounds? Of(string? set)
    {
        if (string.IsNullOrEmpty(set))
            return null;
        if (!bySet.TryGetValue(set, out var sounds))
            bySet[set] = sounds = new AttackSounds(set);
        return sounds;
    }
}
