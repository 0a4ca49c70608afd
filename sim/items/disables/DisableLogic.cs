namespace Kelvo.Sim;

/// <summary>An active that disables one enemy, unless it is immune or blocks the spell.</summary>
public abstract class DisableLogic(string sound, ItemLine line) : ItemLogic
{
    public override UnitFilterResult CastFilterTarget(Unit target) => SpareImmune(target);

    public override void OnSpellStart()
    {
        if (Target is { } target && CanAffect(target) && !Absorbed(target))
        {
            Disable(target);
            target.PlaySound(sound);
            ItemFx.Line(Owner, target, line);
        }
    }

    protected abstract void Disable(Unit target);
}

/// <summary>A debuff that only a strong dispel removes.</summary>
public abstract class StrongDebuff : ItemDebuff
{
    public override bool StrongDispelOnly => true;
    public override bool IsPurgable => false;
    public override bool IsPurgeException => true;
}
