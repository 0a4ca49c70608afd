namespace Kelvo.Sim;

/// <summary>A rune lying on the map.</summary>
public sealed class RuneObject : Component, IPickup
{
    public static readonly List<RuneObject> All = [];

    public RuneType Type;

    /// <summary>The index of its spot in <see cref="RuneSpawner.spots"/>; -1 for a rune placed elsewhere.</summary>
    public int Spot = -1;

    /// <summary>The match time at which it appeared.</summary>
    public float CreatedAt;

    public int Id { get; private set; }
    public bool Taken { get; private set; }
    public Vector3 Position => Object.Position;
    public bool Available => !Taken && Exists(this);

    public bool VisibleTo(Team team) => KelvoVision.VisibleAt(Position, team);

    public bool Pickup(HeroUnit hero) => Runes.Pickup(hero, this);

    public void Remove()
    {
        Taken = true;
        Object.Destroy();
    }

    protected override void OnEnable()
    {
        All.Add(this);
        Pickups.All.Add(this);
        if (Id == 0)
            Id = Entities.Register(this);
    }

    protected override void OnDisable()
    {
        All.Remove(this);
        Pickups.All.Remove(this);
    }

    protected override void OnDestroy()
    {
        if (Entities.Get<RuneObject>(Id) == this)
            Entities.Unregister(Id);
    }
}
