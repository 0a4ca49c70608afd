namespace Kelvo.Sim;

/// <summary>Spells cover more ground, and cost health as well as mana.</summary>
[PassiveItem("item_dezun_bloodrite")]
public sealed class DezunBloodritePassive : ItemPassive
{
    public override float ExtraHealthCost(AbilitySlot ability) =>
        ability.Def.Is(AbilityBehavior.Attack) ? 0 : ability.ManaCost * V("health_pct") / 100;

    public override float AoeBonusPct(AbilityDef ability) => ability.Is(AbilityBehavior.Attack) ? 0 : 100 + V("aoe_pct");

    public override void OnCreated()
    {
        NeutralItems.AoeSources++;
        AtRemoval(static () => NeutralItems.AoeSources = Math.Max(0, NeutralItems.AoeSources - 1));
    }
}
