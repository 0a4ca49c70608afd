namespace Kelvo.Sim;

/// <summary>Charges its item whenever a visible enemy nearby casts a real spell.</summary>
public sealed class MagicStickCharger : ItemPassive
{
    /// <summary>Toggles, stops and other free casts, which would fill the item for nothing.</summary>
    private static readonly HashSet<string> NoProc =
    [
        "invoker_quas", "invoker_wex", "invoker_exort", "invoker_invoke", "morphling_morph_agi", "morphling_morph_str",
        "morphling_morph_replicate", "morphling_replicate", "pudge_rot", "pudge_eject", "crystal_maiden_freezing_field_stop",
        "sniper_take_aim_stop", "techies_focused_detonate", "techies_minefield_sign", "techies_reactive_tazer_stop", "wisp_spirits_in",
        "wisp_spirits_out", "wisp_tether_break", "broodmother_spin_web_destroy", "forest_troll_high_priest_heal",
        "spawnlord_master_freeze", "harpy_scout_take_off", "ghost_frost_attack",
    ];

    public static bool ProcsMagicStick(AbilitySlot ability) => !ability.IsItem && !NoProc.Contains(ability.Def.Name);

    public override void OnAbilityExecuted(Unit caster, AbilitySlot? ability, Unit? target)
    {
        bool counts = ability is not null && ProcsMagicStick(ability) && caster is not IllusionUnit;
        if (counts && Parent.IsAlive && Parent.IsEnemy(caster) && caster.WithinRadius(Parent.Position, V("charge_radius"))
            && KelvoVision.Visible(caster, Parent.Team) && Item is { } item && item.Charges < Whole("max_charges"))
        {
            item.SetCharges(item.Charges + 1);
        }
    }
}

/// <summary>Turns all stored charges into health and mana.</summary>
[ItemBehaviour("item_magic_stick", "particles/items2_fx/magic_stick.qpcf", "KELVO_Item.MagicStick.Activate")]
[ItemBehaviour("item_magic_wand", "particles/items2_fx/magic_wand.qpcf", WandSound)]
public sealed class WandLogic(string effect, string sound) : ItemLogic
{
    public const string WandSound = "KELVO_Item.MagicWand.Activate";

    public override Modifier CreateIntrinsic() => new MagicStickCharger();

    public override void OnSpellStart()
    {
        float amount = V("restore_per_charge") * Item.Charges;
        Owner.Heal(amount);
        Owner.GiveMana(amount);
        Fx.On(effect, Owner).Value(1, Item.Charges);
        Sound(sound, Owner.Position);
        Item.Charges = 0;
    }
}

/// <summary>A wand whose charges can be spent on an ally, who then heals better for a while.</summary>
[ItemBehaviour("item_holy_locket")]
public sealed class HolyLocketLogic : ItemLogic
{
    public override bool CanCast => Item.Charges > 0;

    public override Modifier CreateIntrinsic() => new MagicStickCharger();

    public override void OnSpellStart()
    {
        var unit = ChosenUnit;
        int charges = Item.Charges;
        if (V("active_buff_duration") is > 0 and var duration)
            Apply<HolyLocketBuff>(unit, duration);

        unit.Heal(V("health_restore_per_charge") * charges, Owner, Slot);
        unit.GiveMana(V("mana_restore_per_charge") * charges);
        Fx.Between("particles/items2_fx/holy_locket_cast.qpcf", Owner, unit, Attachments.Attack1)
            .Size(2, charges / Math.Max(1, V("max_charges")))
            .Release();
        Sound(WandLogic.WandSound, unit.Position);
        Item.Charges = 0;
        Item.CooldownEnd = SimTime.Now + V("use_cooldown");
    }
}

/// <summary>Heals on its parent count for more.</summary>
public sealed class HolyLocketBuff : ItemModifier
{
    public override float HealTargetAmpPct => V("incoming_heal_increase_active");
}
