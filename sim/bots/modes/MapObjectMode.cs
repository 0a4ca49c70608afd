namespace Kelvo.Sim;

/// <summary>An errand to the nearest map object of one kind that is worth the walk.</summary>
internal abstract class MapObjectMode(BotBrain brain, BotMode kind, MapObjectKind objectKind, float reach) : ModeLogic(brain, kind)
{
    private MapObject? chosen;

    public sealed override object? Target => chosen;

    /// <summary>The level of the desire while the object is far.</summary>
    protected virtual int Level => 3;

    /// <summary>How many nearer teammates may be after the same object.</summary>
    protected virtual int Companions => 0;

    public sealed override void Think()
    {
        if (Exists(chosen))
            Work(chosen);
    }

    protected sealed override float Desire()
    {
        Nearest<MapObject> nearest = new(reach);
        foreach (var candidate in MapObject.All)
        {
            if (candidate.Kind == objectKind && WayTo(candidate, candidate.Position) is var distance && distance < nearest.Distance
                && IsReady(candidate) && CloserAlliesOn(candidate, candidate.Position) <= Companions)
            {
                nearest.Offer(candidate, distance);
            }
        }

        chosen = nearest.Found is { } found && MayGo(found) ? found : null;
        return chosen is null ? 0 : ErrandDesire(Level, chosen.Position);
    }

    protected abstract bool IsReady(MapObject candidate);

    /// <summary>Asked of the chosen object only, so it may be costly.</summary>
    protected virtual bool MayGo(MapObject target) => true;

    /// <summary>By default the bot walks there and channels.</summary>
    protected virtual void Work(MapObject target)
    {
        if (!Me.Orders.IsChanneling && Interactions.Pending(Me) != target)
            Interactions.Order(Me, target);
    }

    /// <summary>Fights the intruder if there is one, and otherwise stands at the object.</summary>
    protected void ClearAndApproach(Unit? intruder, MapObject target)
    {
        const float Tolerance = 100;
        if (intruder is HeroUnit hero)
        {
            Brain.Fight(hero);
        }
        else if (intruder is not null)
        {
            Brain.Attack(intruder);
        }
        else
        {
            Brain.StopAttacking();
            Brain.MoveTo(KelvoNav.NearestWalkable(target.Position, Me.Team, Me.Position), Tolerance);
        }
    }
}
