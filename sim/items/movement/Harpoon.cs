/*
 * A cast either sends an effect to a tree and pulls only the owner, or launches a projectile at a
 * unit and pulls both towards each other. OnSpellStart picks the branch. ThrowAtTree waits out the
 * flight with a delay and Hit runs on impact, so both test again whether the owner is still in
 * play. Both end in Pull, which moves one unit per call through a HarpoonPull modifier.
 */
namespace Kelvo.Sim;

/// <summary>Draws the owner and a unit together, or the owner to a tree.</summary>
[ItemBehaviour("item_harpoon")]
public sealed class HarpoonLogic : ItemLogic
{
    private const string ProjectileFx = "particles/items_fx/harpoon_projectile.qpcf";
    private const string CastSound = "Item.Harpoon.Cast";

    public override bool TargetsTree => false;

    public override bool CanTargetTree => true;

    private bool OwnerInPlay => Owner is { IsAlive: true, OutOfGame: false };

    public override float CastRangeFor(Unit? target) => Owner.IsEnemy(target) ? V("cast_range_enemy") : base.CastRangeFor(target);

    public override UnitFilterResult CastFilterTarget(Unit target) => Allow(
        target == Owner || !target.IsMagicImmune,
        Owner.IsEnemy(target) ? UnitFilterResult.FailMagicImmuneEnemy : UnitFilterResult.FailMagicImmuneAlly);

    public override Modifier CreateIntrinsic() => new EchoStrikePassive(harpoon: true);

    public override void OnSpellStart()
    {
        if (TargetTree is { } tree)
        {
            ThrowAtTree(tree.Position);
        }
        else if (Target is { } target && CanReach(target) && !Absorbed(target))
        {
            Launch(target, V("projectile_speed"), ProjectileFx, () => Hit(target));
            Owner.PlaySound(CastSound);
        }
    }

    private void ThrowAtTree(Vector3 tree)
    {
        float speed = V("projectile_speed");
        var from = Owner.Position + Vector3.UnitY * Projectiles.LaunchHeight;
        var to = tree + Vector3.UnitY * Projectiles.HitHeight;
        // The time comes from the flat distance, with the speed held to at least 1 so that a zero
        // value cannot divide by zero. The effect's velocity divides the full offset, height
        // included, by this same time, so it arrives when the delay ends.
        float time = KelvoUnits.Flat(from, to) / Math.Max(1, speed);
        int effect = Fx.Flying(ProjectileFx, from, Maths.LookRotation(to - from), (to - from) / Math.Max(0.01f, time))
            .Point(0, from)
            .Point(1, to)
            .Value(2, speed);
        Owner.PlaySound(CastSound);
        SimDelay.After(time, () =>
        {
            SimFx.Release(effect);
            // The effect is released even if the owner died in flight; only the pull depends on
            // this test. The distance is measured from where the owner is now, less the hull: 600
            // away with a hull of 24 gives 576.
            if (OwnerInPlay)
                Pull(Owner, tree, KelvoUnits.Flat(Owner.Position, tree) - Owner.HullRadius);
        });
    }

    private void Hit(Unit target)
    {
        if (!OwnerInPlay || !CanAffect(target))
            return;

        float gap = Owner.DistanceTo(target);
        // A unit closer than the minimum is not pulled, but is still slowed below.
        if (gap >= V("min_distance"))
        {
            // A melee owner and the target each cover half of the gap left after the owner's hull:
            // a gap of 624 with a hull of 24 gives 300 each. Otherwise each covers a share of the
            // whole gap, so 30 percent of 600 is 180.
            float distance = Owner.IsMeleeNow ? (gap - Owner.HullRadius) / 2 : gap * V("pull_distance_pct") / 100;
            Pull(target, Owner.Position, distance);
            Pull(Owner, target.Position, distance);
        }

        Apply(target, new SlowModifier { Pct = V("movement_slow"), IconName = Def.Name }, V("slow_duration"));
        target.PlaySound("Item.Harpoon.Target");
    }

    private void Pull(Unit unit, Vector3 towards, float distance)
    {
        // A root holds back only the owner; a rooted target is still pulled.
        if (unit != Owner || !unit.IsRooted)
        {
            var direction = ItemFx.Heading(unit.Position, towards, unit.Object.Forward);
            float time = V("pull_duration");
            // The lower bound matters when the owner stands within its hull of a tree: 10 - 24
            // would be -14, which becomes 0 and not a push backwards.
            float length = Maths.Clamp(distance, 0, V("max_distance"));
            Apply(unit, new HarpoonPull(direction, length, time) { Friendly = !Owner.IsEnemy(unit) }, time);
        }
    }
}

/// <summary>One side of a harpoon's pull.</summary>
public sealed class HarpoonPull(Vector3 direction, float distance, float time) : ForceStaffPush(direction, distance, time)
{
    public override string EffectName => "particles/items_fx/harpoon_pull.qpcf";
    public override string ActivityModifier => "forcestaff_enemy";
}
