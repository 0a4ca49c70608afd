namespace Kelvo.Sim;

/// <summary>Wind-up robots march across an area on a wide front and burst on the first unit that they touch.</summary>
[Ability("tinker_march_of_the_machines")]
public sealed class TinkerMarch : KitAbility
{
    public override AimShape Aim => new(AimKind.Point, CastRange, V("radius"));

    public override void OnSpellStart()
    {
        var center = AimPoint(CastRange);
        Owner.PlaySound("Hero_Tinker.March_of_the_Machines.Cast");
        Fx.Witnessed.Sound("Hero_Tinker.March_of_the_Machines", center);
        Leave(new TinkerMarchThinker(this, new Course(center, Kit.Direction(center - Owner.Position, Facing))), center);
    }
}

/// <summary>One march. If its robots repair, allies stop them too, and allied heroes nearby are healed.</summary>
public sealed class TinkerMarchThinker(TinkerMarch march, Course course) : ThinkerLogic
{
    private const string MachineFx = "particles/units/heroes/hero_tinker/tinker_machine.qpcf";

    private readonly float endAt = SimTime.Now + march.V("duration");
    private readonly float interval = 1 / MathF.Max(1, march.V("machines_per_sec"));
    private readonly float speed = MathF.Max(1, march.V("speed"));
    private readonly float distance = march.V("distance");
    private readonly float collision = march.V("collision_radius");
    private readonly float splash = march.V("splash_radius");
    private readonly float damage = march.V("damage");
    private readonly float radius = march.V("radius");
    private readonly bool heals = march.V("heal_per_second") > 0;
    private StraightShots machines = null!;
    private float nextSpawn = SimTime.Now;

    public override float ThinkInterval => EveryStep;

    private HeroUnit Hero => march.Owner;

    public override void OnCreated() => machines = new StraightShots(Explode);

    public override void OnThink()
    {
        for (; SimTime.Now < endAt && nextSpawn <= SimTime.Now; nextSpawn += interval)
            WindUp();

        using var obstacles = Area.Find(Hero, Position, 2 * radius + distance, heals ? TargetTeam.Both : TargetTeam.Enemy);
        for (int i = obstacles.Count - 1; i >= 0; i--)
        {
            if (obstacles[i] == Hero || !Kit.Findable(obstacles[i], Hero))
                obstacles.RemoveAt(i);
        }
        machines.Advance(speed, distance, collision, obstacles);
        if (SimTime.Now >= endAt && machines.Count == 0)
            Destroy();
    }

    public override void OnDestroy() => machines.Clear();

    private void WindUp()
    {
        var start = KelvoHeight.Snap(course.At(-radius) + course.Left * KelvoUnits.U(SimRandom.Range(-radius, radius)));
        var effect = Fx.Flying(MachineFx, start, course.Rotation, course.Direction * KelvoUnits.U(speed))
            .Travelling(course.Direction, speed).Facing(3, course.Direction);
        machines.Add(course with { Origin = start }, effect);
    }

    private void Explode(Unit hit)
    {
        if (Hero.IsEnemy(hit))
        {
            using var foes = Kit.FindableFoes(Hero, hit.Position, splash);
            foreach (var foe in foes)
                Damage(foe, damage, DamageType.Magical);
            return;
        }
        using var allies = Allies(hit.Position, splash);
        foreach (var ally in allies)
        {
            if (ally.IsHero && ally.Find<TinkerRepairBots>() is null)
                Apply<TinkerRepairBots>(ally, V("heal_duration"));
        }
    }
}

/// <summary>Robots at work on an ally.</summary>
public sealed class TinkerRepairBots : Modifier
{
    public override float HealthRegen => V("heal_per_second");
}
