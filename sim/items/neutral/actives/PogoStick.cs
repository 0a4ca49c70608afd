namespace Kelvo.Sim;

/// <summary>Leaps forward, over whatever is there. Damage from a player locks it for a moment.</summary>
[ItemBehaviour("item_pogo_stick")]
public sealed class PogoStickLogic : ItemLogic
{
    public override Modifier CreateIntrinsic() => new PogoPassive();

    public override void OnSpellStart()
    {
        Owner.Orders.Stop();
        Apply<PogoLeap>(Owner, -1);
        Owner.PlaySound("Item.PogoStick.Cast");
    }
}

/// <summary>The stick's mana and its lock.</summary>
public sealed class PogoPassive : ItemPassive
{
    public const float DamageCooldown = 3;

    public override float BonusMana => V("bonus_mana");

    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        if (IsPlayerDamage(d, amount))
            Item?.LockFor(DamageCooldown);
    }
}

/// <summary>Carries its parent along an arc that ends exactly at the height of the landing place.</summary>
public sealed class PogoLeap : ItemMarker
{
    private const float MinFlight = 0.01f;

    private Vector3 from;
    private Vector3 to;
    private Vector3 reached;
    private float total;
    private float time;

    public override bool MotionControlled => true;
    public override float ThinkInterval => SimTime.Dt;

    public override void OnCreated()
    {
        from = reached = Parent.Position;
        to = Parent.Orders.SnapToGround(from + Kit.Direction(Parent.Object.Forward, Vector3.UnitZ) * KelvoUnits.U(V("leap_distance")));
        total = MathF.Max(MinFlight, V("leap_distance") / MathF.Max(1, V("leap_speed")));
        Parent.PlayGesture("ACT_KELVO_OVERRIDE_ABILITY_3");
        Effect = Fx.On("particles/items_fx/pogo_stick.qpcf", Parent).Bind(1, Parent, Attachments.HitLocation);
    }

    public override void OnThink()
    {
        // A blink or a push takes the rest of the leap along.
        var moved = (Parent.Position - reached).Flat();
        (from, to) = (Parent.Orders.SnapToGround(from + moved), Parent.Orders.SnapToGround(to + moved));

        time = MathF.Min(total, time + SimTime.Dt);
        var onArc = KelvoUnits.Above(Vector3.Lerp(from, to, time / total), V("leap_acceleration") * time * (total - time) / 2);
        bool onMap = KelvoNav.InGrid(onArc);
        if (onMap)
            Parent.Position = reached = onArc with { Y = MathF.Max(onArc.Y, Parent.Orders.SnapToGround(onArc).Y) };
        if (!onMap || time >= total)
            Destroy();
    }

    public override void OnDestroy()
    {
        Parent.Position = Parent.Orders.SnapToGround(Parent.Position);
        Trees.CutInRadius(Parent.Position, KelvoUnits.U(Parent.HullRadius));
        Parent.FindClearSpace();
    }
}
