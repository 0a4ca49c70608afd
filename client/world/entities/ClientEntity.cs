namespace Kelvo.Client;

/// <summary>One entity of the match as the snapshots describe it, and the view that shows it. Only the client world writes it.</summary>
public sealed partial class ClientEntity
{
    /// <summary>A move of more metres than this between two snapshots is shown as a jump.</summary>
    public const float TeleportDistance = 3;

    private const float DefaultHullRadius = 24;
    private const float DefaultTurnRate = 0.6f;

    /// <summary>The state of the health bar's trails; the bars own it.</summary>
    public HealthTrail HpTrail;

    /// <summary>Metres by which the health bar has stepped up to make room for others; the bars own it.</summary>
    public float BarRise;

    /// <summary>The number of the last applied snapshot that carried this entity.</summary>
    internal int SeenIn;

    private EntityState state;

    internal ClientEntity()
    {
    }

    public UnitDef? Def { get; private set; }

    /// <summary>Absent from the latest snapshot, mostly because the fog hides it.</summary>
    public bool Dormant { get; private set; }

    public int Id => state.Id;

    public EntityKind Kind => state.Kind;

    public Team Team => state.Team;

    public string? Npc => state.Npc;

    public string? ViewKey => state.ViewKey;

    public int Owner => state.Owner;

    public int Variant => state.Variant;

    public int BlastRadius => state.BlastRadius;

    /// <summary>Where the latest snapshot puts the entity; <see cref="ViewPos"/> is where it is shown.</summary>
    public Vector3 Position => state.Pos;

    public float Yaw => state.Yaw;

    public bool Alive => state.Alive;

    public float Health => state.Health;

    public float MaxHealth => state.MaxHealth;

    public float Mana => state.Mana;

    public float MaxMana => state.MaxMana;

    public float Armor => state.Armor;

    public float MoveSpeed => state.MoveSpeed;

    public int Level => state.Level;

    public int State => state.State;

    public Mobility Mobility => state.Mobility;

    public float Progress => state.Progress;

    public float Barrier => state.Barrier;

    public float BarrierMax => state.BarrierMax;

    public EntityFlags Flags => state.Flags;

    public string? Activity => state.Activity;

    public float ActivitySpeed => state.ActivitySpeed;

    public string[]? ActivityMods => state.ActivityMods;

    public int ActivitySeq => state.ActivitySeq;

    public int Orbs => state.Orbs;

    public float ModelScale => state.ModelScale > 0 ? state.ModelScale : 1;

    public string? StatusFx => state.StatusFx;

    public int Appearance => state.Appearance;

    public bool IsHero => Kind == EntityKind.Hero;

    /// <summary>A hero or an illusion of one.</summary>
    public bool LooksLikeHero => Kind is EntityKind.Hero or EntityKind.Illusion;

    /// <summary>Has a hero's figure: also the statue that one leaves behind.</summary>
    internal bool HasHeroFigure => LooksLikeHero || Def is HeroDef;

    /// <summary>A hero, or what must pass for one: an enemy's illusion. Those of the own side are known, and would only distract.</summary>
    public bool MarkedAsHero => IsHero || (LooksLikeHero && Team != ClientWorld.LocalTeam);

    public bool IsUnit => Kind is not (EntityKind.Rune or EntityKind.Item or EntityKind.MapObject);

    public bool Visible => !Dormant && View is not null;

    public bool Unselectable => Has(EntityFlags.Unselectable);
    public bool Lifted => Has(EntityFlags.Lifted);

    internal bool IsOwn => Id == ClientWorld.LocalHero;

    /// <summary>The view follows the prediction, not the snapshots.</summary>
    private bool IsPredicted => GameClient.OwnMove is { Active: true } && IsOwn && Alive;

    public float HullRadius => Def is not null && MapBuilding is { } building
        ? KelvoRules.BuildingHull(Def, building.ModelHalfX)
        : Def?.HullRadius ?? DefaultHullRadius;

    internal float TurnRate => Def is { TurnRate: > 0 } ? Def.TurnRate : DefaultTurnRate;

    public bool Has(EntityFlags flags) => (Flags & flags) != 0;

    /// <summary>Fills a blank record from the first row of its entity. A record never serves a second one.</summary>
    internal void Begin(in EntityState first, float time)
    {
        state = first;
        JumpToLatest(time);
        playedGestureSeq = first.GestureSeq;
        if (IsUnit && Npc is not null)
            Def = LooksLikeHero || Npc.StartsWith(HeroDef.NamePrefix, StringComparison.Ordinal) ? GameData.Hero(Npc) : GameData.Unit(Npc);
    }

    /// <summary>Takes over the entity's row of a snapshot taken at match time <paramref name="time"/>.</summary>
    internal void Update(in EntityState next, float time)
    {
        bool wasAlive = Alive;
        bool wasDormant = Dormant;
        previousPosition = Position;
        previousYaw = Yaw;
        previousTime = latestTime;
        latestTime = time;
        state = next;
        if (wasDormant || Vector3.DistanceSquared(previousPosition, Position) > TeleportDistance * TeleportDistance)
            JumpToLatest(time);

        if (wasDormant)
            Wake();
        if (wasAlive && !Alive)
            Die(animate: true);
        else if (!wasAlive && Alive)
            Revive();

        ShowState(animate: true);
        PlayNewGesture(play: !wasDormant);
    }

    internal void Sleep()
    {
        Dormant = true;
        orbs?.Clear(immediate: true);
        if (!belongsToMap)
            View?.SetActive(false);
    }

    private void Wake()
    {
        Dormant = false;
        if (!belongsToMap)
            View?.SetActive(true);
        Anim?.ResetPlayback();
        if (Anim != BodyAnim)
            BodyAnim?.ResetPlayback();
        ForgetPlayback();
        SettleLift();
    }

    private void ShowState(bool animate)
    {
        if (!ActivityIsShown)
            PlayActivity();
        mapObjectView?.Apply(State, Level, Team, Progress);
        if (Kind == EntityKind.Building && Alive && State != shownDamage)
            ShowDamage(animate);
    }
}
