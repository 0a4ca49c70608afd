namespace Kelvo.Sim;

/// <summary>A lane creep, a neutral creep, or something that a creep has summoned.</summary>
public class CreepUnit : Unit
{
    public const float CorpseTime = 4;

    private const float ChaseInterval = 0.2f;

    public readonly List<NeutralAbility> Abilities = [];

    /// <summary>The abilities that <see cref="NeutralAI"/> may cast.</summary>
    public readonly List<NeutralAbility> NeutralSpells = [];

    /// <summary>The camp that released it; null for lane creeps and summons.</summary>
    public NeutralCamps.Camp? Camp;

    /// <summary>It was drawn from the tier above its camp's.</summary>
    public bool UsingNextType;

    public float UpgradeGold;
    public float UpgradeXp;

    /// <summary>The hero that has taken the creep over.</summary>
    public HeroUnit? PlayerOwner;

    /// <summary>The ability whose cast point is running.</summary>
    public NeutralAbility? CastingAbility;

    private float? damageMin;
    private float? damageMax;
    private float? maxHealth;
    private float? moveSpeed;
    private (NeutralAbility Ability, Unit? Target, Vector3? Point)? pendingCast;
    private float nextChase;

    /// <summary>Extra levels of all its abilities.</summary>
    public int AbilityLevelUps
    {
        get;
        set
        {
            field = value;
            Abilities.ForEach(ability => ability.SyncLevel());
        }
    }

    /// <summary>It marches down a lane.</summary>
    public bool IsLaneCreep { get; internal set; }

    public bool CastPending => pendingCast is not null;
    public float StackGoldMult => Find<StackedNeutral>() is not null ? StackedNeutral.GoldMult : 1;
    public float RawBountyGoldMin => base.BountyGoldMin + UpgradeGold;
    public float RawBountyGoldMax => base.BountyGoldMax + UpgradeGold;
    public override float BountyGoldMin => RawBountyGoldMin * StackGoldMult;
    public override float BountyGoldMax => RawBountyGoldMax * StackGoldMult;
    public override float BountyXp => base.BountyXp + (Find<FlagbearerAura>()?.BonusXp ?? 0) + UpgradeXp;
    public override float BaseMaxHealth => maxHealth ?? base.BaseMaxHealth;
    public override float BaseDamageMin => damageMin ?? base.BaseDamageMin;
    public override float BaseDamageMax => damageMax ?? base.BaseDamageMax;
    public override float BaseMoveSpeed => moveSpeed ?? base.BaseMoveSpeed;

    /// <summary>Creates a creep that stands on the ground at a place.</summary>
    public static CreepUnit Spawn(string npcName, Team team, Vector3 position, float yaw = 0)
    {
        var creep = new SceneObject(npcName, position, Maths.YawRotation(yaw)).Add<CreepUnit>();
        creep.Init(npcName, team);
        creep.Position = creep.Orders.SnapToGround(position);
        return creep;
    }

    public void Init(string npcName, Team team)
    {
        InitUnit(GameData.Unit(npcName) ?? throw new GameDataException("[GameData] нет юнита " + npcName), team);
        CreepSiege.Apply(this);
        CreepPassives.Apply(this);
    }

    /// <summary>Replaces the definition's numbers; a negative argument leaves its number as it is.</summary>
    public void SetBaseStats(float damageMin, float damageMax, float maxHealth)
    {
        if (damageMin >= 0)
            this.damageMin = damageMin;
        if (damageMax >= 0)
            this.damageMax = damageMax;
        if (maxHealth >= 0)
            this.maxHealth = maxHealth;
        if (Health > MaxHealth)
            SetHealthNonLethal(MaxHealth);
    }

    public void SetBaseMoveSpeed(float speed) => moveSpeed = speed >= 0 ? speed : null;

    public NeutralAbility? Ability(string name) => Abilities.Find(ability => ability.Def.Name == name);

    /// <summary>Walks towards a target or point and casts the ability once in range.</summary>
    public void Approach(NeutralAbility ability, Unit? target, Vector3? point)
    {
        pendingCast = (ability, target, point);
        Chase(target?.Position ?? point ?? Position);
    }

    public void CancelPendingCast() => pendingCast = null;

    /// <summary>Kills the creep without a killer, so that nobody is paid.</summary>
    public void ForceKill() => Kill(new DamageInfo(null, null, 0, DamageType.Pure));

    public override void SimTick()
    {
        base.SimTick();
        if (pendingCast is var (ability, target, point))
            ContinueApproach(ability, target, point);
    }

    protected override void OnDeath(DamageInfo killingBlow) => GameWorld.Despawn(Object, CorpseTime);

    private void ContinueApproach(NeutralAbility ability, Unit? target, Vector3? point)
    {
        bool targetLost = target is not null && (!target.IsAlive || (IsEnemy(target) && !KelvoVision.Visible(target, Team)));
        if (targetLost || (target?.Position ?? point) is not { } aim || Orders.Current != UnitOrders.Order.Move || !ability.CanStart)
        {
            CancelPendingCast();
        }
        else if (KelvoUnits.Flat(Position, aim) <= ability.CastRange + (target?.HullRadius ?? 0))
        {
            CancelPendingCast();
            Orders.Stop();
            ability.StartPhase(target, point, alongside: false);
        }
        else if (SimTime.Now >= nextChase)
        {
            Chase(aim);
        }
    }

    private void Chase(Vector3 aim)
    {
        nextChase = SimTime.Now + ChaseInterval;
        Orders.MoveTo(aim);
    }
}
