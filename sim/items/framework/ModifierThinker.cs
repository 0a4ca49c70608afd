namespace Kelvo.Sim;

/// <summary>A point in the world that thinks its <see cref="ThinkerLogic"/> on an interval until its time is up.</summary>
public sealed class ModifierThinker : SimComponent
{
    public Team Team;
    public float EndTime;

    private ThinkerLogic logic = null!;
    private float nextThink;
    private bool dead;

    protected override SimPhase Phase => SimPhase.Think;

    /// <summary>Starts a thinker; a negative duration never ends by time.</summary>
    public static ModifierThinker Create(Vector3 position, Unit? caster, AbilitySlot? ability, ThinkerLogic logic, float duration)
    {
        var thinker = new SceneObject("Thinker " + logic.GetType().Name, position, Quaternion.Identity).Add<ModifierThinker>();
        thinker.Team = caster?.Team ?? Team.None;
        thinker.EndTime = duration < 0 ? float.PositiveInfinity : SimTime.Now + duration;
        thinker.logic = logic;
        logic.Thinker = thinker;
        logic.Caster = caster;
        logic.Ability = ability;
        thinker.nextThink = SimTime.Now + logic.ThinkInterval;
        logic.OnCreated();
        return thinker;
    }

    public override void SimTick()
    {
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
        if (!dead)
        {
            dead = true;
            logic.OnDestroy();
            Object.Destroy();
        }
    }
}
