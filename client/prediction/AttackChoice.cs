namespace Kelvo.Client;

/// <summary>Foresees whom the server will choose for an attack that names nobody. It sees the same units, some steps later.</summary>
internal static class AttackChoice
{
    /// <summary>Null when nobody is near: the hero then goes on with what it does.</summary>
    public static ClientEntity? Of(in GameCommand command, ClientEntity me, ClientEntity? current) => command.Type switch
    {
        CommandType.LastHit => Best(me, unit => IsCreep(unit) && unit.Team != me.Team, static unit => unit.Health),
        CommandType.Deny => Best(me, unit => IsCreep(unit) && unit.Team == me.Team, static unit => unit.Health),
        _ => Continued((AttackPriority)command.A, me, current),
    };

    /// <summary>A running attack on an enemy is only given up for a hero.</summary>
    private static ClientEntity? Continued(AttackPriority priority, ClientEntity me, ClientEntity? current)
    {
        if (current?.Team == me.Team)
            current = null;
        if (current is not null && (priority != AttackPriority.Heroes || current.IsHero))
            return current;

        var best = Best(me, unit => unit.Team != me.Team, Score);
        return current is null || best is { IsHero: true } ? best : current;

        float Score(ClientEntity unit) =>
            TargetScore.ForAttack(priority, KelvoUnits.Flat(me.ViewPos, unit.ViewPos), unit.Health, unit.IsHero);
    }

    private static bool IsCreep(ClientEntity unit) => unit.Kind == EntityKind.Unit;

    private static ClientEntity? Best(ClientEntity me, Func<ClientEntity, bool> wanted, Func<ClientEntity, float> score)
    {
        float reach = GameClient.Hero.AttackRange + (me.Def?.AttackAcquisitionRange ?? 0);
        ClientEntity? best = null;
        foreach (var unit in ClientWorld.All)
        {
            bool attackable = unit.Visible && !unit.Has(EntityFlags.Unselectable) && ClientWorld.CanAttack(me, unit);
            if (!attackable || !wanted(unit) || KelvoUnits.Flat(me.ViewPos, unit.ViewPos) > reach)
                continue;

            if (best is null || score(unit) < score(best))
                best = unit;
        }

        return best;
    }
}
