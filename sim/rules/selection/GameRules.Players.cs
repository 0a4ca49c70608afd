namespace Kelvo.Sim;

// Who takes part.
public static partial class GameRules
{
    public const float BotPickMin = 30;
    public const float BotPickMax = 60;

    public static readonly List<Player> Players = [];

    private static int lastPlayerId;

    public static Player AddPlayer(Team team, bool bot, IRulesLink? link = null, string? name = null)
    {
        var player = new Player { Id = ++lastPlayerId, Team = team, Bot = bot, Link = link, Name = name };
        player.BotPickAt = bot ? SimRandom.Range(BotPickMin, BotPickMax) : 0;
        Players.Add(player);
        version++;
        return player;
    }

    public static void Remove(Player player)
    {
        Players.Remove(player);
        if (player.Hero is not null && !Players.Exists(other => other.Hero == player.Hero))
            taken.Remove(player.Hero);

        version++;
    }

    public static Player? Find(int id) => Players.Find(player => player.Id == id);

    /// <summary>A bot takes over the seat of a human who leaves before picking.</summary>
    public static void Disconnect(Player player)
    {
        player.Link = null;
        if (player is { Bot: false, Hero: null })
        {
            player.Bot = true;
            player.Dropped = true;
            player.BotPickAt = SimRandom.Range(BotPickMin, BotPickMax);
            version++;
        }
    }

    /// <summary>Gives a dropped player its seat back.</summary>
    public static bool Reclaim(Player player, IRulesLink link)
    {
        if (!player.Dropped || !Active)
            return false;

        player.Link = link;
        player.Bot = false;
        player.Dropped = false;
        version++;
        return true;
    }

    /// <summary>Every player that has a hero.</summary>
    public static List<BotLineup.Slot> Lineup() =>
    [
        .. from player in Players
           where player.Hero is not null
           select new BotLineup.Slot { Hero = player.Hero!, Team = player.Team, Role = player.Role, Human = !player.Bot },
    ];

    /// <summary>One seat before the match.</summary>
    public sealed class Player
    {
        /// <summary>The items bought in strategy time, with the <see cref="Clock"/> of each purchase.</summary>
        public readonly List<(string Item, float At)> PreBuy = [];

        public readonly RulesView View = new();
        public int Id;
        public Team Team;
        public bool Bot;
        public string? Hero;
        public string? Name;
        public BotRole Role;
        public bool Randomed;

        /// <summary>What the hero wears; see <see cref="CosmeticsDef"/>.</summary>
        public int Look;

        /// <summary>Seconds into the selection at which a bot stops waiting for the humans.</summary>
        public float BotPickAt;

        /// <summary>Gold lost by picking late.</summary>
        public int Penalty;

        /// <summary>Gold lost by selling late.</summary>
        public int SellLoss;

        public IRulesLink? Link;

        /// <summary>A human who left before picking and is played by a bot.</summary>
        public bool Dropped;
    }
}
