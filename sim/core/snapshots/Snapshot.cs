namespace Kelvo.Sim;

/// <summary>The world as one player sees it after one step. Pooled: whoever holds it last calls <see cref="Return"/>.</summary>
public sealed class Snapshot
{
    private const int PoolLimit = 32;

    [SurvivesWorld]
    private static readonly Stack<Snapshot> pool = [];

    public readonly List<EntityState> Entities = new(256);

    /// <summary>The entities this player had been sent that have left the world.</summary>
    public readonly List<int> Deleted = [];

    public readonly List<SimEvent> Events = [];
    public readonly List<PlayerInfo> Players = [];
    public readonly List<GameEvent> GameEvents = [];
    public readonly List<int> DemoUnits = [];
    public readonly List<FowViewer> Viewers = new(128);

    public int Tick;

    /// <summary>Match seconds; negative before the horn.</summary>
    public float Time;

    public Team Team;
    public int Player;
    public int HeroId;

    /// <summary>The player's own hero; empty for a player without one.</summary>
    public HeroState Self = new();

    public BossState Roshan;
    public BossState Tormentor;
    public MatchMode Mode;
    public DemoFlags Demo;
    public float DemoSpeed = 1;
    public int FowVersion;

    private readonly List<PlayerInfo> playerPool = [];

    public static Snapshot Rent() => pool.TryPop(out var idle) ? idle : new Snapshot();

    public static void Return(Snapshot? snapshot)
    {
        if (snapshot is null)
            return;

        snapshot.Entities.Clear();
        snapshot.Deleted.Clear();
        snapshot.Events.Clear();
        snapshot.Players.Clear();
        snapshot.GameEvents.Clear();
        snapshot.DemoUnits.Clear();
        snapshot.Viewers.Clear();
        snapshot.Demo = DemoFlags.None;
        snapshot.DemoSpeed = 1;
        if (pool.Count < PoolLimit)
            pool.Push(snapshot);
    }

    /// <summary>Appends a recycled scoreboard row; the caller overwrites all its fields.</summary>
    public PlayerInfo AddPlayer()
    {
        if (Players.Count == playerPool.Count)
            playerPool.Add(new PlayerInfo());
        Players.Add(playerPool[Players.Count]);
        return Players[^1];
    }

    /// <summary>Drops the private state that an earlier use left in <see cref="Self"/>.</summary>
    public void ClearSelf()
    {
        if (Self.Id != 0)
            Self = new HeroState();
    }
}
