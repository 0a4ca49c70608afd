namespace Kelvo.Sim;

/// <summary>A summon of the hero's squad. Left to itself it joins the hero's attacks and stays near.</summary>
public abstract class Follower : Summon, ISquadUnit
{
    private Pulse decision = new(Squad.DecisionInterval);

    public HeroUnit SquadOwner => Owner;

    protected sealed override void Live()
    {
        if (decision.IsDue())
            Decide();
    }

    protected virtual void Decide()
    {
        if (!SquadManual && !Squad.JoinAttack(this, Owner))
            Squad.Escort(this, Owner);
    }
}
