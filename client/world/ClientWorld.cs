using System.Runtime.InteropServices;

namespace Kelvo.Client;

/// <summary>The match as the local player's team sees it: applies the snapshots to entity records and drives their views.</summary>
public sealed partial class ClientWorld : Component
{
    /// <summary>Every known entity, in the order they were first seen.</summary>
    public static readonly List<ClientEntity> All = new(RoomForEntities);

    /// <summary>How many seconds the shown world lags behind the newest snapshot.</summary>
    public static float InterpDelay = SimTime.Dt;

    private const int RoomForEntities = 1024;

    /// <summary>About as many entities as a long match brings before a player's eyes.</summary>
    private const int RecordsOfLongMatch = 4096;

    private static readonly Dictionary<int, ClientEntity> byId = new(RoomForEntities);
    private static double receivedAt;

    /// <summary>Shown for a hero that has no template of its own.</summary>
    public Template? FallbackHero;

    private readonly Queue<(Snapshot Snapshot, float Age)> inbox = [];

    /// <summary>Units that have left the world while their corpses still lie.</summary>
    private readonly List<ClientEntity> dying = new(RoomForEntities);

    private readonly MapViews mapViews = new();
    private readonly ViewPool views = new();
    private readonly Stack<ClientEntity> blankRecords = [];
    private int applied;

    public static event Action<ClientEntity>? Created;

    public static event Action<ClientEntity>? Removed;

    public static event Action<SimEvent>? EventReceived;

    public static ClientWorld? Instance { get; private set; }

    public static Team LocalTeam { get; private set; }

    public static int LocalHero { get; private set; }

    public static int Tick { get; private set; }

    /// <summary>The match time of the newest snapshot.</summary>
    public static float ServerTime { get; private set; }

    public static ClientEntity? Me => Get(LocalHero);

    /// <summary>The match time that the views show.</summary>
    public static float RenderTime => ServerTime + RenderOffset;

    public static float RenderTick => Tick + RenderOffset / SimTime.Dt;

    /// <summary>The drawn map, whose child "Entities" holds the buildings and map objects. Looked up in the scene when not set.</summary>
    public SceneObject? MapRoot
    {
        get => mapViews.Root;
        set => mapViews.Root = value;
    }

    /// <summary>By hero, the effects that ride on its view unless it has cosmetics.</summary>
    internal Json AmbientEffects => field ??= Resources.Json("Particles/ambient") ?? Json.NewObject();

    protected override int FrameOrder => FrameOrders.ClientWorld;

    private static float RenderOffset => (float)(Time.Exact - receivedAt) - InterpDelay;

    public static ClientEntity? Get(int id) => byId.GetValueOrDefault(id);

    /// <summary>
    /// Takes a snapshot over until the end of the frame. <paramref name="age"/> is how long before this frame its moment lay;
    /// without it, motion would stutter at every frame rate that is not a multiple of the step rate.
    /// </summary>
    public void Enqueue(Snapshot snapshot, float age = 0) => inbox.Enqueue((snapshot, age));

    /// <summary>Corrects how long before this frame the moment of the newest applied snapshot lay.</summary>
    internal static void SetAge(float age) => receivedAt = Time.Exact - age;

    /// <summary>Applies every waiting snapshot, oldest first.</summary>
    public void Flush()
    {
        while (inbox.TryDequeue(out var next))
        {
            try
            {
                SetAge(next.Age);
                Present(next.Snapshot);
            }
            finally
            {
                Snapshot.Return(next.Snapshot);
            }
        }
    }

    /// <summary>Forgets every entity and every waiting snapshot, as when a match is joined again.</summary>
    public void Clear()
    {
        var entities = All.ToArray();
        ForgetAll();
        foreach (var entity in entities)
        {
            Removed?.Invoke(entity);
            entity.ResetMapView();
            entity.ReleaseView(views);
        }

        dying.ForEach(corpse => corpse.ReleaseView(views));
        dying.Clear();
        Tick = 0;
        GameClient.ResetPrediction();
    }

