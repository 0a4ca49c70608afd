namespace Kelvo.Sim;

/// <summary>Something on the ground that a hero can take.</summary>
public interface IPickup
{
    /// <summary>How near a hero must come to take it, in game units.</summary>
    const float Reach = 150;

    int Id { get; }

    Vector3 Position { get; }

    /// <summary>Whether it can still be taken.</summary>
    bool Available { get; }

    bool VisibleTo(Team side);

    /// <summary>Hands it to the hero; false when the hero cannot take it.</summary>
    bool Pickup(HeroUnit hero);
}

/// <summary>Everything that lies on the ground, and the heroes on their way to pick something up.</summary>
public static class Pickups
{
    public static readonly List<IPickup> All = [];

    /// <summary>The destination is kept so that a later move order ends the errand.</summary>
    private static readonly Dictionary<HeroUnit, (IPickup Pickup, Vector3 Destination)> pending = [];

    /// <summary>Sends the hero to the pickup; within reach it is taken at once.</summary>
    public static void Order(HeroUnit? hero, IPickup? pickup)
    {
        if (!Exists(hero) || !hero.IsAlive || pickup is not { Available: true })
            return;

        pending[hero] = (pickup, pickup.Position);
        hero.Orders.MoveTo(pickup.Position);
        if (MayTake(hero, pickup) && pickup.Pickup(hero))
            pending.Remove(hero);
    }

    public static bool HasOrder(HeroUnit hero) => pending.ContainsKey(hero);

    /// <summary>Tells the hero's player why he doesn't get what is there.</summary>
    public static void TellBagIsFull(HeroUnit hero, int entity) =>
        MatchServer.PlayerOf(hero)?.Link?.Feedback(GameCommand.Pickup(entity), CommandResult.InventoryFull);

    public static void Tick()
    {
        if (pending.Count == 0)
            return;

        using var orders = RentedList<KeyValuePair<HeroUnit, (IPickup, Vector3)>>.Rent();
        orders.AddRange(pending);
        foreach (var (hero, (pickup, destination)) in orders)
        {
            bool underWay = Exists(hero) && hero.IsAlive && pickup.Available && hero.Orders.IsBoundFor(destination, InReach(hero, pickup));
            if (underWay && !MayTake(hero, pickup))
                continue;

            pending.Remove(hero);
            // The bag may have filled up on the way.
            if (underWay && !pickup.Pickup(hero))
                TellBagIsFull(hero, pickup.Id);
        }
    }

    /// <summary>Who is stunned or taunted beside it has to wait.</summary>
    private static bool MayTake(HeroUnit hero, IPickup pickup) => !hero.IsStunned && hero.TauntedBy is null && InReach(hero, pickup);

    private static bool InReach(HeroUnit hero, IPickup pickup) => KelvoUnits.Flat(hero.Position, pickup.Position) <= IPickup.Reach;

    [ClearAtWorldStart]
    private static void ForgetOrders() => pending.Clear();
}
