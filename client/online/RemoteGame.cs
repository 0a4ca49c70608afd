namespace Kelvo.Client;

/// <summary>Plays a pipeline's snapshots into the client world, and holds the game's clock while the server is paused.</summary>
public sealed class RemoteGame : Component
{
    private bool paused;

    public static RemoteGame? Instance { get; private set; }

    public ClientPipeline Pipeline { get; private set; } = null!;

    protected override int FrameOrder => FrameOrders.Playout;

    public static RemoteGame Attach(ClientPipeline pipeline)
    {
        var game = new SceneObject(nameof(RemoteGame)).Add<RemoteGame>();
        game.Bind(pipeline);
        game.Object.Add(new RemoteGameFlush(game));
        return game;
    }

    public void Bind(ClientPipeline pipeline)
    {
        Unbind();
        Pipeline = pipeline;
        pipeline.Output = Show;
        pipeline.FeedbackOut = GameClient.RaiseFeedback;
        ClientWorld.InterpDelay = NetConfig.SnapshotEvery * SimTime.Dt;
    }

    /// <summary>Starts over with the session's new pipeline: the server sends everything again.</summary>
    public void Rejoin(NetSession session)
    {
        Bind(session.Pipeline!);
        GameClient.Init(session.Start!.Player, Pipeline);
        ClientWorld.Instance?.Clear();
        LocalPresenter.Instance?.Clear();
        SetPaused(false);
        session.SendMapLoaded();
    }

    public void ApplyWorld(WorldStateInfo world)
    {
        for (int tree = 0; tree < Math.Min(world.TreeCount, KelvoTrees.All.Count); tree++)
            KelvoTreeFx.SetState(tree, alive: !world.IsDead(tree));
        KelvoTempTrees.Sync([.. world.Temp.Select(tree => (tree.Index, tree.Pos))]);
        ClientNav.ApplyWorld(world);
        Log.Info($"[Net] Деревья по WorldState (шаг {world.Tick}): {world.TreeCount} карты, временных {world.Temp.Count}");
    }

    public void SetPaused(bool on)
    {
        if (paused == on)
            return;

        paused = on;
        Time.Scale = on ? 0 : 1;
    }

    protected override void OnCreate() => Instance = this;

    protected override void OnFrame()
    {
        SetPaused(Pipeline.Pause.Paused);
        if (Pipeline.Playout.Released == 0)
            Pipeline.Prime();

        // A server doesn't wait during a long frame. Time left out would pass for snapshots that come unevenly.
        Pipeline.Update(Exists(NetSession.Instance) ? Time.UnscaledDelta : Time.Delta);

        // The playout runs a little fast or slow; views that learnt of it only with each snapshot would jerk.
        ClientWorld.SetAge(AgeOf(ClientWorld.Tick));
    }

    protected override void OnDestroy()
    {
        Unbind();
        SetPaused(false);
        if (Instance != this)
            return;

        Instance = null;
        ClientWorld.InterpDelay = SimTime.Dt;
    }

    /// <summary>Seconds since the moment of a snapshot; below 0 for one that has taken the place of a lost one before it.</summary>
    private float AgeOf(int tick)
    {
        var playout = Pipeline.Playout;
        return (float)Math.Max(-playout.Skipped, playout.PlayTick - tick) * SimTime.Dt;
    }

    private void Show(Snapshot snapshot)
    {
        if (Exists(ClientWorld.Instance))
            ClientWorld.Instance.Enqueue(snapshot, AgeOf(snapshot.Tick));
        else
            Snapshot.Return(snapshot);
    }

    private void Unbind()
    {
        Pipeline?.Output = null;
        Pipeline?.FeedbackOut = null;
    }

    /// <summary>Sends what the frame has produced, after everything else.</summary>
    private sealed class RemoteGameFlush(RemoteGame game) : Component
    {
        protected override int FrameOrder => FrameOrders.NetFlush;

        protected override void OnLateFrame()
        {
            if (game.Pipeline.Flush())
                NetSession.Instance?.Client.SendNow();
        }
    }
}
