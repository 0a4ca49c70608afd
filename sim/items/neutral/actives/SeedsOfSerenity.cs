namespace Kelvo.Sim;

/// <summary>Sows a patch of ground on which allies regain health, the more the faster the owner regains its own.</summary>
[ItemBehaviour("item_seeds_of_serenity")]
public sealed class SeedsOfSerenityLogic : ItemLogic
{
    public override AimShape Aim => new(AimKind.Point, CastRange, V("radius"), TapSelf: true);

    public override Modifier CreateIntrinsic() => new SeedsPassive();

    public override void OnSpellStart()
    {
        var point = CastPoint;
        Leave(new SeedsZone(Owner.HealthRegen * V("aura_health_regen_pct") / 100), point, V("duration"));
        Fx.From("particles/items_fx/seeds_of_serenity_cast.qpcf", Owner, Attachments.Attack1).Point(1, point);
        Fx.Witnessed.Sound("Item.SeedsOfSerenity", point);
    }
}

/// <summary>The seeds' statistics.</summary>
public sealed class SeedsPassive : ItemPassive
{
    public override float BonusHealth => V("bonus_health");
    public override float HealthRegen => V("bonus_health_regen");
}

/// <summary>The sown ground.</summary>
public sealed class SeedsZone(float extra) : ThinkerLogic
{
    private readonly ItemAura aura = new() { CreateBuff = () => new SeedsBuff(extra) };

    public override float ThinkInterval => ItemAura.Interval;

    public override void OnCreated()
    {
        aura.Radius = V("radius");
        Effect = Fx.Witnessed.At("particles/items_fx/seeds_of_serenity.qpcf", Position).Value(1, aura.Radius);
        OnThink();
    }

    public override void OnThink() => aura.Tick(Caster, Position, Team, Ability);
}

/// <summary>The health regained on the sown ground.</summary>
public sealed class SeedsBuff(float extra) : ItemModifier
{
    public override float HealthRegen => V("aura_health_regen") + extra;
}
