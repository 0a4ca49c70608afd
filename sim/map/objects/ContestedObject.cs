namespace Kelvo.Sim;

/// <summary>A map object that a side takes by standing near it for a while.</summary>
public abstract class ContestedObject : MapObject
{
    private readonly List<HeroUnit> radiant = [];
    private readonly List<HeroUnit> dire = [];
    private int channelSound;

    /// <summary>The owner's heroes that stood in the circle at the last <see cref="Contest"/>.</summary>
    protected List<HeroUnit> OwnersHeroes => Owner == Team.Radiant ? radiant : dire;

    /// <summary>One step of a contest that takes that many seconds; true when the owner's progress rose.</summary>
    protected bool Contest(float radius, float seconds)
    {
        HeroesNear(radius, radiant, dire);
        return Countdown(radiant, dire, SimTime.Dt / seconds) != Team.None;
    }

    protected void KeepSound(string name)
    {
        if (channelSound == 0)
            channelSound = SimFx.Sound(name, Position);
    }

    protected void StopSound() => Fx.Silence(ref channelSound);
}
