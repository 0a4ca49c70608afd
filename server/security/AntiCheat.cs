namespace Kelvo.Server;

/// <summary>
/// Notices commands that name an entity which their player was never sent, and so can only know by other means. It only observes:
/// the command is executed all the same.
/// </summary>
public static class AntiCheat
{
    public static void OnCommand(MatchServer.Player player, NetMember? member, in GameCommand command)
    {
        var config = SecurityLog.Config;
        if (config.UnknownEntity == AntiCheatConfig.Mode.Off || UnknownReference(player, command) is not (> 0 and var id))
            return;

        // A player who has just come back still acts on what the old connection showed.
        if (SimTime.Now - player.BoundAt < config.RejoinGraceSeconds)
            return;

        string? why = SecurityLog.WantsDetail(member, SecurityEvent.UnknownEntity) ? Describe(player, Entities.Get<object>(id)!, id) : null;
        SecurityLog.Evidence(SecurityEvent.UnknownEntity, member, config.UnknownEntity, config.UnknownEntityWeight, why, command);
    }

    /// <summary>The id of the entity that the command is about, or 0.</summary>
    public static int ReferencedEntity(in GameCommand command) => command.Type switch
    {
        CommandType.Attack or CommandType.Pickup or CommandType.Interact => command.A,
        CommandType.Cast or CommandType.GiveItem => command.B,
        CommandType.UseItem when (command.Flags & GameCommand.FlagTree) == 0 => command.B,
        _ => 0,
    };

    /// <summary>That id when the player cannot know it, else 0. Everybody knows the players' heroes from the scoreboard.</summary>
    public static int UnknownReference(MatchServer.Player player, in GameCommand command)
    {
        int id = ReferencedEntity(command);
        if (id <= 0 || player.Known.Contains(id) || Entities.Get<object>(id) is not { } entity)
            return 0;

        return entity is HeroUnit hero && MatchServer.PlayerOf(hero) is not null ? 0 : id;
    }

    public static string Describe(MatchServer.Player player, object entity, int id)
    {
        var side = Exists(player.Hero) ? player.Hero.Team : Team.None;
        var (visible, position) = entity switch
        {
            Unit unit => (KelvoVision.Visible(unit, side), unit.Position),
            IPickup pickup => (pickup.VisibleTo(side), pickup.Position),
            MapObject thing => (KelvoVision.VisibleAt(thing.Position, side), thing.Position),
            _ => (false, (Vector3?)null),
        };
        string distance = Exists(player.Hero) && position is { } place ? $"{KelvoUnits.Flat(player.Hero.Position, place):0}" : "?";
        return $"номер {id} ({entity.GetType().Name}) клиенту не присылали; стороне виден сейчас: {(visible ? "да" : "нет")}, "
            + $"до героя {distance}";
    }
}
