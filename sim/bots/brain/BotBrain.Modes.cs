namespace Kelvo.Sim;

// Weighing the modes and running the chosen one. The modes themselves are the classes in the folder "modes".
public sealed partial class BotBrain
{
    private const int CoreLaningLevel = 6;
    private const int SupportLaningLevel = 5;

    /// <summary>Before the team may push there is nothing better to do than to stay in the lane.</summary>
    private const int EarlyLaningLevels = 3;

    private const float NearnessBonus = 0.05f;
    private const float NearnessRange = 25000;

    /// <summary>By how much another desire must beat the current one; without it bots pace between two errands of the same level.</summary>
    private const float Persistence = 0.01f;

    private const float LongestChaseToCast = 2;

    private readonly float[] desire = new float[(int)BotMode.Count];
    private ModeLogic[] modes = [];
    private ModeLogic? current;
    private AttackMode? attack;
    private DefendAllyMode? defendAlly;
    private WardMode warding = null!;
    private EvadeMode evading = null!;
    private float followsSince;

    public BotMode Mode => current?.Kind ?? BotMode.None;
    public float ModeDesire { get; private set; }

    /// <summary>The bot is young and both outer towers of its lane still stand.</summary>
    public bool LaningPhase { get; private set; }

    /// <summary>What the current mode works on.</summary>
    public object? ModeTarget => current?.Target;

    /// <summary>The enemy hero most worth attacking at the last choice of mode.</summary>
    public HeroUnit? Prey => attack?.Prey;

    /// <summary>The ally most worth helping at the last choice of mode.</summary>
    public HeroUnit? DefendAlly => defendAlly?.DefendAlly;

    /// <summary>That ally's most dangerous attacker.</summary>
    public HeroUnit? DefendEnemy => defendAlly?.DefendEnemy;

    /// <summary>The creep that the bot is about to finish.</summary>
    public Unit? LastHitTarget => LastHits?.Target;

    internal LaningMode Laning { get; private set; } = null!;
    internal LastHitter LastHits { get; private set; } = null!;

    public float DesireOf(BotMode mode) => desire[(int)mode];

    /// <summary>The desire of a level of urgency for something at a point. Nearness breaks ties but never reaches the next level.</summary>
    public float DesireLevel(int level, Vector3 point)
    {
        var teamsPlace = team.TeamfightState != 0 ? team.TeamfightLocation : team.HomePoint;
        var reference = LaningPhase ? me.Position : teamsPlace;
        float way = me.DistanceFrom(point) + KelvoUnits.Flat(point, reference);
        return BotConst.TrialLevel[level] + (NearnessBonus * Maths.Clamp01(1 - (way / NearnessRange)));
    }

    /// <summary>In the order in which they are weighed; some desires read what earlier ones have chosen.</summary>
    private void CreateModes()
    {
        LastHits = new LastHitter(this);
        Laning = new LaningMode(this);
        attack = new AttackMode(this);
        warding = new WardMode(this);
        evading = new EvadeMode(this);
        defendAlly = new DefendAllyMode(this);
        modes =
        [
            Laning,
            new RetreatMode(this),
            new FarmMode(this),
            new RuneMode(this),
            new RoshanMode(this),
            attack,
            .. team.Lanes.Select(lane => new PushMode(this, lane)),
            .. team.Lanes.Select(lane => new DefendMode(this, lane)),
            new AssembleMode(this),
            new OutpostMode(this),
            new LotusMode(this),
            new ShrineMode(this),
            new WatcherMode(this),
            warding,
            new DewardMode(this),
            evading,
            defendAlly,
        ];
    }

    /// <summary>Desires are overwritten one by one, so the attack desire still reads the push desires of the last round.</summary>
    private void UpdateMode()
    {
        int limit = (Core ? CoreLaningLevel : SupportLaningLevel) + (team.LateGame ? 0 : EarlyLaningLevels);
        LaningPhase = Lane is not null && me.Level <= limit
            && Lane.Outermost?.Tier == 1 && team.Opposite(Lane).Outermost?.Tier == 1;
        ModeLogic strongest = Laning;
        foreach (var mode in modes)
        {
            float wish = desire[(int)mode.Kind] = mode.Weigh();
            if (wish > DesireOf(strongest.Kind) || (wish == DesireOf(strongest.Kind) && mode.Kind < strongest.Kind))
                strongest = mode;
        }

        if (DesireOf(strongest.Kind) > DesireOf(Mode) + Persistence)
        {
            current?.Leave();
            current = strongest;

            // Until the new mode has said where to go, no scroll may take the bot to where the old one was going.
            Journey = null;
        }

        ModeDesire = DesireOf(Mode);
        LimitWayToCast();
    }

    /// <summary>
    /// On its way into range of a cast a bot does nothing else. It follows nobody for long but an ally in need, and in flight nobody.
    /// </summary>
    private void LimitWayToCast()
    {
        if (controller.PendingTarget is not { } target || (Mode == BotMode.DefendAlly && !me.IsEnemy(target)))
            followsSince = SimTime.Now;

        if (controller.HasPendingCast && (Mode == BotMode.Retreat || SimTime.Now - followsSince > LongestChaseToCast))
        {
            // The next order comes at once, or whoever hesitates before a spell would stand still meanwhile.
            me.Orders.Stop();
            ModeThink();
        }
    }

    private void ModeThink() => (current ?? Laning).Think();
}
