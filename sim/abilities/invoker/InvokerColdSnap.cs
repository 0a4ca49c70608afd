namespace Kelvo.Sim;

/// <summary>Freezes an enemy for a moment, and again whenever something hurts it enough.</summary>
[Ability("invoker_cold_snap")]
public sealed class InvokerColdSnap : InvokerSpell
{
    public override AimShape Aim => new(AimKind.Unit, CastRange);
    public override bool NeedsTarget => true;
    public override string CastActivity => "ACT_KELVO_CAST_COLD_SNAP";

    public override bool TargetFilter(Unit target) => target is not BuildingUnit && !target.Invulnerable && !target.IsDebuffImmune;

    public override Unit? PickTarget(Vector3 aim) => PickUnit(aim, CastRange);

    public override void OnSpellStart()
    {
        if (Target is not { IsAlive: true } target)
            return;
        Owner.PlaySound("Hero_Invoker.ColdSnap.Cast");
        var (hit, source) = Reflect(target);
        if (!TargetFilter(hit) || Apply<InvokerColdSnapDebuff>(hit, V("duration"), source) is not { } snap)
            return;
        hit.PlaySound("Hero_Invoker.ColdSnap");
        snap.Freeze(source);
    }
}

/// <summary>Waits for damage to freeze its bearer again.</summary>
public sealed class InvokerColdSnapDebuff : KitDebuff
{
    private const string FreezeFx = "particles/units/heroes/hero_invoker/invoker_cold_snap.qpcf";

    private float nextFreeze;

    public override string EffectName => "particles/units/heroes/hero_invoker/invoker_cold_snap_status.qpcf";

    public void Freeze(Unit from)
    {
        nextFreeze = SimTime.Now + V("freeze_cooldown");
        Fx.From(FreezeFx, Parent).Bind(1, from, Attachments.HitLocation);
        if (!Parent.IsDebuffImmune)
            Apply<InvokerColdSnapFreeze>(Parent, V("freeze_duration"));
        Damage(Parent, V("freeze_damage"), DamageType.Magical);
    }

    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        bool ownDamage = d.Ability == Ability && d.Attacker == Caster && !d.IsAttack;
        if (ownDamage || amount <= V("damage_trigger") || SimTime.Now < nextFreeze)
            return;
        nextFreeze = SimTime.Now + V("freeze_cooldown");
        FreezeAfterTheBlow(d.Attacker ?? Parent);
    }

    private void FreezeAfterTheBlow(Unit from) => SimDelay.After(0, () =>
    {
        if (!IsAttached || !Parent.IsAlive || Parent.Invulnerable)
            return;
        Parent.PlaySound("Hero_Invoker.ColdSnap.Freeze");
        Freeze(from);
    });
}

/// <summary>The moment of being frozen.</summary>
public sealed class InvokerColdSnapFreeze : FrostDebuff
{
    public override string EffectName => StunModifier.StunnedFx;
    public override bool EffectOverhead => true;
    public override bool Stunned => true;

    public override void OnCreated() => Parent.Orders.InterruptCast();
}
