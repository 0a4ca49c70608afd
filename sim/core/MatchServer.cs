namespace Kelvo.Sim;

/// <summary>The host side of a match: its players, their commands on the way in and their snapshots on the way out.</summary>
public static partial class MatchServer
{
    public static readonly List<Player> Players = [];

    public static MatchMode Mode;

    /// <summary>Set by a dedicated server; null everywhere else.</summary>
    [SurvivesWorld]
    public static IServerHooks? Hooks;

    private static int lastPlayerId;

    /// <summary>When somebody last came to the match, who knows nothing of what was shown before.</summary>
    public static float LastBoundAt { get; private set; }

    /// <summary>
    /// Starts the players' bookkeeping afresh within a world, when the heroes exist and before the players are added. What a new world
    /// forgets does not belong here but in <see cref="WorldReset"/>.
    /// </summary>
    public static void Reset()
    {
        ForgetPlayers();
        CourierUnit.DespawnAll();
        ItemOrders.Reset();
        HeroDemo.Reset();
        GameEvents.Reset();
        ChatWheelServer.Reset();
        PingServer.Reset();
        BotTeam.Reset();
        PauseRules.Reset();
    }

    /// <summary>Seats a player and gives its hero a courier.</summary>
    public static Player AddPlayer(HeroUnit? hero, bool bot, IClientLink? link)
    {
        var player = new Player { Id = ++lastPlayerId, Hero = hero, Bot = bot, Link = link, LastOrderAt = SimTime.Now };
        if (Exists(hero))
            CourierUnit.SpawnFor(hero, 1 + CountHeroes(hero.Team));
        Players.Add(player);
        return player;
    }

    /// <summary>Takes a seat out of the match; its hero and courier are the caller's to remove.</summary>
    public static void RemovePlayer(Player player) => Players.Remove(player);

    public static Player? Find(int id)
    {
        foreach (var player in Players)
        {
            if (player.Id == id)
                return player;
        }

        return null;
    }

    public static Player? PlayerOf(HeroUnit? hero)
    {
        foreach (var player in Players)
        {
            if (player.Hero == hero)
                return player;
        }

        return null;
    }

    /// <summary>Attaches a link that has been sent nothing yet.</summary>
    public static void Rebind(Player? player, IClientLink? link)
    {
        if (player is null)
            return;

        player.ForgetWhatWasSent();
        player.Link = link;
        player.BoundAt = SimTime.Now;
        LastBoundAt = SimTime.Now;
    }

    /// <summary>Detaches the player's link; the seat and its hero stay, but nobody holds the stick any more.</summary>
    public static void Unbind(Player? player)
    {
        player?.Link = null;
        if (player?.Hero is not { } hero)
            return;

        queue.RemoveAll(waiting => waiting.PlayerId == player.Id && waiting.Command.Type == CommandType.MoveDir);
        foreach (var unit in Squad.Collect(hero, []).Append(hero))
            unit.Orders.MoveDirection(Vector3.Zero);
    }

    public static int CountHeroes(Team team) => Players.Count(player => Exists(player.Hero) && player.Hero.Team == team);

    [ClearAtWorldStart]
    private static void ForgetPlayers()
    {
        Players.Clear();
        SentRecord.Clear();
        LastingEffects.Clear();
        lastPlayerId = 0;
        LastBoundAt = 0;
        Mode = MatchMode.BotsSolo;
        queue.Clear();
        Tick = 0;
        Picture = 0;
    }

    /// <summary>One seat of the match, human or bot.</summary>
    public sealed class Player
    {
        /// <summary>The entities sent to this player and not yet reported as deleted.</summary>
        public readonly HashSet<int> Known = [];

        public int Id;
        public HeroUnit? Hero;
        public bool Bot;

        /// <summary>Null for bots and while the player is disconnected.</summary>
        public IClientLink? Link;

        public float BoundAt = float.NegativeInfinity;
        public float LastOrderAt;

        /// <summary>The longest gap so far between two of the player's commands.</summary>
        public float MaxIdle;

        /// <summary>Deletions that wait for the next snapshot that reaches the player.</summary>
        internal readonly List<int> UndeliveredDeletions = [];

        /// <summary>The highest id dropped from the <see cref="SentRecord"/> for its silence; ids up to it may still be running.</summary>
        internal int HighestForgotten;

        /// <summary>The longest gap between two commands, the current one included.</summary>
        public float IdleMax(float now) => MathF.Max(MaxIdle, now - LastOrderAt);

        internal void ForgetWhatWasSent()
        {
            Known.Clear();
            SentRecord.Forget(this);
            UndeliveredDeletions.Clear();
            HighestForgotten = 0;
        }
    }
}
