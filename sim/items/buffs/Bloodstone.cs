namespace Kelvo.Sim;

/// <summary>Pays health for a moment of great spell lifesteal; its aura makes enemies take more from spells.</summary>
[ItemBehaviour("item_bloodstone")]
public sealed class BloodstoneLogic() : SelfBuffLogic<BloodstoneActive>("buff_duration", "KELVO_Item.Bloodstone.Cast")
{
    public override Modifier CreateIntrinsic() => new BloodstoneAura();

    public override void OnSpellStart()
    {
        Owner.SetHealthNonLethal(Owner.Health * (1 - V("hp_cost") / 100));
        base.OnSpellStart();
    }
}

/// <summary>Tops the item's spell lifesteal up to its active value.</summary>
public sealed class BloodstoneActive : UndispellableModifier
{
    public override float SpellLifestealPct => V("spell_lifesteal_while_active") - V("spell_lifesteal");

    public override void OnCreated()
    {
        Effect = Fx.On("particles/items_fx/bloodstone_heal.qpcf", Parent, SimFx.Overhead)
            .Bind(1, Parent)
            .Bind(2, Parent, SimFx.Overhead);
    }
}

/// <summary>The stone's aura.</summary>
public sealed class BloodstoneAura : HostileAura<BloodstoneAura, BloodstoneAuraBuff>;

/// <summary>More damage from spells.</summary>
public sealed class BloodstoneAuraBuff : ItemAuraBuff
{
    public override bool IsDebuff => true;

    public override float IncomingDamagePct(DamageInfo d) =>
        d is { IsAttack: false, NoSpellAmp: false } ? V("aura_spell_vulnerability") : 0;
}
