namespace Kelvo.Sim;

/// <summary>
/// A point in the world that thinks its <see cref="ThinkerLogic"/> on an interval until its time is up. One that a hero's ability has
/// left also ends when that ability is gone; those of items and creeps outlast them.
/// </summary>
public sealed class ModifierThinker : SimComponent
{
    public Team Team;
    public float EndTime;

    private readonly ThinkerLogic logic;
    private readonly SimPhase phase;
    private float nextThink;
    private bool dead;

    private ModifierThinker(ThinkerLogic logic, Unit? caster, AbilitySlot? ability, float duration)
    {
        this.logic = logic;
        logic.Thinker = this;
        logic.Caster = caster;
        logic.Ability = ability;
        Team = caster?.Team ?? Team.None;
        EndTime = duration < 0 ? float.PositiveInfinity : SimTime.Now + duration;
        nextThink = SimTime.Now + logic.ThinkInterval;
        phase = logic.ThinkInterval == ThinkerLogic.EveryStep ? SimPhase.World : SimPhase.Think;
    }

    public ThinkerLogic Logic => logic;

    public Unit? Caster => logic.Caster;

    protected override SimPhase Phase => phase;

    private bool AbilityIsGone =>
        logic.OutlivesAbility ? !Exists(logic.Caster) : logic.Ability?.Logic is KitAbility { HasCaster: false };

    /// <summary>Starts a thinker; a negative duration never ends by time.</summary>
    public static ModifierThinker Create(Vector3 position, Unit? caster, AbilitySlot? ability, ThinkerLogic logic, float duration)
    {
        var thinker = new ModifierThinker(logic, caster, ability, duration);
        new SceneObject(logic.GetType().Name, position, Quaternion.Identity).Add(thinker);
        logic.OnCreated();
        new Fx(logic.Effect).Lasting();
        return thinker;
    }

    public override void SimTick()
    {
        if (AbilityIsGone)
            Kill();

        if (!dead && logic.ThinkInterval is > 0 and var interval && SimTime.Now >= nextThink)
        {
            nextThink += interval;
            logic.OnThink();
        }

        if (SimTime.Now >= EndTime)
            Kill();
    }

    public void Kill()
    {
        if (dead)
            return;

        dead = true;
        try
        {
            logic.OnDestroy();
        }
        finally
        {
            Fx.Release(ref logic.Effect);
            Object.Destroy();
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (logic is IBotDangerArea area)
            BotDanger.Thinkers.Add(area);
        if (logic is IBotLinearThreat threat)
            BotDanger.Linear.Add(threat);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (logic is IBotDangerArea area)
            BotDanger.Thinkers.Remove(area);
        if (logic is IBotLinearThreat threat)
            BotDanger.Linear.Remove(threat);
        logic.DropSubscriptions();
    }
}
