namespace Kelvo.Sim;

/// <summary>The world as one player sees it after one step. Pooled: whoever holds it last calls <see cref="Return"/>.</summary>
public sealed class Snapshot
{
    private const int PoolLimit = 32;

    [SurvivesWorld]
    private static readonly Stack<Snapshot> pool = [];

    public List<EntityState> Entities;

    /// <summary>The entities this player had been sent that have left the world.</summary>
    public readonly List<int> Deleted = [];

    public readonly List<SimEvent> Events = [];
    public List<PlayerInfo> Players;
    public readonly List<GameEvent> GameEvents = [];
    public readonly List<int> DemoUnits = [];
    public List<FowViewer> Viewers;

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

    // What the three lists above are, except while they are lent.
    private readonly List<EntityState> ownEntities = new(256);
    private readonly List<PlayerInfo> ownPlayers = [];
    private readonly List<FowViewer> ownViewers = new(128);

    private readonly List<PlayerInfo> playerPool = [];

    public Snapshot()
    {
        Entities = ownEntities;
        Players = ownPlayers;
        Viewers = ownViewers;
    }

    public static Snapshot Rent() => pool.TryPop(out var idle) ? idle : new Snapshot();

    public static void Return(Snapshot? snapshot)
    {
        if (snapshot is null)
            return;

        snapshot.ClearWorld();
        snapshot.Deleted.Clear();
        snapshot.Events.Clear();
        snapshot.GameEvents.Clear();
        snapshot.DemoUnits.Clear();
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

    /// <summary>Shows what another snapshot of the same side holds, without copying it.</summary>
    internal void Borrow(Snapshot lender)
    {
        Entities = lender.Entities;
        Players = lender.Players;
        Viewers = lender.Viewers;
    }

    /// <summary>Empties the own lists, and gives back borrowed ones.</summary>
    internal void ClearWorld()
    {
        Entities = ownEntities;
        Players = ownPlayers;
        Viewers = ownViewers;
        Entities.Clear();
        Players.Clear();
        Viewers.Clear();
    }

    /// <summary>Drops the private state that an earlier use left in <see cref="Self"/>.</summary>
    public void ClearSelf()
    {
        if (Self.Id != 0)
            Self = new HeroState();
    }
}
