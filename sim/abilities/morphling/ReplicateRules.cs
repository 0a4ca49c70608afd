namespace Kelvo.Sim;

/// <summary>Which of a hero's abilities the shape changer copies.</summary>
public static class ReplicateRules
{
    public const string Placeholder = "generic_hidden";

    private static readonly string[] NotStealable = [Placeholder, "techies_focused_detonate", "techies_minefield_sign"];
    private static readonly string[] Orbs = ["invoker_wex", "invoker_quas", "invoker_exort"];

    /// <summary>The basic abilities on the target's panel and its innate ones, each followed by the learned ones that it needs.</summary>
    public static List<AbilitySlot> SlotsToCopy(HeroUnit target, HeroUnit morphling)
    {
        List<AbilitySlot> slots = [];
        foreach (var slot in target.Abilities.Where(slot => Copyable(slot, morphling)))
        {
            slots.Add(slot);
            foreach (string name in Associated(slot))
            {
                if (target.Ability(name) is { Level: > 0 } companion)
                    slots.Add(companion);
            }
        }
        return [.. slots.Distinct()];
    }

    private static bool Copyable(AbilitySlot slot, HeroUnit morphling)
    {
        var def = slot.Def;
        if (def.Name.StartsWith(HeroDef.TalentPrefix, StringComparison.Ordinal) || NotStealable.Contains(def.Name))
            return false;
        if ((slot.GrantedByScepter && !morphling.HasScepter) || (slot.GrantedByShard && !morphling.HasShard))
            return false;
        return (!def.IsUltimate || slot.Logic is InvokerInvoke) && (slot.Visible || def.Is(AbilityBehavior.Innate));
    }

    private static string[] Associated(AbilitySlot slot) => slot.Def.Name switch
    {
        "axe_berserkers_call" or "axe_culling_blade" => ["axe_battle_hunger"],
        "crystal_maiden_freezing_field" => ["crystal_maiden_frostbite", "crystal_maiden_freezing_field_stop"],
        "crystal_maiden_freezing_field_stop" => ["crystal_maiden_freezing_field", "crystal_maiden_frostbite"],
        "crystal_maiden_frostbite" => ["crystal_maiden_crystal_clone"],
        "invoker_quas" or "invoker_wex" or "invoker_exort" => ["invoker_invoke"],
        "invoker_ghost_walk" => [.. Orbs, "invoker_ice_wall"],
        "invoker_sun_strike" => [.. Orbs, "invoker_forge_spirit"],
        "techies_reactive_tazer" => ["techies_reactive_tazer_stop"],
        "techies_reactive_tazer_stop" => ["techies_reactive_tazer"],
        "terrorblade_metamorphosis" => ["terrorblade_terror_wave"],
        "wisp_spirits" => [WispSpirits.In, WispSpirits.Out],
        WispSpirits.In => ["wisp_spirits"],
        "wisp_tether" => ["wisp_tether_break"],
        "wisp_tether_break" => ["wisp_tether"],
        _ => slot.Logic is InvokerSpell ? Orbs : [],
    };
}
