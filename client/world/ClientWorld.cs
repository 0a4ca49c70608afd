using System.Runtime.InteropServices;

namespace Kelvo.Client;

/// <summary>The match as the local player's team sees it: applies the snapshots to entity records and drives their views.</summary>
public sealed partial class ClientWorld : Component
{
    /// <summary>Every known entity, in the order they were first seen.</summary>
    public static readonly List<ClientEntity> All = [];

    /// <summary>How many seconds the shown world lags behind the newest snapshot.</summary>
    public static float InterpDelay = SimTime.Dt;

    private static readonly Dictionary<int, ClientEntity> byId = [];
    private static float receivedAt;

    /// <summary>Shown for a hero that has no template of its own.</summary>
    public Template? FallbackHero;

    private readonly Queue<(Snapshot Snapshot, float Age)> inbox = [];

    /// <summary>Units that have left the world while their corpses still lie.</summary>
    private readonly List<ClientEntity> dying = [];

    private readonly MapViews mapViews = new();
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

    protected override int FrameOrder => FrameOrders.ClientWorld;

    private static float RenderOffset => Time.Now - receivedAt - InterpDelay;

    public static ClientEntity? Get(int id) => byId.GetValueOrDefault(id);

    /// <summary>
    /// Takes a snapshot over until the end of the frame. <paramref name="age"/> is how long before this frame its moment lay;
    /// without it, motion would stutter at every frame rate that is not a multiple of the step rate.
    /// </summary>
    public void Enqueue(Snapshot snapshot, float age = 0) => inbox.Enqueue((snapshot, age));

    /// <summary>Applies every waiting snapshot, oldest first.</summary>
    public void Flush()
    {
        while (inbox.TryDequeue(out var next))
        {
            try
            {
                receivedAt = Time.Now - next.Age;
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
            entity.DestroyView();
        }

        dying.ForEach(corpse => corpse.DestroyView());
        dying.Clear();
        Tick = 0;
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
            entity.DestroyView();
    }

    /// <summary>Rebuilds what depends on the quality level.</summary>
    public void ApplyQuality() => All.ForEach(entity => entity.ApplyQuality());

    protected override void OnCreate()
    {
        Instance = this;
        ForgetAll();
        (LocalTeam, LocalHero, Tick, ServerTime) = (Team.None, 0, 0, 0);
        GameClient.Reset();
    }

    protected override void OnLateFrame()
    {
        Flush();
        using var sample = FrameProbe.Sample("Client.UpdateViews");
        foreach (var entity in All)
            entity.UpdateView(Time.Delta);

        for (int i = dying.Count - 1; i >= 0; i--)
        {
            if (dying[i].ShowsCorpse)
            {
                dying[i].UpdateView(Time.Delta);
                continue;
            }

            dying[i].DestroyView();
            dying.RemoveAt(i);
        }
    }

    protected override void OnDestroy()
    {
        if (Instance != this)
            return;

        Instance = null;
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
        (Tick, ServerTime, LocalTeam, LocalHero) = (snapshot.Tick, snapshot.Time, snapshot.Team, snapshot.HeroId);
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
    }

    private ClientEntity Create(in EntityState state, float time)
    {
        var entity = new ClientEntity(state, time);
        byId.Add(entity.Id, entity);
        All.Add(entity);
        entity.CreateView(mapViews, FallbackHero);
        Created?.Invoke(entity);
        return entity;
    }
}
