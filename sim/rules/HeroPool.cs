namespace Kelvo.Sim;

/// <summary>The heroes that may be picked: those whose abilities all have a behaviour.</summary>
public static class HeroPool
{
    /// <summary>Heroes that stay out of the pool even with a definition and all their abilities.</summary>
    public static readonly IReadOnlySet<string> InProgress =
        new HashSet<string> { "npc_kelvo_hero_phantom_assassin", "npc_kelvo_hero_faceless_void" };

    [SurvivesWorld]
    public static bool AllowInProgress;

    public static List<string> Ported()
    {
        GameData.Load();
        var pool = new List<string>();
        foreach (var (name, _) in GameData.Heroes!.Members)
        {
            bool playable = name.StartsWith(HeroDef.NamePrefix) && name is not ("npc_kelvo_hero_base" or HeroUnit.TargetDummyName);
            if (playable && (AllowInProgress || !InProgress.Contains(name)) && GameData.Hero(name) is { } def && AbilitiesPorted(def))
                pool.Add(name);
        }

        return pool;
    }

    public static bool AbilitiesPorted(HeroDef def) => def.Abilities.TrueForAll(name =>
        name.StartsWith(HeroDef.TalentPrefix) || AbilityRegistry.Has(name)
            || GameData.Ability(name) is not { Visible: true, MaxLevel: > 0 });
}
