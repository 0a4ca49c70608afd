namespace Kelvo.Sim;

/// <summary>A targeted spell also hurts and slows its victim; the upgrade breaks its passives too, and silences the plain item.</summary>
[PassiveItem("item_phylactery", false)]
[PassiveItem(Upgrade, true)]
public sealed class PhylacteryPassive(bool breaks) : ItemPassive
{
    private const string Upgrade = "item_angels_demise";
    private const float StartHeight = 100;

    public override void OnSpellAppliedSuccessfully(Unit target, AbilitySlot? ability)
    {
        if (ability is not { IsItem: false } || !Ready || !CanBewitch(target) || (!breaks && Item!.Owner!.Items.Has(Upgrade)))
            return;

        StartItemCooldown();
        Fx.Towards("particles/items_fx/phylactery.qpcf", KelvoUnits.Above(Parent.Position, StartHeight), target);
        if (Damage(target, V("bonus_spell_damage") + (breaks ? 0 : Item!.Charges), DamageType.Magical) is > 0 and var dealt)
            AlertTeam(OverheadAlertType.BonusSpellDamage, target, dealt);

        if (target.IsAlive)
        {
            Apply<PhylacterySlow>(target, V("slow_duration"));
            target.PlaySound("Item.Phylactery.Target");
        }

        if (breaks)
            Apply<BreakDebuff>(target, V("slow_duration"));
    }
}

/// <summary>The slow that comes with the spell.</summary>
public sealed class PhylacterySlow : ItemDebuff
{
    public override float MoveSpeedPct => -V("slow");
}
