namespace Kelvo.Sim;

/// <summary>Disarms an enemy.</summary>
[ItemBehaviour("item_heavens_halberd")]
public sealed class HeavensHalberdLogic() : DisableLogic("KELVO_Item.HeavensHalberd.Activate", ItemLine.Halberd)
{
    protected override void Disable(Unit target) =>
        Apply<HalberdDisarm>(target, V(target.IsMeleeNow ? "disarm_melee" : "disarm_range"));
}

/// <summary>The disarm itself.</summary>
public sealed class HalberdDisarm : StrongDebuff
{
    public override bool Disarmed => true;
    public override string EffectName => "particles/items2_fx/heavens_halberd.qpcf";
    public override bool EffectOverhead => true;
}
