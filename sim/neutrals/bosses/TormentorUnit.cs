namespace Kelvo.Sim;

/// <summary>The second boss. It never attacks: it hides behind a barrier, burns those near it and sends their damage back.</summary>
public sealed class TormentorUnit : BossUnit
{
    public const string UnitName = "npc_kelvo_miniboss";
    public const float FirstSpawn = 1200;
    public const float RespawnTime = 600;
    public const int TeamGold = 250;

    /// <summary>Added to <see cref="TeamGold"/> when everybody has the shard already.</summary>
    public const int NoShardGold = 280;

    public const string ShieldFx = "particles/neutral_fx/miniboss_shield.qpcf";
    public const string PreviewFx = "particles/neutral_fx/miniboss_damage_reflect_preview.qpcf";
    public const string WaveFx = "particles/neutral_fx/miniboss_damage_reflect_wave.qpcf";
    public const string ImpactFx = "particles/neutral_fx/miniboss_damage_reflect_impact.qpcf";
    public const string DeathFx = "particles/neutral_fx/miniboss_death.qpcf";

    private const float SpawnYaw = 225;
    private const float CorpseTime = 2;
    private const float MinWaveInterval = 0.1f;
    private const float MinWaveDamage = 0.5f;
    private const float MinWaveSpeed = 100;
    private const float IllusionWaveFactor = 2;
    private const float MinBurnInterval = 0.05f;
    private const float StrayDistance = 600;
    private const float IdleTime = 5;
    private const int ShardCandidates = 2;

    private readonly AbilityDef? shield = GameData.Ability("miniboss_unyielding_shield");
    private readonly AbilityDef? reflect = GameData.Ability("miniboss_reflect");
    private readonly AbilityDef? shining = GameData.Ability("miniboss_radiance");
    private readonly AbilityDef? alleviation = GameData.Ability("miniboss_alleviation");
    private readonly List<(Unit Unit, float Amount, float At)> pendingHits = [];
    private float reflectPool;
    private float nextWave;
    private float nextShine;
    private float lastHitAt = float.NegativeInfinity;

    /// <summary>The killing team, and the hero who received the shard.</summary>
    public static event Action<Team, HeroUnit?>? Killed;

    /// <summary>The boss, or for a moment its corpse.</summary>
    public static TormentorUnit? Instance { get; private set; }

    public static int Kills { get; private set; }
    public static Vector3 RadiantSpot { get; set; }
    public static Vector3 DireSpot { get; set; }
    public static Vector3 SpotNow => SpotAt(KelvoVision.MatchTime);

    public float Barrier { get; private set; }
    public float MaxBarrier => Grown(shield, "damage_absorb", "absorb_bonus_per_interval");
    public float BarrierRegen => Grown(shield, "regen_per_second", "regen_bonus_per_interval");
    public float ReflectPct => Grown(reflect, "passive_reflection_pct", "passive_reflection_bonus_per_interval");
    public float ShiningDps => Grown(shining, "aura_damage", "aura_damage_per_upgrade");
    public bool Shining => SimTime.Now - lastHitAt < Value(shining, "attack_timer_duration");

    public override float BarrierAmount => Barrier;
    public override float BarrierMax => MaxBarrier;

    public static Vector3 SpotAt(float matchTime) => VisionMap.IsDay(matchTime) ? RadiantSpot : DireSpot;

    public static TormentorUnit Spawn(Vector3 spot)
    {
        var boss = new TormentorUnit();
        boss.Enter(UnitName, spot, SpawnYaw);
        boss.Barrier = boss.MaxBarrier;
        boss.AddModifier(new TormentorBarrier(boss), boss, null, -1);
        boss.PlaySound("Miniboss.Tormenter.Spawn");
        return boss;
    }

    [ClearAtWorldStart]
    public static void ResetMatch()
    {
        Kills = 0;
        RadiantSpot = DireSpot = default;
    }

    public override void SimTick()
    {
        base.SimTick();
        if (!IsAlive)
            return;

        Barrier = MathF.Min(MaxBarrier, Barrier + BarrierRegen * SimTime.Dt);
        if (SimTime.Now >= nextWave)
            Wave();
        LandWaveHits();
        if (Shining && SimTime.Now >= nextShine)
            Burn();
        if (SimTime.Now - lastHitAt > IdleTime && KelvoUnits.Flat(Position, SpotNow) > StrayDistance)
            ReturnToSpot();
    }

