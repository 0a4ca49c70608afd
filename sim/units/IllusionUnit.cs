namespace Kelvo.Sim;

/// <summary>A short-lived copy of a hero. Its statistics follow the source's; left alone, it fights beside its owner.</summary>
public sealed class IllusionUnit : Unit
{
    private const string CreatedFx = "particles/generic_gameplay/illusion_created.qpcf";
    private const string KilledFx = "particles/generic_gameplay/illusion_killed.qpcf";
    private const float SpawnProtection = 0.1f;
    private const float CorpseTime = 0.1f;
    private const float RingRadius = 108;

    /// <summary>Other logic drives it: it neither follows nor takes squad commands.</summary>
    public bool OwnBrain;

    private float outgoing = 1;
    private float incoming = 1;
    private float dieAt;
    private float nextThink;

    /// <summary>The hero it fights for.</summary>
    public HeroUnit Owner { get; set; } = null!;

    /// <summary>The hero it copies.</summary>
    public HeroUnit Source { get; private set; } = null!;

    public override int OrbState => Source.OrbState;
    public override int Appearance => Source.Appearance;
    public override float BaseMaxHealth => Source.MaxHealth;
    public override float BaseMaxMana => Source.MaxMana;
    public override float BaseMagicResist => Source.MagicResist;
    public override float BaseHealthRegen => Source.BaseHealthRegen + CopiedSum(ModifierTrait.HealthRegen, static m => m.HealthRegen);
    public override float BaseArmor => Source.BaseArmor + CopiedSum(ModifierTrait.Armor, static m => m.Armor);
    public override float BaseAttackSpeed => Source.BaseAttackSpeed + CopiedSum(ModifierTrait.AttackSpeed, static m => m.AttackSpeed);
    public override float BaseDamageMin => (Source.BaseDamageMin + CopiedBonusDamage) * outgoing;
    public override float BaseDamageMax => (Source.BaseDamageMax + CopiedBonusDamage) * outgoing;

    public override float BaseMoveSpeed
    {
        get
        {
            if (Source.Any(ModifierTrait.MaxMoveSpeed, static m => m.MaxMoveSpeed && Copied(m)))
                return KelvoRules.MaxMoveSpeed;
            float speed = Source.BaseMoveSpeed + CopiedSum(ModifierTrait.MoveSpeedFlat, static m => m.MoveSpeedFlat);
            speed *= 1 + CopiedSum(ModifierTrait.MoveSpeedPct, static m => m.MoveSpeedPct) / 100;
            return Math.Clamp(speed, KelvoRules.MinMoveSpeed, KelvoRules.MaxMoveSpeed);
        }
    }

    protected override float AttackRangeBonus =>
        base.AttackRangeBonus + CopiedSum(ModifierTrait.AttackRangeBonus, static m => m.AttackRangeBonus);

    private float CopiedBonusDamage => CopiedSum(ModifierTrait.BonusDamage, static m => m.BonusDamage);

    public static float Vision(bool day) => day ? 800 : 400;

    /// <summary>Whether a modifier of the source counts towards the copy's statistics.</summary>
    public static bool Copied(Modifier m) => m.IsPermanent && m is not RuneModifier && !m.IsDebuff;

    /// <summary>The percentages are of the source's damage dealt and taken: 100 is the same.</summary>
    public static IllusionUnit Spawn(HeroUnit owner, Vector3 position, Quaternion rotation, float duration, float outgoingPct,
        float incomingPct) => SpawnOf(owner, owner, position, rotation, duration, outgoingPct, incomingPct);

    public static IllusionUnit SpawnOf(HeroUnit source, HeroUnit owner, Vector3 position, Quaternion rotation, float duration,
        float outgoingPct, float incomingPct)
    {
        position = KelvoHeight.Snap(KelvoNav.NearestWalkable(position));
        var illusion = new SceneObject(source.Object.Name + "_illusion", position, rotation).Add<IllusionUnit>();
        illusion.Owner = owner;
        illusion.Source = source;
        illusion.outgoing = outgoingPct / 100;
        illusion.incoming = incomingPct / 100;
        illusion.dieAt = SimTime.Now + duration;
        illusion.InitUnit(source.Def, owner.Team);
        illusion.Health = source.Health;
        illusion.Mana = source.Mana;
        illusion.CopyModifiers();
        illusion.AddModifier(new InvulnerableModifier(), illusion, null, SpawnProtection);
        BotIllusions.OnIllusionsOf(source);
        illusion.Fx.At(CreatedFx, position);
        return illusion;
    }

    /// <summary>Spawns illusions in a ring and hides the real hero in a random one of the places.</summary>
    public static void Conjure(HeroUnit owner, int count, float duration, float outgoingPct, float incomingPct)
    {
        Span<Vector3> places = stackalloc Vector3[count + 1];
        places[0] = owner.Position;
        for (int i = 1; i <= count; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i - 1) / count + SimRandom.Value);
            places[i] = owner.Position + new Vector3(cos, 0, sin) * KelvoUnits.U(RingRadius);
        }
        int heroPlace = SimRandom.Range(0, count + 1);
        (places[0], places[heroPlace]) = (places[heroPlace], places[0]);
        foreach (var place in places[1..])
            Spawn(owner, place, owner.Object.Rotation, duration, outgoingPct, incomingPct);
        owner.Position = owner.Orders.SnapToGround(KelvoNav.NearestWalkable(places[0], owner.Team));
    }

    public void ForceKill() => Kill(default);

    public override void SimTick()
    {
        // With its hero its maximum changes too. A health bar that jumps would give it away.
        KeepFractionBase();
        base.SimTick();
        if (!IsAlive)
            return;
        if (!Exists(Owner) || !Exists(Source) || SimTime.Now >= dieAt)
        {
            ForceKill();
        }
        else if (!OwnBrain && !SquadManual && SimTime.Now >= nextThink)
        {
            nextThink = SimTime.Now + Squad.DecisionInterval;
            if (!Squad.JoinAttack(this, Owner))
                Squad.Escort(this, Owner);
        }
    }

    protected override float ModifyIncoming(DamageInfo d, float amount) => amount * incoming;

    protected override void OnDeath(DamageInfo killingBlow)
    {
        Fx.At(KilledFx, Position);
        GameWorld.Despawn(Object, CorpseTime);
    }

    private float CopiedSum(ModifierTrait trait, Func<Modifier, float> read) =>
        Source.Sum(trait, read, static (m, read) => Copied(m) ? read(m) : 0);

    private void CopyModifiers()
    {
        foreach (var m in Source.WalkModifiers(oldestFirst: true))
        {
            if (m.DuplicateForIllusion is { } copy)
                AddModifier(copy, m.Caster == Source ? this : m.Caster, m.Ability, m.IsPermanent ? -1 : m.Remaining);
        }
    }
}
