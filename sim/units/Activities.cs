namespace Kelvo.Sim;

/// <summary>The names of the animation activities that every unit plays.</summary>
public static class Activities
{
    public const string Idle = "ACT_KELVO_IDLE";
    public const string Run = "ACT_KELVO_RUN";
    public const string Attack = "ACT_KELVO_ATTACK";
    public const string CritAttack = "ACT_KELVO_ATTACK_EVENT";
    public const string Disabled = "ACT_KELVO_DISABLED";
    public const string Spawn = "ACT_KELVO_SPAWN";
    public const string Taunt = "ACT_KELVO_TAUNT";
    public const string Die = "ACT_KELVO_DIE";
    public const string ScepterModifier = "ultimate_scepter";

    private static readonly Combination NoModifiers = new([]);

    /// <summary>The one shared array with these activity modifiers. Only a few dozen combinations ever occur.</summary>
    internal static string[] Intern(ReadOnlySpan<string> names)
    {
        var combination = NoModifiers;
        foreach (string name in names)
            combination = combination.Then(name);
        return combination.Names;
    }

    private sealed class Combination(string[] names)
    {
        private readonly Dictionary<string, Combination> longer = [];

        public string[] Names => names;

        public Combination Then(string name)
        {
            if (!longer.TryGetValue(name, out var next))
                longer[name] = next = new Combination([.. names, name]);
            return next;
        }
    }
}
