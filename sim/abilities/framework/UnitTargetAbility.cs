namespace Kelvo.Sim;

/// <summary>An ability cast on one living unit, by default an enemy.</summary>
public abstract class UnitTargetAbility : KitAbility
{
    public override AimShape Aim => new(AimKind.Unit, CastRange, AreaRadius);
    public override bool NeedsTarget => true;

    /// <summary>The area shown around the target.</summary>
    protected virtual float AreaRadius => 0;

    /// <summary>How far a cast without a target looks for one.</summary>
    protected float PickRange => MathF.Max(LeastPickRange, CastRange);

    public override Unit? PickTarget(Vector3 aim) => PickUnit(aim, PickRange, allies: CanTargetAllies);

    public override void OnSpellStart()
    {
        if (Target is { IsAlive: true } target)
            CastOn(target);
    }

    protected abstract void CastOn(Unit target);
}
