namespace Kelvo.Sim;

/// <summary>A silence that repeats part of the damage taken during it.</summary>
[ItemBehaviour("item_orchid")]
public sealed class OrchidLogic() : DisableLogic("KELVO_Item.Orchid.Activate", ItemLine.Orchid)
{
    protected override void Disable(Unit target) => Apply<OrchidDebuff>(target, V("silence_duration"));
}

/// <summary>The same silence, during which attacks on the victim are sure and hurt more.</summary>
[ItemBehaviour("item_bloodthorn")]
public sealed class BloodthornLogic() : DisableLogic("KELVO_Item.Bloodthorn.Activate", ItemLine.Bloodthorn)
{
    public override Modifier CreateIntrinsic() => new AccuracyPassive(AccuracyPassive.Kind.Bloodthorn);

    protected override void Disable(Unit target) => Apply<BloodthornDebuff>(target, V("silence_duration"));
}

/// <summary>Silences, and deals the stored share of damage at its end unless it is dispelled.</summary>
public class OrchidDebuff : ItemDebuff
{
    private float stored;

    public override bool Silenced => true;

    public override void OnOwnerDamaged(DamageInfo d, float amount) => stored += Math.Max(0, amount) * V("silence_damage_percent") / 100;

    public override void OnDestroy()
    {
        if (RemovedByDispel || !Parent.IsAlive || stored <= 0)
            return;

        Fx.On("particles/items2_fx/orchid_pop.qpcf", Parent)
            .Bind(0, Parent)
            .Value(1, new Vector3(0.5f, 0.25f, 1) * stored)
            .Value(2, Vector3.Zero);
        Damage(Parent, stored, DamageType.Magical);
    }
}

/// <summary>The silence under which every hit hurts more.</summary>
public sealed class BloodthornDebuff : OrchidDebuff
{
    public override void OnParentAttackStart(AttackRecord r) => r.CannotMiss |= r.Attacker.Team == Caster?.Team && !Parent.IsDebuffImmune;

    public override void OnParentAttacked(AttackRecord r, float damage)
    {
        if (Parent.IsAlive)
        {
            float dealt = Damage(Parent, V(r.Attacker.IsHero ? "proc_damage_heroes" : "proc_damage_creeps"), DamageType.Magical);
            SimFx.Alert(OverheadAlertType.BonusSpellDamage, Parent, Maths.RoundEven(dealt));
            Parent.PlaySound("KELVO_Item.Nullifier.Slow");
        }
    }
}
