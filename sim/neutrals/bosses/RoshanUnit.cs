namespace Kelvo.Sim;

/// <summary>The main boss: it grows by the minute, guards one of two pits and leaves the aegis when it falls.</summary>
public sealed partial class RoshanUnit : BossUnit
{
    public const string UnitName = "npc_kelvo_roshan";
    public const float GrowHp = 130;
    public const float GrowDamage = 7;
    public const float GrowArmor = 0.4f;
    public const float GrowXp = 20;

    /// <summary>For so many seconds the body lies on the loot and hides it.</summary>
    public const float CorpseTime = 4;

    private const float SpawnYaw = 180;

    /// <summary>What the first, second and third death add to the loot, and how many metres to the side it falls.</summary>
    private static readonly (string Item, float Aside)[] Loot =
        [(ItemNames.Aegis, 0), ("item_cheese", 1.2f), ("item_refresher_shard", -1.2f)];

    private readonly AbilityDef? slam = GameData.Ability("roshan_slam");
    private readonly AbilityDef? bash = GameData.Ability("roshan_bash");
    private readonly AbilityDef? buffs = GameData.Ability("roshan_inherent_buffs");
    private readonly AbilityDef? roar = GameData.Ability("roshan_revengeroar");
    private float grownAt = Minutes;

    /// <summary>The killing team, and how often the boss has fallen.</summary>
    public static event Action<Team, int>? Killed;

    /// <summary>The team that provoked the roar.</summary>
    public static event Action<Team>? Roared;

    /// <summary>The boss, or for a moment its corpse.</summary>
    public static RoshanUnit? Instance { get; private set; }

    public static int Kills { get; private set; }

    /// <summary>The side that killed it last; only that side provokes a roar.</summary>
    public static Team LastKiller { get; private set; }

    public static float Minutes => MathF.Floor(MatchMinutes);
    public static float MinutesCeil => MathF.Ceiling(MatchMinutes);

    public override float BaseMaxHealth => base.BaseMaxHealth + GrowHp * Minutes;
    public override float BountyXp => base.BountyXp + GrowXp * Minutes;
    public override float BaseArmor => base.BaseArmor + GrowArmor * MinutesCeil;
    public override float BaseDamageMin => base.BaseDamageMin + GrowDamage * Minutes;
    public override float BaseDamageMax => base.BaseDamageMax + GrowDamage * Minutes;
    public override float BaseMoveSpeed => base.BaseMoveSpeed + relocateBonus;

    public static RoshanUnit Spawn()
    {
        var boss = new RoshanUnit();
        boss.Enter(UnitName, PitNow, SpawnYaw);
        boss.pit = boss.Position;
        if (GameData.Ability("roshan_spell_block") is { } block)
            boss.AddModifier(new RoshanSpellBlock(Value(block, "status_resistance"), block.Cooldown(1)), boss, null, -1);
        if (GameData.Ability("roshan_devotion") is { } devotion)
            boss.AddModifier(new RoshanDevotion(Value(devotion, "slow_resistance")), boss, null, -1);
        return boss;
    }

    [ClearAtWorldStart]
    public static void ResetMatch()
    {
        Kills = 0;
        LastKiller = Team.None;
        TopPit = BottomPit = MidPoint = default;
    }

    public override void SimTick()
    {
        Grow();
        base.SimTick();
        if (IsAlive && SimTime.Now >= roarAt)
            Roar();
        if (IsAlive && thinking.IsDue())
            Think();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Instance = this;
        AnyDamaged += OnAnyDamaged;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (Instance == this)
            Instance = null;
        AnyDamaged -= OnAnyDamaged;
    }

    protected override void OnDeath(DamageInfo killingBlow)
    {
        Kills++;
        SimFx.Sound("Roshan.Death", Position);
        foreach (var (name, aside) in Loot.Take(Kills))
        {
            if (ItemDef.Get(name) is { } item)
                GroundItem.Drop(item, Position + Vector3.UnitX * aside);
        }

        var killers = SideOf(killingBlow);
        if (killers is Team.Radiant or Team.Dire)
            LastKiller = killers;
        Killed?.Invoke(killers, Kills);
        RoshanSpawner.Instance?.Died();
        GameWorld.Despawn(Object, CorpseTime);
    }

    private void Grow()
    {
        float minutesGained = Minutes - grownAt;
        if (minutesGained == 0)
            return;

        grownAt = Minutes;
        KeepFractions(MaxHealth - GrowHp * minutesGained, MaxMana);
    }
}
