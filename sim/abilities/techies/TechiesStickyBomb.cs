namespace Kelvo.Sim;

/// <summary>Lobs a bomb that runs after the nearest enemy hero, clings to it and goes off.</summary>
[Ability("techies_sticky_bomb")]
public sealed class TechiesStickyBomb : KitAbility
{
    public override AimShape Aim => new(AimKind.Point, CastRange, V("radius"));

    public override void OnSpellStart() => new TechiesBombUnit(this).Throw(AimPoint(CastRange));
}

/// <summary>The bomb. One that catches nobody counts down where it is.</summary>
public sealed class TechiesBombUnit(TechiesStickyBomb ability) : TechiesTrapUnit(ability)
{
    private const string Npc = "npc_kelvo_techies_remote_mine";
    private const string ExplodeFx = "particles/units/heroes/hero_techies/techies_remote_cart_explode.qpcf";
    private const float RisePerSquareSecond = 400;
    private const float Clearance = 80;

    /// <summary>The slow of the clinging bomb must not end before the blast.</summary>
    private const float SlowMargin = 0.1f;

    private Stage stage;
    private float stageStart = SimTime.Now;
    private BallisticArc arc;
    private Unit? target;
    private float speed;

    private enum Stage
    {
        Flying,
        Chasing,
        Counting,
    }

    public override float BlastRadius => V("explosion_radius");

    private float StageTime => SimTime.Now - stageStart;

    public void Throw(Vector3 to)
    {
        if (!Make(Npc, Ability.Owner.Position, mine: false))
            return;
        arc = new BallisticArc(Position, to, RisePerSquareSecond * V("duration") * V("duration"), Clearance, Gravity);
        Owner.PlaySound("Hero_Techies.StickyBomb.Cast");
    }

    protected override void Live()
    {
        switch (stage)
        {
            case Stage.Flying:
                Fly();
                break;
            case Stage.Chasing:
                Chase();
                break;
            default:
                Tick();
                break;
        }
    }

    private void Begin(Stage next, Unit? victim)
    {
        stage = next;
        stageStart = SimTime.Now;
        target = victim;
    }

    private void Fly()
    {
        Position = arc.At(MathF.Min(StageTime, arc.Time));
        if (StageTime < arc.Time)
            return;
        SimFx.Sound("Ability.TossImpact", Position);
        using var heroes = Kit.FindableFoes(Owner, Position, V("radius"));
        heroes.RemoveAll(static unit => unit is not HeroUnit);
        if (Area.Nearest(heroes, Position) is not { } nearest)
        {
            Begin(Stage.Counting, null);
            return;
        }
        Begin(Stage.Chasing, nearest);
        speed = V("speed");
        PlaySound("Hero_Techies.StickyBomb.Priming");
    }

    private void Chase()
    {
        if (target is not { IsAlive: true } || StageTime >= V("max_chase_time"))
        {
            Begin(Stage.Counting, null);
            return;
        }
        if (StageTime < V("pre_chase_time"))
            return;

        speed += V("acceleration") * SimTime.Dt;
        float distance = DistanceTo(target);
        if (distance > 2 * (HullRadius + target.HullRadius))
        {
            Position = KelvoHeight.Snap(Course.Between(Position, target.Position).At(MathF.Min(distance, speed * SimTime.Dt)));
            return;
        }
        Begin(Stage.Counting, target);
        Ability.Apply<TechiesStickySlow>(target, V("countdown") + SlowMargin);
        target.PlaySound("Hero_Techies.StickyBomb.Plant");
    }

    private void Tick()
    {
        if (target is { IsAlive: true })
            Position = target.Position;
        if (StageTime >= V("countdown"))
            Explode();
    }

    private void Explode()
    {
        target?.Find<TechiesStickySlow>(Owner)?.Destroy();
        float damage = V("damage") * MinefieldMult;
        using var foes = Kit.FindableFoes(Owner, Position, BlastRadius);
        foreach (var foe in foes)
        {
            Blast(foe, damage);
            Ability.Apply<TechiesStickySlowSecondary>(foe, V("secondary_slow_duration"));
        }
        Fx.Witnessed.Ring(ExplodeFx, Position, BlastRadius).Release();
        Fx.Witnessed.Sound("Hero_Techies.StickyBomb.Detonate", Position);
        Remove();
    }
}

/// <summary>How both slows of the bomb look.</summary>
public abstract class TechiesBombSlow : KitDebuff
{
    public override string EffectName => "particles/units/heroes/hero_brewmaster/brewmaster_thunder_clap_debuff.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_brewmaster_thunder_clap.qpcf";
}

/// <summary>The weight of the clinging bomb.</summary>
public sealed class TechiesStickySlow : TechiesBombSlow
{
    public override float MoveSpeedPct => -V("slow");
}

/// <summary>The daze after the blast.</summary>
public sealed class TechiesStickySlowSecondary : TechiesBombSlow
{
    public override float MoveSpeedPct => -V("secondary_slow");
}
