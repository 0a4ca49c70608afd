namespace Kelvo.Sim;

/// <summary>A fixed thing on the map that heroes use. It is no unit, and each side remembers it as it last saw it.</summary>
public abstract class MapObject : SimComponent
{
    public static readonly List<MapObject> All = [];

    public int Id;
    public string? Npc;
    public string? Name;
    public string? ViewKey;
    public Team Owner;
    public int State;
    public int Level;

    /// <summary>How far a contest or capture has come, 0 to 1.</summary>
    public float Progress;

    private Seen seenByRadiant;
    private Seen seenByDire;

    public abstract MapObjectKind Kind { get; }
    public Vector3 Position => Object.Position;
    public UnitDef? Def => Npc is null ? null : GameData.Unit(Npc);

    /// <summary>Both sides know the owner even in the fog.</summary>
    public virtual bool PublicOwner => false;

    public virtual bool PublicState => false;
    public virtual float InteractRange => 0;

    private Seen Current => new(Owner, State, Level, Progress);

    public override void SimTick()
    {
    }

    public virtual float ChannelTime(HeroUnit hero) => 0;

    public virtual CommandResult CanInteract(HeroUnit hero) => CommandResult.Failed;

    public virtual void ChannelStarted(HeroUnit hero)
    {
    }

    /// <summary>A hero has channelled to the end.</summary>
    public virtual void Interact(HeroUnit hero)
    {
    }

    public virtual void InteractInterrupted(HeroUnit hero)
    {
    }

    /// <summary>The radius of the vision that the object gives a side.</summary>
    public virtual float VisionFor(Team team, bool day) => 0;

    /// <summary>Adds the units that the object shows to a side.</summary>
    public virtual void RevealTo(Team team, List<Unit> units)
    {
    }

    /// <summary>The object's row in a snapshot for a viewer.</summary>
    public EntityState StateFor(Team viewer)
    {
        var shown = KnownTo(viewer);
        return new EntityState
        {
            Id = Id,
            Kind = EntityKind.MapObject,
            Variant = (int)Kind,
            Npc = Npc,
            ViewKey = ViewKey,
            Pos = Position,
            Yaw = Object.Yaw,
            Alive = true,
            Team = PublicOwner ? Owner : shown.Owner,
            State = PublicState ? State : shown.State,
            Level = shown.Level,
            Progress = shown.Progress,
        };
    }

    public void HeroesNear(float radius, List<HeroUnit> radiant, List<HeroUnit> dire)
    {
        radiant.Clear();
        dire.Clear();
        foreach (var unit in Unit.All)
        {
            if (unit is HeroUnit { IsAlive: true, Team: Team.Radiant or Team.Dire } hero && hero.WithinRadius(Position, radius))
                (hero.Team == Team.Radiant ? radiant : dire).Add(hero);
        }
    }

    /// <summary>
    /// One step of a contest by standing near: enemies drain the owner's progress. Names the owner when its progress rose.
    /// </summary>
    public Team Countdown(List<HeroUnit> radiant, List<HeroUnit> dire, float step)
    {
        if (Owner == Team.None && (radiant.Count > 0) != (dire.Count > 0))
        {
            Owner = radiant.Count > 0 ? Team.Radiant : Team.Dire;
            Progress = 0;
        }

        bool deserted = radiant.Count + dire.Count == 0;
        if (!deserted && Owner != Team.None && (Owner == Team.Radiant ? dire : radiant).Count == 0)
        {
            Progress = MathF.Min(1, Progress + step);
            return Owner;
        }

        Progress -= step;
        if (deserted || Progress <= 0)
        {
            Owner = Team.None;
            Progress = 0;
        }

        return Team.None;
    }

    /// <summary>Shows a hero how far it has come, for this step.</summary>
    protected void ShowProgressTo(HeroUnit hero) => hero.ShowProgress(Enum.GetName(Kind)!, Progress);

    /// <summary>Lets a side know the present state although it may not see the object.</summary>
    protected void Tell(Team side)
    {
        if (side is Team.Radiant or Team.Dire)
            MemoryOf(side) = Current;
    }

    protected override void OnEnable()
    {
        All.Add(this);
        if (Id == 0)
            Id = Entities.Register(this);
        base.OnEnable();
    }

    protected override void OnDisable()
    {
        All.Remove(this);
        base.OnDisable();
    }

    protected override void OnDestroy()
    {
        if (Entities.Get<MapObject>(Id) == this)
            Entities.Unregister(Id);
    }

    private Seen KnownTo(Team viewer)
    {
        if (viewer is not (Team.Radiant or Team.Dire))
            return Current;

        ref var memory = ref MemoryOf(viewer);
        return memory = KelvoVision.VisibleAt(Position, viewer) ? Current : memory;
    }

    private ref Seen MemoryOf(Team side) => ref side == Team.Radiant ? ref seenByRadiant : ref seenByDire;

    private readonly record struct Seen(Team Owner, int State, int Level, float Progress);
}
