namespace Kelvo.Sim;

/// <summary>Pushes a unit in the direction it faces.</summary>
[ItemBehaviour("item_force_staff")]
public sealed class ForceStaffLogic : ItemLogic
{
    public const string PushSound = "KELVO_Item.ForceStaff.Activate";

    public override UnitFilterResult CastFilterTarget(Unit target) => SpareImmune(target);

    public override float CastRangeFor(Unit? target) => Owner.IsEnemy(target) ? V("enemy_cast_range") : base.CastRangeFor(target);

    public override void OnSpellStart()
    {
        if (Target is { IsAlive: true, Invulnerable: false } target && !Absorbed(target))
        {
            var push = new ForceStaffPush(target.Object.Forward, V("push_length"), V("push_time")) { Friendly = !Owner.IsEnemy(target) };
            Apply(target, push, -1);
            target.PlaySound(PushSound);
            ItemFx.Line(Owner, target, ItemLine.ForceStaff);
        }
    }
}

/// <summary>Pushes an ally forward, or the owner and an enemy apart, leaving the owner a few attacks at any range.</summary>
[ItemBehaviour("item_hurricane_pike")]
public sealed class HurricanePikeLogic : ItemLogic
{
    private const float EnemyPushTime = 0.2f;
    private const string EnemySound = "KELVO_Item.HurricanePike.Activate";

    public override UnitFilterResult CastFilterTarget(Unit target) => Allow(CanReach(target), UnitFilterResult.FailMagicImmuneEnemy);

    public override float CastRangeFor(Unit? target) => Owner.IsEnemy(target) ? V("cast_range_enemy") : base.CastRangeFor(target);

    public override void OnSpellStart()
    {
        if (Target is not { } target || !CanReach(target) || Absorbed(target))
            return;

        if (Owner.IsEnemy(target))
        {
            PushApart(target);
        }
        else
        {
            Apply(target, new PikePush(target.Object.Forward, V("push_length"), V("push_time")) { Friendly = true }, -1);
            target.PlaySound(ForceStaffLogic.PushSound);
        }

        ItemFx.Line(Owner, target, ItemLine.HurricanePike);
    }

    private void PushApart(Unit enemy)
    {
        var away = ItemFx.Heading(Owner.Position, enemy.Position, Owner.Object.Forward);
        Apply(enemy, new PikePush(away, V("enemy_length"), EnemyPushTime), -1);
        Apply(Owner, new PikePush(-away, V("enemy_length"), EnemyPushTime) { Friendly = true }, -1);
        Owner.Find<HurricanePikeRange>()?.Destroy();
        Apply(Owner, new HurricanePikeRange(enemy), V("range_duration"));
        enemy.PlaySound(EnemySound);
        Owner.PlaySound(EnemySound);
    }
}

/// <summary>The pike's push; the enemy's half cannot be dispelled.</summary>
public sealed class PikePush(Vector3 direction, float distance, float time) : ForceStaffPush(direction, distance, time)
{
    public override bool IsPurgable => Friendly;
}

/// <summary>A ranged owner reaches the pushed enemy from anywhere, and faster, for a few attacks.</summary>
public sealed class HurricanePikeRange(Unit victim) : ItemModifier
{
    private const float Unlimited = 99999;

    private bool attacking;

    public override float AttackRangeBonus => victim.IsAlive && Parent.Orders.Target == victim && !Parent.IsMeleeNow ? Unlimited : 0;
    public override float AttackSpeed => attacking && !Parent.IsMeleeNow ? V("bonus_attack_speed") : 0;

    public override void OnCreated() => Stacks = Whole("max_attacks");

    public override void OnAttackStart(AttackRecord r)
    {
        attacking = r.Target == victim;
        if (attacking && --Stacks <= 0)
            Destroy();
    }
}
