namespace Kelvo.Sim;

/// <summary>A lantern that gives vision to the side that lit it, until it burns down or an enemy puts it out.</summary>
public sealed class Watcher : ChannelledObject
{
    public const int Neutral = 0;
    public const int Active = 1;
    public const int Destroyed = 2;

    private const string OffSound = "Lantern.Off";

    private float channel = 1;
    private float castRange = 200;
    private float activeTime = 420;
    private float inactiveTime = 120;
    private float until;

    public override MapObjectKind Kind => MapObjectKind.Watcher;
    public override float InteractRange => castRange;

    /// <summary>Seconds until it is neutral again.</summary>
    public float TimeLeft => State == Neutral ? 0 : MathF.Max(0, until - KelvoVision.MatchTime);

    protected override string ChannelSound => "Lantern.Channel";

    public override void SimTick()
    {
        if (State == Neutral || KelvoVision.MatchTime < until)
            return;

        if (State == Active)
            SimFx.Sound(OffSound, Position);
        Become(Neutral, Team.None, 0);
    }

    public override float ChannelTime(HeroUnit hero) => channel;

    public override CommandResult CanInteract(HeroUnit hero)
    {
        if (KelvoVision.MatchTime < 0)
            return CommandResult.NotYet;
        return State == Neutral || BurnsForEnemyOf(hero) ? CommandResult.Ok : CommandResult.Failed;
    }

    public override void Interact(HeroUnit hero)
    {
        base.Interact(hero);
        if (State == Neutral)
        {
            Become(Active, hero.Team, activeTime);
            SimFx.Sound("Lantern.On", Position);
        }
        else if (BurnsForEnemyOf(hero))
        {
            Become(Destroyed, Team.None, inactiveTime);
            SimFx.Sound(OffSound, Position);
        }
    }

    public override float VisionFor(Team team, bool day)
    {
        if (State != Active || team != Owner || Def is not { } def)
            return 0;
        return day ? def.DayVision : def.NightVision;
    }

    protected override void OnStart()
    {
        if (Kind.Use() is not { } def)
            return;

        channel = def.Value("AbilityChannelTime", 1);
        castRange = def.CastRange(1);
        activeTime = def.Value("active_duration", 1);
        inactiveTime = def.Value("inactive_duration", 1);
    }

    private bool BurnsForEnemyOf(HeroUnit hero) => State == Active && Owner != hero.Team;

    private void Become(int state, Team owner, float seconds)
    {
        var lastOwner = Owner;
        State = state;
        Owner = owner;
        until = KelvoVision.MatchTime + seconds;

        // Its light was all that the side saw of the place.
        Tell(lastOwner);
    }
}
