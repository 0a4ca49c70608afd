namespace Kelvo.Sim;

/// <summary>An item lying on the ground: a fresh one, or a dropped one that keeps its charges and its purchaser.</summary>
public sealed class GroundItem(ItemDef def) : Component, IPickup
{
    private const string PickupSound = "General.RunePickUp";

    public readonly ItemDef Def = def;

    /// <summary>The dropped item; null for a fresh one.</summary>
    public Item? Item;

    private bool taken;

    public static event Action<HeroUnit, ItemDef>? PickedUp;

    public int Id { get; private set; }

    public Vector3 Position => Object.Position;

    public bool Available => !taken && Exists(this);

    /// <summary>Whether the item is used on the spot instead of entering the inventory.</summary>
    public bool CastOnPickup => Def.Raw["ItemCastOnPickup"]?.Text == "1";

    public string? AutoPickupSound => Def.Raw["AutoPickupSound"]?.Text;

    public static GroundItem Drop(ItemDef def, Vector3 position) =>
        new SceneObject("ground_" + def.Name, position, Quaternion.Identity).Add(new GroundItem(def));

    public static GroundItem? Drop(Item? item, Vector3 position)
    {
        if (item is null)
            return null;

        if (item.Toggled)
        {
            item.Toggled = false;
            item.Logic?.OnToggle(false);
        }

        var ground = Drop(item.Def, position);
        ground.Item = item;
        return ground;
    }

    public bool VisibleTo(Team side) => KelvoVision.VisibleAt(Position, side);

    public bool CanPickup(HeroUnit? hero) =>
        Exists(hero) && hero is { IsAlive: true, Items: { } inventory }
        && (CastOnPickup || (Item is not null ? inventory.CanReceive(Item) : inventory.CanGive(Def)));

    public bool Pickup(HeroUnit hero)
    {
        if (!Available || !CanPickup(hero))
            return false;

        if (CastOnPickup)
        {
            hero.Orders.Stop();
            Consume(hero);
            return true;
        }

        if (!(Item is not null ? hero.Items.Receive(Item) : hero.Items.Give(Def)))
            return false;

        Expire();
        // What is taken in passing ends no other order.
        if (hero.Orders.IsWalkingTo(Position))
            hero.Orders.Stop();
        Announce(hero, PickupSound);
        return true;
    }

    /// <summary>Uses the item for the hero where it lies.</summary>
    public void Consume(HeroUnit? hero)
    {
        if (!Available || !Exists(hero))
            return;

        Expire();
        Item?.MoveTo(hero);
        Item?.Logic?.OnSpellStart();
        Announce(hero, AutoPickupSound);
    }

    /// <summary>Takes the item out of the world at the end of the step.</summary>
    public void Expire()
    {
        if (!Available)
            return;

        taken = true;
        GameWorld.Despawn(Object);
    }

    protected override void OnEnable()
    {
        Pickups.All.Add(this);
        if (Id == 0)
            Id = Entities.Register(this);
    }

    protected override void OnDisable() => Pickups.All.Remove(this);

    protected override void OnDestroy() => Entities.Unregister(Id);

    private void Announce(HeroUnit hero, string? sound)
    {
        SimFx.Sound(sound, Position);
        PickedUp?.Invoke(hero, Def);
    }
}
