namespace Kelvo.Sim;

/// <summary>Runs on a hero while it teleports: plays the portal's sounds and lets a root break the channel.</summary>
public sealed class TeleportingModifier(Vector3 start, Vector3 end, float channel, int portal) : ItemMarker
{
    /// <summary>Seconds before the arrival at which the hero is seen to leave.</summary>
    private const float AppearLead = 0.67f;

    private int startLoop;
    private int endLoop;
    private bool appeared;

    public override bool PermanentAttribute => true;
    public override float ThinkInterval => SimTime.Dt;
    public override bool ListensStateChanged => true;

    public override void OnCreated()
    {
        startLoop = SimFx.Sound("Portal.Loop_Disappear", start);
        endLoop = SimFx.Sound("Portal.Loop_Appear", end);
    }

    public override void OnParentStateChanged()
    {
        if (Parent.IsRooted)
            Parent.Orders.BreakChannel();
    }

    public override void OnThink()
    {
        if (!appeared && SimTime.Now - StartTime >= channel - AppearLead)
        {
            appeared = true;
            StopLoops();
            SimFx.Sound("Portal.Hero_Disappear", start);
            SimFx.Sound("Portal.Hero_Appear", end);
            Parent.PlayGesture("ACT_KELVO_TELEPORT_END");
        }
    }

    public override void OnDestroy() => StopLoops();

    internal override bool Shows(int effect) => effect == portal;

    private void StopLoops()
    {
        Fx.Silence(ref startLoop);
        Fx.Silence(ref endLoop);
    }
}

/// <summary>Marks a creep or hero that somebody is teleporting to.</summary>
public sealed class BootsOfTravelIncoming : ItemMarker
{
    public override bool PermanentAttribute => true;
    public override bool AllowMultiple => true;
}
