namespace Kelvo.Sim;

/// <summary>Makes the owner hard to hit, to slow and to block.</summary>
[ItemBehaviour("item_idol_of_screeauk")]
public sealed class IdolOfScreeaukLogic() : SelfBuffLogic<IdolBuff>("duration", "idol_of_screeauk");

public sealed class IdolBuff : ItemModifier
{
    public override string EffectName => "particles/items_fx/idol_of_screeauk.qpcf";
    public override float EvasionPct => V("evasion");
    public override float SlowResistancePct => V("slow_resist");
    public override bool NoUnitCollision => true;
}
