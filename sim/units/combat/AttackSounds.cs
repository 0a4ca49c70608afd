namespace Kelvo.Sim;

/// <summary>The sound events of a sound set, composed once.</summary>
internal sealed class AttackSounds(string set)
{
    private static readonly Dictionary<string, AttackSounds> BySet = [];

    public string? PreAttack { get; } = set is "Tower.Water" or "Tower.Fire" ? null : set + ".PreAttack";
    public string Attack { get; } = set + ".Attack";
    public string Impact { get; } = set + ".ProjectileImpact";

    public static AttackSounds? Of(Unit unit)
    {
        if (unit.SoundSet is not { Length: > 0 } set)
            return null;
        if (!BySet.TryGetValue(set, out var sounds))
            BySet[set] = sounds = new AttackSounds(set);
        return sounds;
    }
}
