namespace Kelvo.Sim;

/// <summary>The one simulated world of the process: turns frame time into fixed steps and runs the stages of each step.</summary>
public sealed class GameWorld : Component
{
    public const float PreGameTime = 90;

    /// <summary>The cap at time scale 1; time beyond it is dropped rather than caught up.</summary>
    public const int MaxStepsPerFrame = 16;

    /// <summary>When not 0, seeds new worlds in place of the system clock.</summary>
    [SurvivesWorld]
    public static int FixedSeed;

    private static readonly List<(SceneObject Object, float At)> despawns = [];

    /// <summary>The simulation time of the horn.</summary>
    public float StartTime;

    /// <summary>While set, frames do nothing and the owner calls <see cref="Step"/> itself.</summary>
    public bool Manual;

    /// <summary>While set, no step runs and no time accumulates.</summary>
    public bool Hold;

    private bool hornSounded = true;
    private float accumulator;

    public static GameWorld? Instance { get; private set; }

    /// <summary>Seconds since the horn; negative before it.</summary>
    public float MatchTime => SimTime.Now - StartTime;

    /// <summary>The seconds by which the frame clock is ahead of the latest step.</summary>
    public float SinceLastStep => accumulator;

    protected override int FrameOrder => FrameOrders.WorldStep;

    /// <summary>Removes a scene object at the end of the first step that is at least <paramref name="delay"/> seconds away.</summary>
    public static void Despawn(SceneObject target, float delay = 0) => despawns.Add((target, SimTime.Now + delay));

    /// <summary>Pushes apart the units whose hulls overlap.</summary>
    public static void Separate() => UnitSeparation.Run();

    public void BeginMatch(float preGame)
    {
        StartTime = SimTime.Now + preGame;
        hornSounded = preGame <= 0;
        if (preGame > 0)
            SpeechFeed.PreGame();
    }

    public void Step()
    {
        MatchServer.Hooks?.StepBegin();
        SimTime.Advance();
        SoundHornWhenDue();
        MatchServer.Process();
        SimLoop.Run(SimPhase.Spawn);
        SimLoop.Run(SimPhase.Think);
        SimLoop.Run(SimPhase.Unit);
        SimLoop.Run(SimPhase.Orders);
        SimLoop.Guard(nameof(Interactions), Interactions.Tick);
        SimLoop.Guard(nameof(Projectiles), static () => Projectiles.Tick(SimTime.Dt));
        SimLoop.Guard(nameof(SimDelay), SimDelay.Tick);
        SimLoop.Guard(nameof(Pickups), Pickups.Tick);
        SimLoop.Guard(nameof(ItemOrders), ItemOrders.Tick);
        SimLoop.Guard(nameof(Trees), Trees.Tick);
        SimLoop.Run(SimPhase.World);
        SimLoop.Guard(nameof(BossTimers), BossTimers.Tick);
        RemoveDueObjects();
        SimLoop.Guard(nameof(Separate), Separate);
        MatchServer.Hooks?.PublishBegin();
        SimLoop.Guard(nameof(MatchServer.Publish), MatchServer.Publish);
        MatchServer.Hooks?.StepEnd();
    }

    protected override void OnCreate()
    {
        // Leftovers of an earlier world must give their ids back before the new world hands the same ids out.
        FrameLoop.FlushDestroyed();
        Instance = this;
        SimTime.Reset();
        SimRandom.Seed(FixedSeed != 0 ? FixedSeed : Clock.TickCount);
        WorldReset.Run();
        despawns.Clear();
    }

    protected override void OnFrame()
    {
        if (Manual)
            return;

        if (!Hold)
            PauseRules.Tick(Time.UnscaledDelta);
        if (Hold || PauseRules.Paused)
        {
            accumulator = 0;
            return;
        }

        accumulator += Time.Delta;
        int stepsLeft = (int)MathF.Ceiling(MathF.Max(1, Time.Scale) * MaxStepsPerFrame);
        for (; stepsLeft > 0 && accumulator >= SimTime.Dt; stepsLeft--)
        {
            accumulator -= SimTime.Dt;
            Step();
        }

        if (stepsLeft == 0)
            accumulator = 0;
    }

    protected override void OnDestroy()
    {
        if (Instance == this)
        {
            Instance = null;
            SimRandom.Seed(0);
        }

        Projectiles.Clear();
    }

    private static void RemoveDueObjects()
    {
        for (int i = despawns.Count - 1; i >= 0; i--)
        {
            var (target, at) = despawns[i];
            if (Exists(target) && SimTime.Now < at)
                continue;

            despawns.RemoveAt(i);
            if (Exists(target))
                target.Destroy();
        }

        FrameLoop.FlushDestroyed();
    }

    private void SoundHornWhenDue()
    {
        if (hornSounded || MatchTime < 0)
            return;

        hornSounded = true;
        GameEvents.Emit(new GameEvent { Kind = GameEventKind.GameStarted });
        SpeechFeed.GameStart();
    }
}
