namespace Kelvo.Sim;

/// <summary>
/// An ability of a creep. It shares level and cooldown with the heroes' slots but casts by itself, on the creep's orders.
/// </summary>
public abstract partial class NeutralAbility : AbilitySlot
{
    public const int MaxValueLevel = 4;

    /// <summary>How much less far the aura of a wild creep reaches.</summary>
    public const float WildAuraPenalty = 400;

    public readonly CreepUnit Npc;

    public bool AutoCastOn;

    private int brokenTick = -1;
    private bool brokenNow;

    protected NeutralAbility(CreepUnit npc, AbilityDef def)
        : base(null, def, static _ => null)
    {
        Npc = npc;
        SyncLevel();
    }

    /// <summary>The permanent modifier that the ability has put on its creep.</summary>
    public Modifier? Intrinsic { get; private set; }

    public override bool Passive => Def.Passive;
    public override float ManaCost => base.ManaCost * Npc.ManaCostMult;
    public override float CooldownTotal => base.CooldownTotal * Npc.CooldownMult;
    public override bool IsReady => Level > 0 && !Passive && CooldownReady && Npc.Mana >= ManaCost;
    public bool CooldownReady => CooldownLeft <= 0;
    public bool Broken => Npc.PassivesDisabled;

    /// <summary><see cref="Broken"/>, worked out once a step.</summary>
    public bool BrokenNow
    {
        get
        {
            if (brokenTick != SimTime.Tick)
            {
                brokenTick = SimTime.Tick;
                brokenNow = Broken;
            }

            return brokenNow;
        }
    }

    public DamageType KvDamageType => Def.DamageType switch
    {
        "DAMAGE_TYPE_PHYSICAL" => DamageType.Physical,
        "DAMAGE_TYPE_PURE" => DamageType.Pure,
        _ => DamageType.Magical,
    };

    /// <summary>Health in whole percent, from whole numbers.</summary>
    public static int HpPct(Unit unit) => (int)unit.Health * 100 / Math.Max(1, (int)unit.MaxHealth);

    public static bool PlayerControlled(Unit? unit) =>
        unit is HeroUnit or IllusionUnit or ISummonedUnit or CreepUnit { PlayerOwner: not null };

    public static Unit? AttackTargetOf(Unit unit) =>
        unit.Orders.Current is UnitOrders.Order.Attack or UnitOrders.Order.AttackMove ? unit.Orders.Target : null;

    public static bool Excluded(Unit? unit) => unit?.Untargetable ?? true;

    public static bool MagicImmune(Unit? unit) => unit?.IsMagicImmune ?? false;

    /// <summary>Whether a spell that reaches the unit affects it.</summary>
    public static bool TakesHold(Unit unit) => unit is { IsAlive: true, Untargetable: false, Invulnerable: false, IsMagicImmune: false };

    /// <summary>The enemies around a point, in a list of the caller's own.</summary>
    public RentedList<Unit> Enemies(Vector3 center, float radius, TargetType type, TargetFlags flags = 0) =>
        Search(center, radius, TargetTeam.Enemy, type, flags);

    /// <summary>The creep's own side around a point, itself included, in a list of the caller's own.</summary>
    public RentedList<Unit> Friends(Vector3 center, float radius, TargetType type, TargetFlags flags = 0) =>
        Search(center, radius, TargetTeam.Friendly, type, flags);

    public float AuraRadius(string key) => V(key) - (Npc.PlayerOwner is null ? WildAuraPenalty : 0);

    public void StartCooldownKV() => StartCooldown(CooldownTotal);

    internal void SyncLevel() => SetLevelUnclamped(Math.Clamp(Npc.AbilityLevelUps + 1, 1, MaxValueLevel));

    internal void Attach()
    {
        if (CreateIntrinsic() is { } intrinsic)
            Intrinsic = Apply(Npc, intrinsic, -1);
    }

    protected virtual Modifier? CreateIntrinsic() => null;

    // A creep's spell is a slot and not a Behaviour, but it speaks the same words.
    protected Fx Fx => Npc.Fx;

    protected float V(string key) => Value(key);

    protected int Whole(string key) => Maths.RoundEven(V(key));

    protected float Floored(string key) => MathF.Floor(V(key));

    protected void Stun(Unit target, float duration) => NeutralStun.Apply(target, this, duration);

    protected T Leave<T>(T logic, Vector3 position, float duration = -1) where T : ThinkerLogic
    {
        ModifierThinker.Create(position, Npc, this, logic, duration);
        return logic;
    }

    protected T? Apply<T>(Unit target, float duration) where T : Modifier, new() => target.AddOrRefresh<T>(Npc, this, duration);

    protected float Damage(Unit target, float amount, DamageType type) => target.TakeDamage(new DamageInfo(Npc, this, amount, type));

    /// <summary>True when an enemy blocks or reflects the spell, which then does nothing more.</summary>
    protected bool Absorbed(Unit? target) => Npc.IsEnemy(target) && target.TriggerSpellAbsorb(Npc, this);

    protected T? Apply<T>(Unit target, T modifier, float duration)
        where T : Modifier => target.AddModifier(modifier, Npc, this, duration);

    protected void HealAndShow(Unit target, float amount)
    {
        float before = target.Health;
        target.Heal(amount, Npc, this);
        if (target.IsAlive)
            SimFx.Alert(OverheadAlertType.Heal, target, Maths.RoundEven(target.Health - before));
    }

    /// <summary>Creates a creep that belongs to whoever this one belongs to.</summary>
    protected CreepUnit CallUp(string unitName, Vector3 position)
    {
        var creep = CreepUnit.Spawn(unitName, Npc.Team, position, Npc.Object.Yaw);
        creep.PlayerOwner = Npc.PlayerOwner;
        return creep;
    }

    /// <summary>Exact for the effect of a cast; for a look around, from the grid that all creeps share.</summary>
    internal RentedList<Unit> Search(Vector3 center, float radius, TargetTeam teamFilter, TargetType type, TargetFlags flags)
    {
        var found = RentedList<Unit>.Rent();
        if (lookingAround)
            NeutralFind.InRadiusCached(Npc.Team, center, radius, teamFilter, type, flags, found);
        else
            NeutralFind.InRadius(Npc.Team, center, radius, teamFilter, type, flags, found);

        return found;
    }
}
