namespace Kelvo.Sim;

/// <summary>Anything in the match that has health: heroes, creeps, buildings, wards, summons.</summary>
public partial class Unit : SimComponent
{
    /// <summary>Every enabled unit, dead ones too, in the order of enabling. Walk a copy when the loop can hurt or spawn.</summary>
    public static readonly List<Unit> All = [];

    private bool alive = true;

    public int Id { get; set; }
    public Team Team { get; set; }

    /// <summary>Starts effects in the name of the unit's side.</summary>
    public Fx Fx => new(0, Team);

    /// <summary>Set by <see cref="InitUnit"/>; a unit without it is inert.</summary>
    public UnitDef Def { get; set; } = null!;

    public UnitOrders Orders { get; set; } = null!;
    public float Health { get; set; }
    public float Mana { get; set; }
    public float DeathTime { get; set; }

    /// <summary>False also for a unit whose object was destroyed without a death.</summary>
    public bool IsAlive
    {
        get => alive && Exists(this);
        set => alive = value;
    }

    /// <summary>A packed word that an ability writes and the snapshots carry to the clients.</summary>
    public virtual int OrbState { get; set; }

    /// <summary>The cosmetic set that the hero wears. Its images and summons share it.</summary>
    public virtual int Appearance { get; set; }

    /// <summary>The unit follows its owner's squad commands instead of its own behaviour.</summary>
    public bool SquadManual { get; set; }

    /// <summary>The unit this creep is drawn to; see <see cref="CreepAggro"/>.</summary>
    public Unit? AngerTarget { get; set; }

    public float AngerStart { get; set; } = -1;
    public float AngerEnd { get; set; } = -1;

    /// <summary>On a hero: its attacks draw no new aggro before this time.</summary>
    public float AngerCooldownEnd { get; set; } = -1;

    public virtual bool IsHero => false;
    public bool LooksLikeHero => IsHero || this is IllusionUnit;
    public virtual bool GivesBounty => true;

    /// <summary>Standing in a neutral camp's box keeps the camp from releasing.</summary>
    public virtual bool BlocksCreepSpawn => this is not (BuildingUnit or CourierUnit);

    /// <summary>How far a trap will hurt, for the warning around it; 0 for whatever doesn't blow up.</summary>
    public virtual float BlastRadius => 0;

    public virtual float BountyGoldMin => Def.BountyGoldMin;
    public virtual float BountyGoldMax => Def.BountyGoldMax;
    public virtual float BountyXp => Def.BountyXp;

    protected override SimPhase Phase => SimPhase.Unit;

    /// <summary>Binds the definition and the team, and fills health and mana.</summary>
    public void InitUnit(UnitDef def, Team team)
    {
        Def = def;
        Team = team;
        Revive();
    }

    public override void SimTick()
    {
        if (!IsAlive || Def is null)
            return;
        if (HeroDemo.Regen)
            Regenerate();
        TickModifiers();
        RefreshActivityModifiers();
    }

    protected override void OnCreate() => Orders = Object.GetOrAdd<UnitOrders>();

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
        // Entity and effect ids start over with each world: a unit that outlived its own must not release those of the next.
        bool inCurrentWorld = Entities.Get<Unit>(Id) == this;
        foreach (var modifier in Modifiers)
        {
            modifier.DropSubscriptions();
            if (inCurrentWorld)
                modifier.ReleaseEffects();
        }
        if (inCurrentWorld)
        {
            ReleaseEffects();
            Entities.Unregister(Id);
        }
    }

    /// <summary>Ends what the unit shows beside its modifiers. Runs whenever it leaves the world, with or without a death.</summary>
    protected virtual void ReleaseEffects() { }
}
