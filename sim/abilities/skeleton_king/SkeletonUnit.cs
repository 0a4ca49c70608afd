namespace Kelvo.Sim;

/// <summary>A skeleton warrior. It stands up again once, and hunts its focus whatever else it is told.</summary>
public sealed class SkeletonUnit(AbilitySlot? boneGuard) : Minion(boneGuard), ISquadUnit
{
    private const string Npc = "npc_kelvo_wraith_king_skeleton_warrior";
    private const string ReviveFx = "particles/units/heroes/hero_skeletonking/skeleton_king_reincarnate.qpcf";
    private const string SpawnFx = "particles/neutral_fx/skeleton_spawn.qpcf";
    private const float SpawnRadius = 300;

    private Unit? focus;
    private bool hasDied;
    private float? reviveAt;
    private int reviveFx;
    private Pulse decision = new(Squad.DecisionInterval);

    public HeroUnit SquadOwner => Owner;
    public override bool BlocksCreepSpawn => false;
    public override float BountyGoldMin => V("gold_bounty");
    public override float BountyGoldMax => V("gold_bounty");
    public override float BountyXp => V("xp_bounty");
    public override float BaseDamageMin => base.BaseDamageMin + V("talent_skeleton_damage");
    public override float BaseDamageMax => base.BaseDamageMax + V("talent_skeleton_damage");

    /// <summary>Raises a skeleton at a random place around a point. Without the slot its values are those of the first level.</summary>
    public static SkeletonUnit? Spawn(HeroUnit owner, AbilitySlot? boneGuard, Vector3 around, Unit? focus)
    {
        var point = around + Kit.Bearing(SimRandom.Range(0f, 360f)) * KelvoUnits.U(MathF.Sqrt(SimRandom.Value) * SpawnRadius);
        var skeleton = new SkeletonUnit(boneGuard) { focus = focus };
        if (!skeleton.Enter(Npc, owner, point, skeleton.V("skeleton_duration")))
            return null;
        skeleton.AddModifier(new SkeletonDamageMod(), skeleton, null, -1);
        skeleton.Fx.Witnessed.At(SpawnFx, skeleton.Position);
        return skeleton;
    }

    /// <summary>Sends the hero's skeletons near him at one target.</summary>
    public static void FocusAll(HeroUnit owner, Unit target, float radius)
    {
        using var allies = Area.Allies(owner, owner.Position, radius);
        foreach (var ally in allies)
        {
            if (ally is not SkeletonUnit skeleton || skeleton.Owner != owner)
                continue;
            skeleton.focus = target;
            skeleton.Orders.Attack(target);
        }
    }

    public override float V(string key) =>
        Source is null ? GameData.Ability(WraithKingBoneGuard.Name)?.Value(key, 1) ?? 0 : base.V(key);

    public override void SimTick()
    {
        base.SimTick();
        if (reviveAt is null || SimTime.Now < reviveAt)
            return;
        reviveAt = null;
        Revive();
        Orders.OnRespawn();
        Fx.Release(ref reviveFx);
    }

    protected override void Live()
    {
        if (!decision.IsDue())
            return;
        if (focus is { IsAlive: true } && KelvoVision.Visible(focus, Team))
            Orders.Attack(focus);
        else if (!SquadManual && !Squad.JoinAttack(this, Owner))
            Squad.Escort(this, Owner);
    }

    protected override void OnDeath(DamageInfo killingBlow)
    {
        if (hasDied || IsSpent)
        {
            base.OnDeath(killingBlow);
            return;
        }
        hasDied = true;
        reviveAt = SimTime.Now + V("reincarnate_time");
        reviveFx = Fx.At(ReviveFx, Position).Value(1, V("reincarnate_time"));
    }

    protected override void ReleaseEffects() => Fx.Release(ref reviveFx);
}

/// <summary>A skeleton hits heroes harder and buildings less.</summary>
public sealed class SkeletonDamageMod : KitPassive
{
    public override float AttackDamagePct(Unit target) => (Parent, target) switch
    {
        (SkeletonUnit skeleton, BuildingUnit) => -skeleton.V("skeleton_building_damage_reduction"),
        (SkeletonUnit skeleton, { IsHero: true }) => skeleton.V("skeleton_bonus_hero_damage"),
        _ => 0,
    };
}
