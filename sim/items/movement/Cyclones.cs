namespace Kelvo.Sim;

/// <summary>Lifts a unit out of the fight and dispels it: an enemy of its buffs, a friend of its debuffs.</summary>
public abstract class CycloneItemLogic(bool steerable, ItemLine line) : ItemLogic
{
    public override UnitFilterResult CastFilterTarget(Unit target) =>
        UnitFilter.Check(Owner, target, TargetTeam.Both, Area.Creatures) is not UnitFilterResult.Success and var failure
            ? failure
            : SpareImmune(target);

    public override void OnSpellStart()
    {
        if (Target is not { } target || !CanReach(target) || Absorbed(target))
            return;

        if (!target.IsDebuffImmune)
            target.Dispel(Owner.IsEnemy(target) ? DispelFlags.Buffs : DispelFlags.Debuffs);

        Apply(target, new CycloneModifier(Owner.IsEnemy(target), steerable), V("cyclone_duration"));
        target.PlaySound("KELVO_Item.Cyclone.Activate");
        ItemFx.Line(Owner, target, line);
    }
}

/// <summary>The cyclone for enemies and for the owner itself.</summary>
[ItemBehaviour("item_cyclone")]
public sealed class CycloneLogic() : CycloneItemLogic(steerable: false, ItemLine.Cyclone)
{
    public override UnitFilterResult CastFilterTarget(Unit target) =>
        base.CastFilterTarget(target) is not UnitFilterResult.Success and var failure ? failure : Allow(!IsOtherAlly(target));

    public override string? CastFilterError(Unit target) => IsOtherAlly(target) ? "kelvo_hud_error_cant_cast_on_ally" : null;

    private bool IsOtherAlly(Unit target) => target.Team == Owner.Team && (target is IllusionUnit || target.Def.Name != Owner.Def.Name);
}

/// <summary>The cyclone that also lifts allies, and that its owner can steer from inside.</summary>
[ItemBehaviour("item_wind_waker")]
public sealed class WindWakerLogic() : CycloneItemLogic(steerable: true, ItemLine.WindWaker)
{
    public override bool CanTargetAllies => true;
}

/// <summary>Holds its parent in the air, untouchable; an enemy is hurt by the fall.</summary>
public sealed class CycloneModifier(bool hostile, bool steerable) : ItemModifier
{
    private const float DropDamage = 50;

    private Vector3 movePoint;
    private bool moving;

    public override bool IsDebuff => hostile;
    public override bool IsPurgable => true;
    public override bool IsStunDebuff => false;
    public override bool StrongDispelOnly => false;
    public override bool Stunned => true;
    public override bool Invulnerable => true;
    public override bool Lifted => true;
    public override bool NoUnitCollision => true;
    public override bool NoHealthBar => true;
    public override string EffectName => "particles/items_fx/cyclone.qpcf";
    public override string ActivityModifier => hostile ? "cyclone_enemy" : "cyclone_friendly";
    public override float ThinkInterval => steerable ? SimTime.Dt : -1;

    public override void OnCreated()
    {
        Parent.Orders.InterruptCast();
        Parent.PlayActivity(Activities.Flail);
        movePoint = Parent.Orders.MovePoint;
    }

    public override void OnThink()
    {
        var orders = Parent.Orders;
        float step = KelvoUnits.U(V("tornado_speed")) * SimTime.Dt;
        bool steered = Rewards.Credit(Parent) == Caster;
        if (steered && orders.StickDirection != default)
        {
            movePoint = Parent.Position + orders.StickDirection * step;
            moving = true;
        }
        else if (steered && orders.Current == UnitOrders.Order.Move && orders.MovePoint != movePoint)
        {
            movePoint = orders.MovePoint;
            moving = true;
        }

        if (moving)
        {
            var next = Maths.MoveTowards(Parent.Position.Flat(), movePoint.Flat(), step);
            moving = next != movePoint.Flat();
            if (KelvoNav.InGrid(next))
                Parent.Position = orders.SnapToGround(next);
        }
    }

    public override void OnDestroy()
    {
        if (hostile)
            Damage(Parent, DropDamage, DamageType.Magical);

        if (steerable && Parent.IsAlive)
            Parent.FindClearSpace();
    }
}
