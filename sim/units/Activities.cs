namespace Kelvo.Sim;

/// <summary>The names of the animation activities that every unit plays.</summary>
public static class Activities
{
    public const string Idle = "ACT_KELVO_IDLE";
    public const string Run = "ACT_KELVO_RUN";
    public const string Attack = "ACT_KELVO_ATTACK";
    public const string CritAttack = "ACT_KELVO_ATTACK_EVENT";
    public const string Disabled = "ACT_KELVO_DISABLED";
    public const string Flail = "ACT_KELVO_FLAIL";
    public const string Spawn = "ACT_KELVO_SPAWN";
    public const string Taunt = "ACT_KELVO_TAUNT";
    public const string Die = "ACT_KELVO_DIE";
    public const string ScepterModifier = "ultimate_scepter";
    public const string StoppedModifier = "stopped";

    private static readonly Combination NoModifiers = new([]);

    /// <summary>Standing or running: nothing that holds a unit.</summary>
    public static bool IsBase(string? activity) => activity is null or "" or Idle or Run;

    public static bool IsAttack(string? activity) => activity?.StartsWith(Attack, StringComparison.Ordinal) == true;

    /// <summary>The attack's variant for the highest threshold above normal speed that a unit has reached.</summary>
    public static string? AttackSpeedModifier(UnitDef? def, float attackSpeed)
    {
        string? best = null;
        float highest = KelvoRules.BaseAttackSpeed;
        foreach (var (name, threshold) in def?.AttackSpeedActivityModifiers ?? [])
        {
            if (threshold > highest && threshold <= attackSpeed)
            {
                best = name;
                highest = threshold;
            }
        }

        return best;
    }

    /// <summary>The one shared array with these activity modifiers. Only a few dozen combinations ever occur.</summary>
    public static string[] Intern(ReadOnlySpan<string> names)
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
