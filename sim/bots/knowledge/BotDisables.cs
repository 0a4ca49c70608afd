namespace Kelvo.Sim;

/// <summary>For how long the well-known disables hold their victim.</summary>
public static class BotDisables
{
    public static float Duration(AbilitySlot? slot, HeroUnit? owner) => slot?.Def.Name switch
    {
        "axe_berserkers_call" or "crystal_maiden_frostbite" or "lion_impale" or "lion_voodoo" => slot.Value("duration"),
        "skeleton_king_hellfire_blast" => slot.Value("blast_stun_duration"),
        "pudge_dismember" => slot.Value("AbilityChannelTime"),
        "morphling_adaptive_strike_agi" =>
            Maths.Lerp(slot.Value("stun_min"), slot.Value("stun_max"), owner is { Agi: > 0 } ? (owner.Str / owner.Agi) - 0.5f : 0),
        _ => 0,
    };

    /// <summary>The longest disable that a hero could cast right now.</summary>
    public static float MaxReady(HeroUnit hero)
    {
        float longest = 0;
        foreach (var slot in hero.Abilities)
            longest = slot.Visible && slot.IsReady ? MathF.Max(longest, Duration(slot, hero)) : longest;

        return hero.IsSilenced ? 0 : longest;
    }
}
