namespace Kelvo.Sim;

/// <summary>Decides which of a step's events a player may learn of.</summary>
internal static class EventDelivery
{
    public static void Write(Snapshot snapshot, MatchServer.Player player)
    {
        foreach (var simEvent in SimEvents.Pending)
        {
            if (Deliver(player, snapshot, simEvent))
                snapshot.Events.Add(WithoutUnseen(simEvent, snapshot.Team));
        }

        LastingEffects.Write(snapshot, player);
        foreach (var gameEvent in GameEvents.Pending)
        {
            if ((gameEvent.Player == 0 || gameEvent.Player == player.Id) && Includes(gameEvent.Audience, snapshot.Team))
                snapshot.GameEvents.Add(gameEvent);
        }
    }

    // What a player never saw start is neither updated nor ended for that player.
    internal static bool Deliver(MatchServer.Player player, Snapshot snapshot, in SimEvent e)
    {
        var side = snapshot.Team;
        bool forThisHero = e.OnlyFor == 0 || e.OnlyFor == snapshot.HeroId;
        return e.Kind switch
        {
            SimEventKind.FxCreate or SimEventKind.Sound => forThisHero
                && (e.Audience == Team.None ? e.Witness == side || SeenAtEitherEnd(side, e) : e.Audience == side)
                && Record(player, e.Id),
            SimEventKind.FxControlPoint or SimEventKind.FxMove => SentRecord.Has(player, e.Id) && Record(player, e.Id),
            SimEventKind.FxRelease or SimEventKind.SoundStop => SentRecord.Remove(player, e.Id) || e.Id <= player.HighestForgotten,
            SimEventKind.ProjectileEnd => SentRecord.Remove(player, e.Id),
            SimEventKind.ProjectileLaunch => SeenAtEitherEnd(side, e) && Record(player, e.Id),
            SimEventKind.OverheadAlert =>
                Includes(e.Audience, side) && (e.Index == (int)OverheadAlertType.Gold || Seen(side, e.Entity, e.Pos)),
            SimEventKind.Speech => forThisHero && Includes(e.Audience, side) && (!e.Flag || Seen(side, e.Entity, e.Pos)),
            _ => true,
        };
    }

    /// <summary>What a side sees may come from somebody, or lead to somebody, whom it doesn't see.</summary>
    private static SimEvent WithoutUnseen(in SimEvent e, Team side) => e.Kind switch
    {
        SimEventKind.ProjectileLaunch or SimEventKind.FxCreate when e.Target != 0 && !Seen(side, e.Entity, e.Pos) =>
            e with { Entity = 0, Pos = EntryIntoView(e, side) },
        SimEventKind.FxControlPoint when e.Entity != 0 && !Seen(side, e.Entity, e.Pos) => e with { Entity = 0, Pos = default },
        SimEventKind.ProjectileEnd when !KelvoVision.VisibleAt(e.Pos, side) => e with { Pos = default },
        _ => e,
    };

    /// <summary>The first place on the way of a projectile or a bolt that the side sees.</summary>
    private static Vector3 EntryIntoView(in SimEvent launch, Team side)
    {
        const int Steps = 16;
        var goal = Entities.Get<Unit>(launch.Target)?.Position ?? launch.Pos;
        for (int step = 1; step < Steps; step++)
        {
            var place = Vector3.Lerp(launch.Pos, goal, step / (float)Steps);
            if (KelvoVision.VisibleAt(place, side))
                return place;
        }

        return goal;
    }

    private static bool Includes(Team audience, Team side) => audience == Team.None || audience == side;

    private static bool Record(MatchServer.Player player, int id)
    {
        SentRecord.Add(player, id);
        return true;
    }

    /// <summary>What flies at a unit, or strikes it, is seen by whoever sees that one.</summary>
    private static bool SeenAtEitherEnd(Team side, in SimEvent e) =>
        Seen(side, e.Entity, e.Pos) || (e.Target != 0 && Seen(side, e.Target, e.Pos));

    private static bool Seen(Team side, int entity, Vector3 position)
    {
        var unit = Entities.Get<Unit>(entity);
        return Exists(unit) ? KelvoVision.Visible(unit, side) : KelvoVision.VisibleAt(position, side);
    }
}
