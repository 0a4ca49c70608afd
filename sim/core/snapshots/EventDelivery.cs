namespace Kelvo.Sim;

/// <summary>Decides which of a step's events a player may learn of.</summary>
internal static class EventDelivery
{
    public static void Write(Snapshot snapshot, MatchServer.Player player)
    {
        if (MatchServer.Tick % SimTime.Rate == 0)
            ForgetSilent(player);

        foreach (var simEvent in SimEvents.Pending)
        {
            if (Deliver(player, snapshot, simEvent))
                snapshot.Events.Add(simEvent);
        }

        foreach (var gameEvent in GameEvents.Pending)
        {
            if ((gameEvent.Player == 0 || gameEvent.Player == player.Id) && Includes(gameEvent.Audience, snapshot.Team))
                snapshot.GameEvents.Add(gameEvent);
        }
    }

    // What a player never saw start is neither updated nor ended for that player.
    private static bool Deliver(MatchServer.Player player, Snapshot snapshot, in SimEvent e)
    {
        var side = snapshot.Team;
        bool forThisHero = e.OnlyFor == 0 || e.OnlyFor == snapshot.HeroId;
        return e.Kind switch
        {
            SimEventKind.FxCreate or SimEventKind.Sound =>
                forThisHero && (e.Audience == Team.None ? Seen(side, e.Entity, e.Pos) : e.Audience == side) && Record(player, e.Id),
            SimEventKind.FxControlPoint or SimEventKind.FxMove => player.Sent.ContainsKey(e.Id) && Record(player, e.Id),
            SimEventKind.FxRelease or SimEventKind.SoundStop => player.Sent.Remove(e.Id) || e.Id <= player.HighestForgotten,
            SimEventKind.ProjectileEnd => player.Sent.Remove(e.Id),
            SimEventKind.ProjectileLaunch => (Seen(side, e.Entity, e.Pos) || Seen(side, e.Target, e.Pos)) && Record(player, e.Id),
            SimEventKind.OverheadAlert =>
                Includes(e.Audience, side) && (e.Index == (int)OverheadAlertType.Gold || Seen(side, e.Entity, e.Pos)),
            SimEventKind.Speech => forThisHero && Includes(e.Audience, side) && (!e.Flag || Seen(side, e.Entity, e.Pos)),
            _ => true,
        };
    }

    private static bool Includes(Team audience, Team side) => audience == Team.None || audience == side;

    private static bool Record(MatchServer.Player player, int id)
    {
        player.Sent[id] = MatchServer.Tick;
        return true;
    }

    private static bool Seen(Team side, int entity, Vector3 position)
    {
        var unit = Entities.Get<Unit>(entity);
        return Exists(unit) ? KelvoVision.Visible(unit, side) : KelvoVision.VisibleAt(position, side);
    }

    // Most effects and sounds end by themselves and are never released, so the record would grow for ever.
    private static void ForgetSilent(MatchServer.Player player)
    {
        foreach (var (id, tick) in player.Sent)
        {
            if (MatchServer.Tick - tick <= MatchServer.SentForget)
                continue;

            player.Sent.Remove(id);
            player.HighestForgotten = Math.Max(player.HighestForgotten, id);
        }
    }
}
