namespace Kelvo.Sim;

/// <summary>A channelled hold that pulls its victim close, hurts it and heals the hero by as much.</summary>
[Ability("pudge_dismember")]
public sealed class PudgeDismember : UnitTargetAbility
{
    /// <summary>The last bite comes this long before the channel's end, and the hold lasts this long beyond it.</summary>
    private const float Margin = 0.1f;

    private const string BiteFx = "particles/units/heroes/hero_pudge/pudge_dismember.qpcf";

    private Unit? victim;
    private Modifier? hold;
    private int bitesLeft;
    private float nextBite;
    private float interval;
    private float secondsPerBite;
    private bool animating;

    public override float LeastPickRange => 500;

    public override void OnChannelThink()
    {
        if (victim is not { IsAlive: true, Invulnerable: false } || hold is { RemovedByDispel: true }
            || Owner.DistanceTo(victim) > PickRange)
        {
            Owner.Orders.InterruptCast();
            return;
        }
        if (!animating && Def.Raw["AbilityChannelAnimation"]?.Text is { Length: > 0 } activity)
            Owner.PlayActivity(activity, V("animation_rate") * Owner.CastSpeed);
        animating = true;
        Pull(victim);
        BiteUntil(SimTime.Now + 0.0001f);
    }

    public override void OnChannelFinish(bool interrupted)
    {
        if (!interrupted)
            BiteUntil(SimTime.Now + SimTime.Dt);
        hold?.Destroy();
        hold = null;
        victim = null;
    }

    protected override void CastOn(Unit target)
    {
        if (Reflect(target).Hit != target)
            return;
        float seconds = V("AbilityChannelTime");
        bitesLeft = Math.Max(1, Whole("ticks"));
        secondsPerBite = seconds / bitesLeft;
        interval = bitesLeft == 1 ? seconds : (seconds - Margin) / (bitesLeft - 1);
        animating = false;
        victim = target;
        hold = Apply<DismemberHold>(target, seconds + Margin);
        target.Orders.BreakChannel();
        nextBite = SimTime.Now;
        BiteUntil(nextBite);
        // Damage that came back and killed the hero leaves no channel whose end would let go.
        if (!Owner.IsAlive)
            OnChannelFinish(interrupted: true);
    }

    private void BiteUntil(float time)
    {
        while (bitesLeft > 0 && nextBite <= time && victim is { IsAlive: true } bitten)
        {
            bitesLeft--;
            nextBite += interval;
            float amount = secondsPerBite * (V("dismember_damage") + V("strength_damage") * Owner.Str);
            Owner.Heal(amount);
            Damage(bitten, amount, DamageType.Magical);
            Fx.On(BiteFx, bitten);
            bitten.PlaySound(PersonaSwap.Sound(Owner, "Hero_Pudge.Dismember"));
        }
    }

    private void Pull(Unit held)
    {
        float step = MathF.Min(Owner.DistanceTo(held) - V("pull_distance_limit"), V("pull_units_per_second") * SimTime.Dt);
        var next = held.Position + (Owner.Position - held.Position).Flat().Normalized() * KelvoUnits.U(step);
        if (step > 0 && KelvoNav.Walkable(next, Team.None))
            held.Position = KelvoHeight.Snap(next);
    }
}

/// <summary>The hold.</summary>
public sealed class DismemberHold : KitDebuff
{
    public override bool Stunned => true;
    public override bool PiercesDebuffImmunity => true;
}
