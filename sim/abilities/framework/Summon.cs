namespace Kelvo.Sim;

/// <summary>A unit that a hero calls up for a while. Left to itself it joins the hero's attacks and stays near.</summary>
public abstract class Summon : Unit, ISummonedUnit, ISquadUnit
{
    protected const float CorpseTime = 1.5f;

    private float nextDecision;

    public HeroUnit Owner { get; private set; } = null!;
    public HeroUnit SquadOwner => Owner;
    public float TimeLeft => MathF.Max(0, DieAt - SimTime.Now);

    protected float DieAt { get; private set; }

    /// <summary>Its time is up, or whoever keeps it in the world is gone.</summary>
    protected virtual bool IsSpent => !Exists(Owner) || SimTime.Now >= DieAt;

    public override void SimTick()
    {
        base.SimTick();
        if (!IsAlive)
            return;
        if (IsSpent)
        {
            Kill(default);
        }
        else if (SimTime.Now >= nextDecision)
        {
            nextDecision = SimTime.Now + Squad.DecisionInterval;
            Decide();
        }
    }

    /// <summary>Puts the unit on open ground, facing like its owner. False when its definition is unknown.</summary>
    protected bool Enter(string unitName, HeroUnit owner, Vector3 point, float lifetime)
    {
        if (GameData.Unit(unitName) is not { } def)
            return false;
        Owner = owner;
        DieAt = SimTime.Now + lifetime;
        new SceneObject(unitName, Kit.OpenGround(point), owner.Object.Rotation).Add(this);
        InitUnit(def, owner.Team);
        return true;
    }

    protected virtual void Decide()
    {
        if (!SquadManual && !Squad.JoinAttack(this, Owner))
            Squad.Escort(this, Owner);
    }

    protected override void OnDeath(DamageInfo killingBlow) => GameWorld.Despawn(Object, CorpseTime);
}
