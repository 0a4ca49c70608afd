namespace Kelvo.Sim;

/// <summary>Dusts the enemies around the owner with pollen.</summary>
[ItemBehaviour("item_jidi_pollen_bag")]
public sealed class JidiPollenBagLogic : ItemLogic
{
    public override void OnSpellStart()
    {
        Fx.On("particles/items5_fx/jidi_pollen_bag.qpcf", Owner).Size(1, V("debuff_radius"));
        Owner.PlaySound("item_jidi_pollen.activate");
        using var foes = Foes(Owner.Position, V("debuff_radius"));
        foreach (var foe in foes)
            Apply<JidiPollen>(foe, V("debuff_duration"));
    }
}

/// <summary>Takes a share of the maximum health over its time, without ever killing, and hinders healing.</summary>
public sealed class JidiPollen : ItemDebuff
{
    public override string EffectName => "particles/items5_fx/jidi_pollen_bag_debuff.qpcf";
    public override float HealthRestorationPct => -V("health_regen_loss");
    public override float ThinkInterval => IntervalOf("damage_interval");

    public override void OnThink()
    {
        float amount = Parent.MaxHealth * V("hp_damage") / 100 / MathF.Max(1, V("debuff_duration") / ThinkInterval);
        Parent.TakeDamage(new DamageInfo(Caster, Ability, amount, DamageType.Magical) { NonLethal = true });
    }
}
