/*
 * Throw drops the item as a GroundItem and attaches this component, whose SimTick then runs two
 * phases. First Fly moves the loot along its arc, ending with a living owner consuming it or with
 * a landing. After that, each tick expires the loot or looks for the nearest taker and makes an
 * Offer. Once the loot is no longer available, the ticks do nothing.
 */
namespace Kelvo.Sim;

/// <summary>Loot on its arc to a hero, or to the ground, where it waits for the first hero of any side to come near.</summary>
public sealed class LootLaunch : SimComponent
{
    public const float LaunchHeight = 300;
    public const float LaunchTime = 0.75f;
    public const float PickupRadius = 220;
    public const float PickupHeight = 50;

    private readonly GroundItem loot;
    private readonly HeroUnit? owner;
    private readonly Vector3 from;
    private readonly Vector3 land;
    /// <summary>
    /// Set before the constructor's body runs, which lets dieAt build on it. The flight therefore
    /// counts towards the item's life, and an infinite life gives a dieAt that is never reached.
    /// </summary>
    private readonly float start = SimTime.Now;
    private readonly float dieAt;

    private LootLaunch(GroundItem loot, HeroUnit? owner, Vector3 land)
    {
        this.loot = loot;
        this.owner = owner;
        this.land = land;
        from = loot.Position;
        dieAt = start + LifeOf(loot.Item!);
    }

    public bool Flying { get; private set; } = true;

    /// <summary>Throws an item to a hero; without a living one it comes down where it started.</summary>
    public static GroundItem Begin(Item item, Vector3 from, HeroUnit? owner) => Throw(item, from, owner, from);

    public static GroundItem BeginDrop(Item item, Vector3 from, Vector3 to) => Throw(item, from, null, to);

    /// <summary>The seconds after which the item vanishes from the ground; infinite for never.</summary>
    public static float LifeOf(Item item) =>
        item.Value(item.Def.Has("die_time") ? "die_time" : "gold_bag_duration") is > 0 and var seconds ? seconds : float.PositiveInfinity;

    public override void SimTick()
    {
        if (!loot.Available)
            return;

        // Expiry is tested only after the flight and before any taker, so loot in the air cannot
        // expire, and loot whose time is up goes to nobody.
        if (Flying)
            Fly();
        else if (SimTime.Now >= dieAt)
            loot.Expire();
        else if (FindTaker() is { } taker)
            Offer(taker);
    }

    private static GroundItem Throw(Item item, Vector3 from, HeroUnit? owner, Vector3 to)
    {
        var loot = GroundItem.Drop(item, from)!;
        loot.Object.Add(new LootLaunch(loot, owner, to));
        return loot;
    }

    private void Fly()
    {
        // Asked anew each tick: the arc follows a moving owner, and if the owner dies in flight
        // the loot turns towards its landing place.
        var catcher = owner is { IsAlive: true } ? owner : null;
        float share = Maths.Clamp01((SimTime.Now - start) / LaunchTime);
        // The height 4 * h * s * (1 - s) is 0 at both ends and greatest halfway: 4 * 300 * 0.5 *
        // 0.5 = 300.
        Object.Position = KelvoUnits.Above(Vector3.Lerp(from, catcher?.Position ?? land, share), 4 * LaunchHeight * share * (1 - share));
        if (share < 1)
            return;

        Flying = false;
        if (catcher is not null)
            loot.Consume(catcher);
        else
            Object.Position = KelvoHeight.Snap(land);
    }

    private HeroUnit? FindTaker()
    {
        Nearest<HeroUnit> nearest = new();
        var place = loot.Position;
        foreach (var unit in Unit.All)
        {
            // The distance and the height difference are those of the unit standing near, but the
            // taker is the hero credited for it, who must be alive too. The height test keeps
            // units well above or below the loot from taking it.
            if (unit.LooksLikeHero && unit is { IsAlive: true, OutOfGame: false } && unit.WithinRadius(place, PickupRadius)
                && MathF.Abs(unit.Position.Y - place.Y) < KelvoUnits.U(PickupHeight) && Rewards.Credit(unit) is { IsAlive: true } hero)
            {
                nearest.Offer(hero, KelvoUnits.Flat(unit.Position, place));
            }
        }

        return nearest.Found;
    }

    private void Offer(HeroUnit taker)
    {
        // Loot that fits neither case stays on the ground, and the offer is repeated on later
        // ticks until it expires or is taken.
        if (loot.CastOnPickup || loot.Def.Name == GoldBagLogic.Name)
            loot.Consume(taker);
        else if (KV.Flag(loot.Def.Raw, "AutoPickup"))
            loot.Pickup(taker);
    }
}
