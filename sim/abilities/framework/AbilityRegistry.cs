using System.Reflection;

namespace Kelvo.Sim;

/// <summary>Maps ability names to the behaviour classes marked with <see cref="AbilityAttribute"/>.</summary>
[SurvivesWorld]
public static class AbilityRegistry
{
    private static readonly Dictionary<string, Func<AbilityLogic>> Factories = Scan();
    private static readonly Dictionary<string, Probe> probes = [];

    public static IReadOnlyCollection<string> Names => Factories.Keys;

    public static bool Has(string name) => Factories.ContainsKey(name);

    /// <summary>Creates the behaviour of a slot; null when no class is registered for its definition.</summary>
    public static AbilityLogic? Create(AbilitySlot slot)
    {
        if (!Factories.TryGetValue(slot.Def.Name, out var factory))
            return null;

        var logic = factory();
        logic.Slot = slot;
        return logic;
    }

    /// <summary>The text key that explains a cast which the ability's own filter refused.</summary>
    public static string? CastErrorKey(string? name) => name switch
    {
        "broodmother_sticky_snare" => "kelvo_hud_error_broodmother_sticky_snare_line_intersection",
        "techies_land_mines" => "kelvo_hud_error_cant_place_near_mine",
        "skeleton_king_bone_guard" => "kelvo_hud_error_no_skeleton_charges",
        "earthshaker_enchant_totem" => "kelvo_hud_error_ability_disabled_by_root",
        _ => null,
    };

    public static string? StaticCastActivity(string? name) => ProbeOf(name).CastActivity;

    public static string? StaticChannelActivity(string? name) => ProbeOf(name).ChannelActivity;

    public static bool HasTapRange(string? name) => ProbeOf(name).HasTapRange;

    public static float LeastPickRange(string? name) => ProbeOf(name).LeastPickRange;

    public static float StaticPlaybackRate(string? name) => ProbeOf(name).PlaybackRate is > 0 and var rate ? rate : 1;

    /// <summary>The seconds for which a cast at that level holds its caster when the cast point is over.</summary>
    public static float StaticHold(AbilityDef def, int level)
    {
        var slot = new AbilitySlot(owner: null, def);
        slot.SetLevelQuiet(level);
        return slot.Logic?.HoldSeconds ?? 0;
    }

    private static Dictionary<string, Func<AbilityLogic>> Scan()
    {
        var found = new Dictionary<string, Func<AbilityLogic>>();
        foreach (var (type, attribute) in TypeScan.Marked<AbilityLogic, AbilityAttribute>(typeof(AbilityRegistry).Assembly))
            found.Add(attribute.Name, () => attribute.Construct<AbilityLogic>(type));

        return found;
    }

    private static Probe ProbeOf(string? name)
    {
        if (name is null || !Factories.TryGetValue(name, out var factory))
            return default;

        if (!probes.TryGetValue(name, out var probe))
        {
            var logic = factory();
            var tapRange = logic.GetType().GetProperty(nameof(AbilityLogic.TapRange), BindingFlags.Public | BindingFlags.Instance)!;
            bool hasTapRange = tapRange.DeclaringType != typeof(AbilityLogic);
            probes[name] = probe = new Probe(
                logic.CastActivity, logic.ChannelActivity, hasTapRange, logic.LeastPickRange, logic.PlaybackRateOverride);
        }

        return probe;
    }

    /// <summary>What a behaviour class answers without a slot, for predicting a cast before the server confirms it.</summary>
    private readonly record struct Probe(
        string? CastActivity, string? ChannelActivity, bool HasTapRange, float LeastPickRange, float PlaybackRate);
}