    public void Remove(int id)
    {
        if (!byId.Remove(id, out var entity))
            return;

        All.Remove(entity);
        Removed?.Invoke(entity);
        if (entity.ShowsCorpse)
            dying.Add(entity);
        else
            entity.ReleaseView(views);
    }

    /// <summary>Rebuilds what depends on the quality level.</summary>
    public void ApplyQuality() => All.ForEach(entity => entity.ApplyQuality());

    /// <summary>Makes views ahead of need, until that many of the model wait.</summary>
    internal void StockViews(ViewModel model, int count) => views.Stock(model, count);

    /// <summary>Records are never used twice, since anybody may keep one. They are made ahead instead.</summary>
    internal void StockRecords()
    {
        while (blankRecords.Count < RecordsOfLongMatch)
            blankRecords.Push(new ClientEntity());
    }

    protected override void OnCreate()
    {
        Instance = this;
        ForgetAll();
        LocalTeam = Team.None;
        LocalHero = 0;
        Tick = 0;
        ServerTime = 0;
        GameClient.Reset();
    }

    protected override void OnLateFrame()
    {
        Flush();
        using var sample = FrameProbe.Sample("Client.UpdateViews");
        foreach (var entity in All)
            entity.UpdateView(views, Time.Delta);

        for (int i = dying.Count - 1; i >= 0; i--)
        {
            if (dying[i].ShowsCorpse)
            {
                dying[i].UpdateView(views, Time.Delta);
                continue;
            }

            dying[i].ReleaseView(views);
            dying.RemoveAt(i);
        }
    }

    protected override void OnDestroy()
    {
        if (Instance != this)
            return;

        Instance = null;
        views.Clear();
        ForgetAll();
    }

    private void ForgetAll()
    {
        while (inbox.TryDequeue(out var waiting))
            Snapshot.Return(waiting.Snapshot);
        All.Clear();
        byId.Clear();
    }

    private void Present(Snapshot snapshot)
    {
        using (FrameProbe.Sample("Client.ApplySnapshot"))
            Apply(snapshot);

        using (FrameProbe.Sample("Client.GameClient"))
            GameClient.Apply(snapshot);

        using (FrameProbe.Sample("Client.Events"))
        {
            foreach (var simEvent in snapshot.Events)
                EventReceived?.Invoke(simEvent);
        }

        using (FrameProbe.Sample("Client.GameEvents"))
        {
            foreach (var gameEvent in snapshot.GameEvents)
                GameClient.RaiseGameEvent(gameEvent);
        }
    }

    private void Apply(Snapshot snapshot)
    {
        Tick = snapshot.Tick;
        ServerTime = snapshot.Time;
        LocalTeam = snapshot.Team;
        LocalHero = snapshot.HeroId;
        applied++;
        ClientFog.Instance?.Receive(snapshot);
        foreach (ref readonly var state in CollectionsMarshal.AsSpan(snapshot.Entities))
        {
            if (byId.TryGetValue(state.Id, out var entity))
                entity.Update(state, snapshot.Time);
            else
                entity = Create(state, snapshot.Time);
            entity.SeenIn = applied;
        }

        foreach (var entity in All)
        {
            if (entity.SeenIn != applied && !entity.Dormant && !entity.ShowsCorpse)
                entity.Sleep();
        }

        foreach (int id in snapshot.Deleted)
            Remove(id);
        GameClient.OwnMove?.OnRelease(snapshot.Tick);
        foreach (var entity in All)
            entity.FollowJump();
    }

    private ClientEntity Create(in EntityState state, float time)
    {
        var entity = blankRecords.TryPop(out var blank) ? blank : new ClientEntity();
        entity.Begin(state, time);
        byId.Add(entity.Id, entity);
        All.Add(entity);
        entity.CreateView(mapViews, views, FallbackHero);
        Created?.Invoke(entity);
        return entity;
    }
}
