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
            ModifierThinker.Create(CastPoint, Owner, Slot, new DistillerWraith(this), V("ground_duration"));
        }
    }

    /// <summary>Heals or hurts the target, and gives the effect that leads to it from the origin.</summary>
    public int Afflict(Unit target, Vector3 origin, Unit? from)
    {
        bool enemy = Owner.IsEnemy(target);
        Bestow(target, enemy ? new DistillerDamage() : new DistillerHeal());
        if (enemy)
            Apply(target, new DistillerVision(), V("duration"));

        target.PlaySound(enemy ? "item_essence_distiller.enemy" : "item_essence_distiller.ally");
        int effect = ItemFx.Towards("particles/items6_fx/essence_distiller.qpcf", origin, target);
        SimFx.ControlPointEnt(effect, 0, from, Attachments.HitLocation);
        SimFx.ControlPointValue(effect, 2, new Vector3(V("duration"), 0, 0));
        return effect;
    }
}

/// <summary>Shows its parent to the caster's team through the fog.</summary>
public sealed class DistillerVision : ItemDebuff
{
    public override string StatusEffect => "particles/status_fx/status_effect_slardar_amp_damage.qpcf";
    public override int StatusEffectPriority => 13;

    public override bool ProvidesFowPositionTo(Team viewer) => viewer == Caster?.Team;
}

/// <summary>Waits on the ground for the first enemy hero to come near.</summary>
public sealed class DistillerWraith(EssenceDistillerLogic distiller) : ThinkerLogic
{
    private const float HoverHeight = 10;

    private int effect;
    private bool latched;

    public override float ThinkInterval => 0.1f;

    public override void OnCreated()
    {
        KelvoVision.Reveal(Position, V("latch_vision"), Thinker.EndTime - SimTime.Now, Team);
        effect = ItemFx.Ring("particles/items6_fx/essence_distiller_wraith.qpcf", Position, V("latch_range"));
        SimFx.ControlPoint(effect, 0, KelvoUnits.Above(Position, HoverHeight));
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
            SimFx.ControlPointValue(effect, 4, Vector3.UnitX);
            Thinker.EndTime = Math.Min(Thinker.EndTime, SimTime.Now + V("linger_after_latch_duration"));
        }
    }

    public override void OnDestroy() => SimFx.Release(effect);

    private Unit? NearestHero(Unit caster)
    {
        using var heroes = ItemSearch.Find(caster, Position, V("latch_range"), TargetTeam.Enemy, TargetType.Hero);
        return ItemSearch.Nearest(heroes, Position);
    }
}
