namespace Kelvo.Sim;

/// <summary>Slows the enemy heroes in an area and sets each one's own untouchable mirror image upon it.</summary>
[Ability("terrorblade_reflection")]
public sealed class TerrorbladeReflection : KitAbility
{
    public const string MirrorStatusFx = "particles/status_fx/status_effect_terrorblade_reflection.qpcf";

    private const string CastFx = "particles/units/heroes/hero_terrorblade/terrorblade_reflection_cast.qpcf";
    private const string ImageFx = "particles/units/heroes/hero_terrorblade/terrorblade_mirror_image.qpcf";
    private const float WholeMap = 1_000_000;

    private int castFx;

    public override AimShape Aim => Global ? default : new AimShape(AimKind.Point, CastRange, V("range"));

    private bool Global => V("is_global") > 0;

    public static bool IsReflection(Unit unit) => unit.Find<TerrorbladeReflectionInvulnerability>() is not null;

    public override void OnPhaseStart() =>
        castFx = Fx.From(CastFx, Owner, Attachments.Attack1).Bind(1, Owner, Attachments.Attack2).Bind(2, Owner);

    public override void OnPhaseInterrupted() => Fx.Release(ref castFx);

    public override void OnSpellStart()
    {
        Fx.Release(ref castFx);
        using var foes = Global ? Foes(Owner.Position, WholeMap) : Foes(AimPoint(CastRange), V("range"));
        foreach (var foe in foes)
        {
            bool found = KelvoVision.Visible(foe, Owner.Team) || (!foe.Invisible && V("requires_vision") <= 0);
            if (foe is HeroUnit { Untargetable: false, IsDebuffImmune: false } hero && found)
                Mirror(hero);
        }
    }

    private void Mirror(HeroUnit hero)
    {
        float duration = V("illusion_duration");
        var beside = new Course(hero.Position, Kit.Direction(hero.Position - Owner.Position, hero.Object.Forward)).At(-2 * hero.HullRadius);
        var image = IllusionUnit.SpawnOf(hero, Owner, beside, hero.Object.Rotation, duration, 100 + V("illusion_outgoing_damage"), 100);
        image.OwnBrain = true;
        image.Orders.Attack(hero);
        Apply(image, new TerrorbladeReflectionInvulnerability(hero), duration);
        Apply<TerrorbladeReflectionSlow>(hero, duration);
        Fx.On(ImageFx, image);
        hero.PlaySound("Hero_Terrorblade.Reflection");
    }
}

/// <summary>Makes an illusion a reflection: it hounds its original for as long as that is slowed.</summary>
public sealed class TerrorbladeReflectionInvulnerability(Unit target) : KitFixture
{
    public override string StatusEffect => TerrorbladeReflection.MirrorStatusFx;
    public override int StatusEffectPriority => 20_010;
    public override float ThinkInterval => 0.1f;
    public override bool Invulnerable => true;
    public override bool NoUnitCollision => true;
    public override bool Unselectable => true;
    public override bool OutOfGame => true;
    public override bool NoHealthBar => true;
    public override float ModelScalePct => 25;
    public override float Translucency => 0.275f;
    public override float MoveSpeedAbsolute => KelvoRules.MaxMoveSpeed;

    public override void OnThink()
    {
        if (!target.IsAlive || target.Find<TerrorbladeReflectionSlow>() is null)
            Destroy();
        else if (target.Invulnerable || !Parent.CanPickOut(target))
            Parent.Orders.MoveTo(target.Position);
        else if (Parent.Orders.Current != UnitOrders.Order.Attack || Parent.Orders.Target != target)
            Parent.Orders.Attack(target);
    }

    public override void OnDestroy() => Parent.Kill(default);
}

/// <summary>The unease of meeting oneself, as strong as at the cast.</summary>
public sealed class TerrorbladeReflectionSlow : KitDebuff
{
    private int move;
    private int attack;

    public override string EffectName => "particles/units/heroes/hero_terrorblade/terrorblade_reflection_slow.qpcf";
    public override float MoveSpeedPct => -move;
    public override float AttackSpeed => -attack;

    public override void OnCreated() => OnRefresh();

    public override void OnRefresh()
    {
        move = (int)V("move_slow");
        attack = (int)V("attack_slow");
    }
}
