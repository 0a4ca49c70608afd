using System.Runtime.InteropServices;

namespace Kelvo.Sim;

/// <summary>The effects of modifiers, and those that are <see cref="Fx.Lasting"/>. Who comes to see one later is told of it then.</summary>
internal static class LastingEffects
{
    /// <summary>By effect, who wears it, and the event that started it with the latest of each of its control points.</summary>
    private static readonly Dictionary<int, (Unit? Wearer, RentedList<SimEvent> Story)> byId = [];

    /// <summary>By effect that is <see cref="Fx.Lasting"/>, how it travels: not at all when zero.</summary>
    private static readonly Dictionary<int, Vector3> velocities = [];

    /// <summary>Says that an effect started in this step lasts. The first velocity counts.</summary>
    public static void Keep(int effect, Vector3 velocity)
    {
        if (effect != 0)
            velocities.TryAdd(effect, velocity);
    }

    /// <summary>Whoever hasn't been told of the effect by now never is.</summary>
    public static void Forget(int effect)
    {
        velocities.Remove(effect);
        if (byId.Remove(effect, out var kept))
            kept.Story.Dispose();
    }

    /// <summary>Takes the step's events in, before they are delivered.</summary>
    public static void Note()
    {
        for (int i = 0; i < SimEvents.Pending.Count; i++)
        {
            var e = SimEvents.Pending[i];
            if (e.Kind == SimEventKind.FxCreate)
                Begin(e, SimEvents.Pending.ElementAtOrDefault(i + 1));
            else if (e.Kind == SimEventKind.FxRelease)
                Forget(e.Id);
            else if (e.Kind == SimEventKind.FxControlPoint && byId.TryGetValue(e.Id, out var effect))
                Tell(effect.Story, effect.Wearer is null && e.Entity != 0 ? e with { Entity = 0, Pos = default } : e);
        }

        foreach (var (id, velocity) in velocities)
        {
            // Its start and its points travel with it: the true ones would tell where it came from.
            foreach (ref var e in CollectionsMarshal.AsSpan(byId.GetValueOrDefault(id).Story))
            {
                if (e.Value == SimFx.CpWorld)
                    e.Pos += velocity * SimTime.Dt;
            }
        }
    }

    /// <summary>Tells a player of those that he sees and that began while he didn't.</summary>
    public static void Write(Snapshot snapshot, MatchServer.Player player)
    {
        foreach (var (id, (wearer, story)) in byId)
        {
            if (SentRecord.Has(player, id) || !SeesAllOf(story, snapshot.Team))
                continue;
            if (wearer is not null && wearer.Team != snapshot.Team && IsMissingOnIllusions(story[0].Name!, wearer))
                continue;

            story[0] = story[0] with { Pos = wearer?.Position ?? story[0].Pos };
            if (EventDelivery.Deliver(player, snapshot, story[0]))
                snapshot.Events.AddRange(story);
        }
    }

    internal static void Clear()
    {
        foreach (int id in byId.Keys)
            Forget(id);
        velocities.Clear();
    }

    /// <summary>Whether the side sees everybody to whom the effect is tied.</summary>
    private static bool SeesAllOf(RentedList<SimEvent> story, Team side)
    {
        foreach (var e in story)
        {
            if (e.Entity != 0 && !(Entities.Get<Unit>(e.Entity) is { } unit && KelvoVision.Visible(unit, side)))
                return false;
        }

        return true;
    }

    /// <summary>Whether the effect would tell a hero from one of his illusions.</summary>
    private static bool IsMissingOnIllusions(string effect, Unit hero)
    {
        foreach (var unit in Unit.All)
        {
            if (unit is IllusionUnit { IsAlive: true } illusion && illusion.Source == hero && !Wears(illusion, effect))
                return true;
        }

        return false;
    }

    private static bool Wears(Unit unit, string effect)
    {
        foreach (var (wearer, story) in byId.Values)
        {
            if (wearer == unit && story[0].Name == effect)
                return true;
        }

        return false;
    }

    private static void Tell(RentedList<SimEvent> story, in SimEvent e)
    {
        for (int i = 1; i < story.Count; i++)
        {
            if (story[i].Index != e.Index)
                continue;

            story[i] = e;
            return;
        }

        story.Add(e);
    }

    /// <param name="next">An effect that doesn't follow its unit holds on to it by its first control point.</param>
    private static void Begin(in SimEvent start, in SimEvent next)
    {
        // It names nobody, for its sender may be hidden. What stays on a unit is left to that unit's modifiers.
        if (velocities.TryGetValue(start.Id, out var velocity) && start.Entity == 0)
        {
            Remember(start, wearer: null);
            return;
        }

        // What hangs on its sender, as a chain does, leads back towards him, level with its goal, which is its first control point.
        if (velocity != default)
        {
            var place = start.Pos with { Y = next.Pos.Y };
            Remember(start with { Entity = 0, Attachment = null, Pos = place, Vec = -velocity }, wearer: null);
            return;
        }

        int wearer = start.Entity == 0 && next.Id == start.Id ? next.Entity : start.Entity;
        if (Entities.Get<Unit>(wearer) is not { } unit)
            return;

        foreach (var modifier in unit.Modifiers)
        {
            if (!modifier.Shows(start.Id))
                continue;

            // What a passive shows for good would mark the hero for all illusions to come.
            Remember(modifier is { IsPermanent: true, Ability.Passive: true } ? start with { Audience = unit.Team } : start, unit);
            return;
        }
    }

    private static void Remember(in SimEvent start, Unit? wearer)
    {
        var story = RentedList<SimEvent>.Rent();
        story.Add(start);
        byId[start.Id] = (wearer, story);
    }
}