    /// <summary>Stores a share of the damage for the next wave and returns what the barrier lets through.</summary>
    public float OnIncoming(DamageInfo damage, float amount)
    {
        if (damage.Attacker is not null && damage.Attacker != this)
            lastHitAt = SimTime.Now;
        reflectPool += ReflectPct * amount / 100;
        float taken = MathF.Min(Barrier, amount);
        Barrier -= taken;
        return amount - taken;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Instance = this;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (Instance == this)
            Instance = null;
    }

    protected override void OnDeath(DamageInfo killingBlow)
    {
        Kills++;
        Fx.At(DeathFx, Position);
        SimFx.Sound("Miniboss.Tormenter.Death", Position);
        var killers = SideOf(killingBlow);
        var receiver = killers is Team.Radiant or Team.Dire ? Reward(killers) : null;
        if (alleviation is { } area)
            AlleviationArea.Create(Position, Value(area, "radius"), Value(area, "hp_restoration_pct"), Value(area, "aura_duration"));
        Killed?.Invoke(killers, receiver);
        TormentorSpawner.Instance?.Died();
        GameWorld.Despawn(Object, CorpseTime);
    }

    private static float Grown(AbilityDef? ability, string key, string perMinuteKey) =>
        Value(ability, key) + Value(ability, perMinuteKey) * MatchMinutes;

    private void Wave()
    {
        nextWave = SimTime.Now + MathF.Max(MinWaveInterval, Value(reflect, "wave_interval"));
        float stored = reflectPool;
        reflectPool = 0;
        if (stored <= MinWaveDamage)
            return;

        float radius = Value(reflect, "radius");
        using var targets = Area.Foes(this, Position, radius);
        targets.RemoveAll(static unit => !unit.LooksLikeHero || unit.IsMagicImmune);
        if (targets.Count == 0)
            return;

        float speed = MathF.Max(MinWaveSpeed, Value(reflect, "speed"));
        float preview = Value(reflect, "preview_duration");
        foreach (var target in targets)
        {
            float share = stored / targets.Count * (target is IllusionUnit ? IllusionWaveFactor : 1);
            pendingHits.Add((target, share, SimTime.Now + preview + DistanceTo(target) / speed));
        }

        Fx.At(PreviewFx, Position);
        Fx.At(WaveFx, Position);
        PlaySound("Miniboss.Tormenter.Reflect0");
    }

    private void LandWaveHits()
    {
        for (int i = pendingHits.Count - 1; i >= 0; i--)
        {
            var (unit, amount, at) = pendingHits[i];
            if (SimTime.Now < at)
                continue;

            pendingHits.RemoveAt(i);
            if (unit is { IsAlive: true, IsMagicImmune: false })
            {
                Damage(unit, amount, DamageType.Pure);
                Fx.On(ImpactFx, unit);
            }
        }
    }

    private void Burn()
    {
        float interval = MathF.Max(MinBurnInterval, Value(shining, "aura_interval"));
        nextShine = SimTime.Now + interval;
        using var targets = Area.Foes(this, Position, Value(shining, "aura_radius"));
        foreach (var target in targets)
            Damage(target, interval * ShiningDps / targets.Count);
    }

    private void ReturnToSpot()
    {
        SimFx.Sound("Miniboss.Tormenter.Base.Close", Position);
        Position = Kit.OpenGround(SpotNow);
        SimFx.Sound("Miniboss.Tormenter.Base.Open", Position);
    }

    /// <summary>Pays the side and gives the shard to one of its poorest heroes, whom it returns.</summary>
    private HeroUnit? Reward(Team side)
    {
        HeroUnit[] heroes = [.. All.OfType<HeroUnit>().Where(hero => hero.Team == side)];
        HeroUnit[] poorest = [.. heroes.Where(hero => !hero.HasShard).OrderBy(hero => hero.NetWorth).Take(ShardCandidates)];
        var receiver = poorest.Length > 0 ? poorest[SimRandom.Range(0, poorest.Length)] : null;
        receiver?.HasShard = true;

        int gold = receiver is null ? TeamGold + NoShardGold : TeamGold;
        foreach (var hero in heroes)
        {
            hero.AddGold(gold);
            Rewards.Notify(hero, gold, Position);
        }

        return receiver;
    }
}
