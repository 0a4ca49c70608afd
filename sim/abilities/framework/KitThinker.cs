namespace Kelvo.Sim;

/// <summary>Something a cast leaves in the world, until it finishes or its ability is gone. Bots learn of dangerous ones.</summary>
public abstract class KitThinker(KitAbility ability) : SimComponent
{
    /// <summary>Released when the thinker finishes.</summary>
    protected int Effect;

    public Unit DangerSource => ability.Owner;

    /// <summary>Puts the thinker into the world.</summary>
    public void Launch()
    {
        new SceneObject(ability.Def.Name).Add(this);
        OnLaunch();
    }

    public sealed override void SimTick()
    {
        if (ability.HasCaster)
            Step();
        else
            Finish();
    }

    protected abstract void OnLaunch();
    protected abstract void Step();
    protected virtual void OnFinish() { }

    protected void Finish()
    {
        Enabled = false;
        GameWorld.Despawn(Object);
        Fx.Release(ref Effect);
        OnFinish();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (this is IBotDangerArea area)
            BotDanger.Thinkers.Add(area);
        if (this is IBotLinearThreat threat)
            BotDanger.Linear.Add(threat);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (this is IBotDangerArea area)
            BotDanger.Thinkers.Remove(area);
        if (this is IBotLinearThreat threat)
            BotDanger.Linear.Remove(threat);
    }
}
