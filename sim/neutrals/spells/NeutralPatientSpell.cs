namespace Kelvo.Sim;

/// <summary>A spell that a wild creep casts only after it has had a target for it, without a break, for some seconds.</summary>
public abstract class NeutralPatientSpell(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public const float HoldTime = 5;

    private float? since;

    public override bool CastByNeutralAI => true;
    public override AbilityBehavior NeutralAICastType => AbilityBehavior.UnitTarget;

    protected abstract Unit? FindTarget();

    protected sealed override void Brain()
    {
        var target = FindTarget();
        since = target is null ? null : since ?? SimTime.Now;
        if (SimTime.Now - since > HoldTime)
            Want(target);
    }

    protected sealed override void BrainSkipped() => since = null;
}
