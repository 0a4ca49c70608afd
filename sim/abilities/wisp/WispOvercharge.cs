namespace Kelvo.Sim;

/// <summary>Strengthens the hero in every way, and her partner for as long as it is tied to her.</summary>
[Ability("wisp_overcharge")]
public sealed class WispOvercharge : KitAbility
{
    public override void OnSpellStart()
    {
        if (WispTether.PartnerOf(Owner) is { } partner)
            Share(partner);
        Apply<WispOverchargeModifier>(Owner, V("duration"));
    }

    public void Share(Unit partner) => Apply<WispOverchargeModifier>(partner, -1);
}

/// <summary>The charge. The partner's has no time of its own and ends with the hero's.</summary>
public sealed class WispOverchargeModifier : KitModifier
{
    private const string ChargeFx = "particles/units/heroes/hero_wisp/wisp_overcharge.qpcf";

    public override float Armor => V("bonus_armor");
    public override float AttackSpeed => V("bonus_attack_speed");
    public override float MagicResistPct => V("bonus_mres");
    public override float HealthRegen => Parent.MaxHealth * V("hp_regen") / 100;
    public override float SpellAmpPct => V("bonus_spell_amp");
    public override float SpellLifestealPct => V("spell_lifesteal");
    public override float SlowResistancePct => V("unslowable") > 0 ? 100 : 0;

    public override bool DispellableBy(bool strong) => false;

    public override void OnCreated()
    {
        LoopSound("Hero_Wisp.Overcharge");
        Effect = Fx.From(ChargeFx, Parent);
    }

    public override void OnDestroy()
    {
        if (Parent == Caster)
            WispTether.PartnerOf(Parent)?.Find<WispOverchargeModifier>(Parent)?.Destroy();
    }
}
