namespace Kelvo.Sim;

/// <summary>The soul item that keeps its victim in sight, and can be laid on the ground as a trap.</summary>
[ItemBehaviour("item_essence_distiller")]
public sealed class EssenceDistillerLogic : SoulItemLogic
{
    public const string CastSound = "item_essence_distiller.cast";

    public override AimShape Aim => new(AimKind.Point, CastRange, V("latch_range"));

    public override void OnSpellStart()
    {
        SpendCharge();
        if (Target is { IsAlive: true } target)
        {
            Owner.PlaySound(CastSound);
            SimFx.Release(Afflict(target, Owner.Position, Owner));
        }
        else
        {
            Leave(new DistillerWraith(this), CastPoint, V("ground_duration"));
        }
    }

    /// <summary>Heals or hurts the target, and gives the effect that leads to it from the origin.</summary>
    public int Afflict(Unit target, Vector3 origin, Unit? from)
    {
        bool enemy = Owner.IsEnemy(target);
        Bestow(target, enemy ? new DistillerDamage() : new DistillerHeal());
        if (enemy)
            Apply<DistillerVision>(target, V("duration"));

        target.PlaySound(enemy ? "item_essence_distiller.enemy" : "item_essence_distiller.ally");
        return Fx.Towards("particles/items6_fx/essence_distiller.qpcf", origin, target)
            .Bind(0, from, Attachments.HitLocation)
            .Value(2, V("duration"));
    }
}

/// <summary>Shows its parent to the caster's team through the fog.</summary>
public sealed class DistillerVision : ItemDebuff
{
    public override string StatusEffect => "particles/status_fx/status_effect_slardar_amp_damage.qpcf";
    public override int StatusEffectPriority => 13;

    public override bool ProvidesFowPositionTo(Team viewer) => viewer == Caster?.Team;
}

/// <summary>Waits on the ground for the first enemy hero whom it can hurt.</summary>
public sealed class DistillerWraith(EssenceDistillerLogic distiller) : ThinkerLogic
{
    private const float HoverHeight = 10;

    private bool latched;

    public override float ThinkInterval => 0.1f;

    public override void OnCreated()
    {
        KelvoVision.Reveal(Position, V("latch_vision"), Thinker.EndTime - SimTime.Now, Team);
        Effect = Fx.Ring("particles/items6_fx/essence_distiller_wraith.qpcf", Position, V("latch_range"))
            .Point(0, KelvoUnits.Above(Position, HoverHeight));
        SimFx.Sound(EssenceDistillerLogic.CastSound, Position);
    }

    public override void OnThink()
    {
        if (!Exists(Caster))
        {
            Destroy();
        }
        else if (!latched && NearestHero(Caster) is { } hero)
        {
            latched = true;
            SimFx.Release(distiller.Afflict(hero, Position, null));
            new Fx(Effect).Value(4, Vector3.UnitX);
            Thinker.EndTime = Math.Min(Thinker.EndTime, SimTime.Now + V("linger_after_latch_duration"));
        }
    }

    private Unit? NearestHero(Unit caster)
    {
        using var heroes = Area.Find(caster, Position, V("latch_range"), TargetTeam.Enemy, TargetType.Hero);
        heroes.RemoveAll(static hero => hero.IsDebuffImmune);
        return Area.Nearest(heroes, Position);
    }
}
