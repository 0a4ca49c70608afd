namespace Kelvo.Sim;

/// <summary>Lets an ally regain health, and walk faster in water.</summary>
[ItemBehaviour("item_polliwog_charm")]
public sealed class PolliwogCharmLogic : ItemLogic
{
    public override void OnSpellStart()
    {
        Apply<PolliwogBuff>(ChosenUnit, V("duration"));
        ItemFx.Line(Owner, ChosenUnit, ItemLine.PolliwogCharm);
        ChosenUnit.PlaySound("item_polliwog_charm.activate");
    }
}

/// <summary>The charm at work.</summary>
public sealed class PolliwogBuff : ItemModifier
{
    private bool water;

    public override string EffectName => "particles/items4_fx/item_polliwog_charmlvl3.qpcf";
    public override float MoveSpeedPct => water ? V("water_movespeed") : 0;
    public override float HealthRegen => V("regen_boost");
    public override float ThinkInterval => 0.1f;

    public override void OnCreated() => OnThink();

    public override void OnThink() => water = NeutralFx.InWater(Parent);
}
