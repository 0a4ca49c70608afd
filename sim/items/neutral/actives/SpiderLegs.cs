namespace Kelvo.Sim;

/// <summary>Lets the owner run over cliffs and through trees, which it fells.</summary>
[ItemBehaviour("item_spider_legs")]
public sealed class SpiderLegsLogic() : SelfBuffLogic<SpiderLegsActive>("duration", "KELVO_Item.SpiderLegs.Cast");

public sealed class SpiderLegsActive : ItemModifier
{
    public const float TreeRadius = 50;

    public override float MoveSpeedPct => V("bonus_movement_speed_active");
    public override float TurnRatePct => V("turn_rate");
    public override bool NoUnitCollision => true;
    public override bool FlyingPathing => true;
    public override float ThinkInterval => 0.1f;

    public override void OnCreated() => Effect = Fx.On("particles/items5_fx/spider_legs_buff.qpcf", Parent, Attachments.HitLocation);

    public override void OnThink() => Trees.CutInRadius(Parent.Position, KelvoUnits.U(TreeRadius));

    // The legs may give out on top of a cliff.
    public override void OnDestroy() => Parent.FindClearSpace(avoidUnits: false);
}
