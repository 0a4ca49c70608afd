namespace Kelvo.Sim;

/// <summary>The sound events of a sound set, composed once.</summary>
internal sealed class AttackSounds(string set)
{
    [SurvivesWorld]
    private static readonly Dictionary<string, AttackSounds> bySet = [];

    public string? PreAttack { get; } = set is "Tower.Water" or "Tower.Fire" ? null : set + ".PreAttack";
    public string Attack { get; } = set + ".Attack";
    public string Impact { get; } = set + ".ProjectileImpact";

    public static AttackSounds? Of(Unit unit)
    {
        if (unit.SoundSet is not { Length: > 0 } set)
            return null;
        if (!bySet.TryGetValue(set, out var sounds))
            bySet[set] = sounds = new AttackSounds(set);
        return sounds;
    }
}
