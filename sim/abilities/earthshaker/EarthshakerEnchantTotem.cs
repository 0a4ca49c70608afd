namespace Kelvo.Sim;

/// <summary>Empowers the hero's next blow. With the scepter it cleaves, and an aimed cast is a leap.</summary>
[Ability("earthshaker_enchant_totem")]
public sealed class EarthshakerEnchantTotem : KitAbility
{
    private const string CastFx = "particles/units/heroes/hero_earthshaker/earthshaker_totem_cast.qpcf";

    /// <summary>The current cast is a leap. Without gravity there is none, since it would never land.</summary>
    public bool PointCast => Owner.HasScepter && (AimWorld.HasValue || AimShape.IsAimed(AimVector)) && V("scepter_acceleration_z") > 0;

    public override AimShape Aim => Owner.HasScepter ? new AimShape(AimKind.Point, LeapRange, Aftershock?.Range ?? 0) : default;
    public override bool CastFiltered => PointCast && Owner.IsRooted;

    private float LeapRange => V("distance_scepter");
    private EarthshakerAftershock? Aftershock => Owner.Logic<EarthshakerAftershock>();

    public override float CastRangeAt(Vector3 point, float standard) => Owner.HasScepter ? LeapRange : standard;

    public override float CastPointOnCast(float standard) => PointCast ? V("castpoint_scepter") : standard;

    public override void OnSpellStart()
    {
        if (PointCast)
        {
            Owner.Orders.StopToJump();
            Apply(Owner, new EarthshakerTotemLeap(AimPoint(LeapRange)), -1);
            return;
        }
        Fx.From(CastFx, Owner, null).Bind(1, Owner, Attachments.HitLocation);
        Enchant();
    }

    public void Enchant()
    {
        Apply<EarthshakerTotemBuff>(Owner, V("AbilityDuration"));
        if (Owner.HasScepter)
            Aftershock?.AftershockAround();
    }
}

/// <summary>The charge in the totem, which the first melee hit on an enemy spends.</summary>
public sealed class EarthshakerTotemBuff : KitModifier
{
    private const string ImpactFx = "particles/units/heroes/hero_earthshaker/earthshaker_totem_blur_impact.qpcf";
    private const string CleaveFx = "particles/items_fx/battlefury_cleave.qpcf";

    public override string EffectName => "particles/units/heroes/hero_earthshaker/earthshaker_totem_hero_effect.qpcf";
    public override float AttackRangeBonus => V("bonus_attack_range");
    public override float BaseDamagePct => Parent.IsMeleeNow ? V("totem_damage_percentage") : 0;

    public override string? AttackSound(Unit target) => Parent.IsEnemy(target) ? "Hero_EarthShaker.Totem.Attack" : null;

    public override void OnCreated() => OnRefresh();

    public override void OnRefresh()
    {
        Parent.PlaySound("Hero_EarthShaker.Totem");
        Apply<EarthshakerTotemAnim>(Parent, Duration);
    }

    public override void OnPreAttack(AttackRecord r) => Parent.Find<EarthshakerSluggerIntrinsic>()?.MarkTotem(r);

    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        var target = r.Target;
        if (!Parent.IsEnemy(target) || !Parent.IsMeleeNow)
            return;
        if (Parent is HeroUnit { HasScepter: true })
        {
            Cleave.Do(Parent, target, r.Damage, V("scepter_cleave_pct"), V("scepter_cleave_starting_width"),
                V("scepter_cleave_ending_width"), V("scepter_cleave_distance"), Ability);
            Fx.On(CleaveFx, Parent, rotation: Maths.LookRotation(Kit.Direction(target.Position - Parent.Position, Parent.Object.Forward)));
            target.PlaySound("KELVO_Item.BattleFury");
        }
        Fx.On(ImpactFx, target, Attachments.HitLocation).Bind(1, target);
        Destroy();
    }
}

/// <summary>Chooses the two-handed swing for one attack.</summary>
public sealed class EarthshakerTotemAnim : KitFixture
{
    public override string ActivityModifier => "enchant_totem";

    public override void OnAttackRecordDestroy(AttackRecord r) => Destroy();
}

/// <summary>Carries the hero along an arc. Only a leap that lands enchants the totem.</summary>
public sealed class EarthshakerTotemLeap(Vector3 to) : KitFixture
{
    private const string BlurFx = "particles/units/heroes/hero_earthshaker/earthshaker_totem_leap_blur.qpcf";
    private const float NearHeroes = 500;

    private BallisticArc arc;
    private string? style;

    /// <summary>Along the ground, in metres a second.</summary>
    private Vector3 velocity;

    public override float ThinkInterval => SimTime.Dt;
    public override bool MotionControlled => true;
    public override bool Stunned => true;
    public override bool KeepsActivity => true;
    public override string? ActivityModifier => style;

    private float Ground => KelvoHeight.Sample(Parent.Position, to.Y);

    public override void OnCreated()
    {
        float time = V("scepter_leap_duration");
        arc = new BallisticArc(
            Parent.Position, to, V("scepter_height") * time * time, V("scepter_height_arcbuffer"), V("scepter_acceleration_z"));
        style = (EnemyHeroNear(Parent.Position), EnemyHeroNear(to)) switch
        {
            (false, true) => "leaping_in",
            (true, false) => "leaping_out",
            _ => null,
        };
        Effect = Fx.On(BlurFx, Parent, Attachments.HitLocation).Bind(1, Parent, Attachments.Attack1);
        Parent.PlayGesture("ACT_KELVO_OVERRIDE_ABILITY_2", style is null ? null : Activities.Intern([style]));
        Kit.TurnAtOnce(Parent, to - Parent.Position);
    }

    public override void OnThink()
    {
        float elapsed = SimTime.Now - StartTime;
        var onArc = arc.At(elapsed);
        var change = (onArc - Parent.Position).Flat() / SimTime.Dt - velocity;
        velocity += change.Normalized() * MathF.Min(change.Length(), KelvoUnits.U(V("scepter_acceleration_horizontal")) * SimTime.Dt);
        Parent.Position += velocity * SimTime.Dt;
        // Over a ridge higher than the arc he follows its back, so that he never comes down on the wrong side.
        Parent.Position = Parent.Position with { Y = MathF.Max(onArc.Y, Ground) };
        if (elapsed >= arc.Time)
        {
            Logic<EarthshakerEnchantTotem>().Enchant();
            Destroy();
        }
    }

    public override void OnDestroy()
    {
        Parent.Position = Parent.Position with { Y = Ground };
        if (Parent.IsAlive)
            Parent.FindClearSpace();
    }

    private bool EnemyHeroNear(Vector3 point) => Unit.All.Exists(
        unit => unit is { IsHero: true, IsAlive: true } && Parent.IsEnemy(unit) && KelvoUnits.Flat(unit.Position, point) <= NearHeroes);
}
