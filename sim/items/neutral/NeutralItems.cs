namespace Kelvo.Sim;

/// <summary>
/// Neutral items are not bought: camps drop madstone, up to a limit that grows over the match, and heroes craft with it.
/// </summary>
public static partial class NeutralItems
{
    public const int Unlimited = -1;

    /// <summary>How many items that widen areas of effect are equipped; while there is none, values skip the question.</summary>
    public static int AoeSources;

    private static readonly Dictionary<HeroUnit, NeutralPlayer> players = [];

    public static bool AllowDrops { get; set; } = true;
    public static bool NoLimit { get; set; }

    /// <summary>How much madstone a hero may have acquired by now, or <see cref="Unlimited"/>.</summary>
    public static int Limit => NoLimit || MatchServer.Mode == MatchMode.Demo ? Unlimited : NeutralItemsDef.LimitAt(KelvoVision.MatchTime);

    [ClearAtWorldStart]
    public static void Reset()
    {
        players.Clear();
        AoeSources = 0;
        AllowDrops = true;
        NoLimit = false;
    }

    public static NeutralPlayer Of(HeroUnit hero)
    {
        if (!players.TryGetValue(hero, out var player))
            players[hero] = player = new NeutralPlayer(hero);
        return player;
    }

    /// <summary>The hero's record, without making one.</summary>
    public static NeutralPlayer? Peek(HeroUnit hero) => players.GetValueOrDefault(hero);

    public static int Room(NeutralPlayer player, int limit) => limit < 0 ? int.MaxValue : Math.Max(0, limit - player.Acquired);

    /// <summary>Shares a bundle out: the collector takes its part, and the rest goes piece by piece to allies who have room.</summary>
    public static void Apply(HeroUnit collector, Item bundle)
    {
        int limit = Limit;
        var own = Of(collector);
        int primary = Maths.RoundEven(bundle.Value("madstone_primary"));
        int share = Math.Min(primary, Room(own, limit));
        if (share > 0)
            Give(own, share, collector);

        using var allies = TeamWithRoom(collector.Team, limit);
        allies.Remove(own);
        for (int rest = primary + Maths.RoundEven(bundle.Value("madstone_secondary")) - share; rest > 0 && allies.Count > 0; rest--)
        {
            var ally = allies[SimRandom.Range(0, allies.Count)];
            Give(ally, 1, collector);
            if (Room(ally, limit) == 0)
                allies.Remove(ally);
        }
    }

    public static void Give(NeutralPlayer player, int madstone, HeroUnit collector)
    {
        player.Acquired += madstone;
        player.Current += madstone;
        Of(collector).Found += madstone;
    }

    [SubscribeOnce]
    private static void Hook()
    {
        Unit.AnyDied += OnAnyDied;
        AbilityDef.AoeMultiplier = static (context, ability) => AoeSources > 0 && context is Unit unit ? unit.AoeMultiplier(ability) : 1;
    }

    private static RentedList<NeutralPlayer> TeamWithRoom(Team team, int limit)
    {
        var found = RentedList<NeutralPlayer>.Rent();
        foreach (var player in MatchServer.Players)
        {
            if (Exists(player.Hero) && player.Hero.Team == team && Room(Of(player.Hero), limit) > 0)
                found.Add(Of(player.Hero));
        }

        return found;
    }
}
