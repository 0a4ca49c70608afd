namespace Kelvo.Sim;

/// <summary>Walks heroes to the map objects they were told to use and channels there.</summary>
public static class Interactions
{
    private const string ChannelActivity = "ACT_KELVO_GENERIC_CHANNEL_1";

    private static readonly List<(HeroUnit Hero, MapObject Target)> errands = [];

    public static CommandResult Order(HeroUnit? hero, MapObject? target)
    {
        if (hero is not { IsAlive: true } || !Exists(target))
            return CommandResult.Failed;

        // Another click must not begin the channel anew.
        if (target is ChannelledObject channelled && channelled.IsUsedBy(hero))
            return CommandResult.Ok;

        var verdict = target.CanInteract(hero);
        if (verdict != CommandResult.Ok)
            return verdict;

        errands.RemoveAll(errand => errand.Hero == hero);
        if (MayStart(hero, target))
        {
            Start(hero, target);
        }
        else
        {
            hero.Orders.MoveTo(target.Position);
            errands.Add((hero, target));
        }

        return CommandResult.Ok;
    }

    /// <summary>The object that a hero is walking to.</summary>
    public static MapObject? Pending(HeroUnit hero)
    {
        foreach (var errand in errands)
        {
            if (errand.Hero == hero)
                return errand.Target;
        }

        return null;
    }

    public static void Tick()
    {
        for (int i = 0; i < errands.Count; i++)
        {
            var (hero, target) = errands[i];
            bool stillWanted = hero.IsAlive && Exists(target) && hero.Orders.IsBoundFor(target.Position, InRange(hero, target));
            if (stillWanted && !MayStart(hero, target))
                continue;

            errands.RemoveAt(i--);
            if (stillWanted)
                Start(hero, target);
        }
    }

    [ClearAtWorldStart]
    public static void Reset() => errands.Clear();

    private static bool InRange(HeroUnit hero, MapObject target) => hero.WithinRadius(target.Position, target.InteractRange);

    /// <summary>Who is carried, stunned, hexed, afraid or taunted can hold no channel, so the hero waits.</summary>
    private static bool MayStart(HeroUnit hero, MapObject target) =>
        InRange(hero, target) && !hero.MotionControlled && !hero.IsStunned && !hero.IsHexed && !hero.IsFeared && hero.TauntedBy is null;

    private static void Start(HeroUnit hero, MapObject target)
    {
        hero.Orders.Stop();
        var offset = (target.Position - hero.Position).Flat();
        if (offset.LengthSquared() > 1e-4f)
            hero.Object.Rotation = Maths.YawRotation(Maths.YawOf(offset));

        hero.Orders.BeginChannel(
            target.ChannelTime(hero), target.Kind.ToString(), ChannelActivity,
            () => Tell(target.Interact), () => Tell(target.InteractInterrupted));
        if (hero.Orders.IsChanneling)
            target.ChannelStarted(hero);

        void Tell(Action<HeroUnit> outcome)
        {
            if (Exists(target))
                outcome(hero);
        }
    }
}
