namespace Kelvo.Sim;

/// <summary>Whoever dies of the hero's spells or of his enchanted blow is flung at those behind.</summary>
[Ability("earthshaker_slugger")]
public sealed class EarthshakerSlugger : KitAbility
{
    public void Fling(Unit body, bool byTotem)
    {
        if (V("projectile_body_on_kill") == 0)
            return;
        var course = new Course(body.Position, Kit.Direction(body.Position - Owner.Position, Facing));
        Leave(new EarthshakerSluggerBody(this, body, course, byTotem), course.Origin);
    }

    protected override void KeepPassives() => Keep<EarthshakerSluggerIntrinsic>();
}

/// <summary>Watches the hero's kills.</summary>
public sealed class EarthshakerSluggerIntrinsic : KitPassive
{
    private readonly RecordSet totemRecords = new();

    public override bool PermanentAttribute => true;

    public void MarkTotem(AttackRecord record) => totemRecords.Add(record.Id);

    public override void OnAttackRecordDestroy(AttackRecord r) => totemRecords.Take(r.Id);

    public override void OnUnitDied(Unit victim, DamageInfo killingBlow)
    {
        if (killingBlow.Attacker != Parent || !Parent.IsEnemy(victim) || !Kit.IsCreature(victim) || victim is IllusionUnit)
            return;
        bool byTotem = killingBlow is { IsAttack: true, Ability: null } && totemRecords.Has(killingBlow.Record);
        if (byTotem || (killingBlow.Ability is { IsItem: false } spell && spell.Owner == Parent))
            Logic<EarthshakerSlugger>().Fling(victim, byTotem);
    }
}

/// <summary>A body in flight.</summary>
public sealed class EarthshakerSluggerBody(EarthshakerSlugger slugger, Unit body, Course course, bool byTotem)
    : Wave(course, slugger.V("projectile_body_distance"), slugger.V("projectile_body_speed"), [])
{
    private readonly float damage = (body.IsHero ? slugger.V("projectile_body_damage_hero") : slugger.V("projectile_body_damage_creep"))
        + body.MaxHealth * slugger.V("projectile_body_damage_additional_percent_health") / 100;

    /// <summary>Who is going to stand up again does so where he fell, and lies there until then.</summary>
    private readonly bool flies = body is not HeroUnit { WouldReincarnate: true };

    protected override string Particle => "particles/units/heroes/hero_earthshaker/earthshaker_slugger.qpcf";

    protected override float MaxHalfWidth { get; } =
        body.IsHero ? slugger.V("projectile_body_width_hero") : slugger.V("projectile_body_width_creep");

    private bool CarriesBody => flies && Exists(body) && !body.IsAlive;

    public override void OnCreated()
    {
        base.OnCreated();
        Sight = new WaveSight(V("projectile_body_vision"), 0.2f);
        if (byTotem && V("projectile_body_initial_impact_radius") is > 0 and var radius)
        {
            using var foes = Foes(Position, radius);
            foreach (var foe in foes)
                Strike(foe);
        }
        if (CarriesBody)
        {
            Kit.TurnAtOnce(body, -Course.Direction);
            body.PlayActivity(Activities.Flail);
        }
    }

    public override void OnDestroy()
    {
        if (CarriesBody)
            body.PlayActivity(Activities.Die);
    }

    protected override void OnAdvanced()
    {
        if (CarriesBody)
            body.Position = KelvoHeight.Snap(Sweep.Head);
    }

    protected override bool Affects(Unit unit) => Kit.Findable(unit, slugger.Owner);

    protected override void Hit(Unit unit) => Damage(unit, damage, DamageType.Magical);
}
