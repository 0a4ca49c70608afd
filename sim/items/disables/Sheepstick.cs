namespace Kelvo.Sim;

/// <summary>Turns an enemy into a harmless animal; an illusion just dies.</summary>
[ItemBehaviour("item_sheepstick")]
public sealed class SheepstickLogic() : DisableLogic("KELVO_Item.Sheepstick.Activate", ItemLine.Sheepstick)
{
    protected override void Disable(Unit target)
    {
        if (target is IllusionUnit)
        {
            target.TakeDamage(DamageInfo.Fatal(Owner, Slot));
        }
        else
        {
            Apply<SheepstickHex>(target, V("sheep_duration"));
        }
    }
}

/// <summary>The animal form.</summary>
public sealed class SheepstickHex : StrongDebuff
{
    public override bool AllowMultiple => true;
    public override bool Hexed => true;
    public override bool Muted => true;
    public override bool Disarmed => true;
    public override bool Silenced => true;
    public override bool EvadeDisabled => true;
    public override bool BlockDisabled => true;
    public override float HexMoveSpeed => V("sheep_movement_speed");
    public override string HexType => "pig";
    public override string ModelChange => "models/props_gameplay/pig.qmdl";
    public override string EffectName => "particles/items_fx/item_sheepstick.qpcf";

    public override void OnCreated() => Parent.PlaySound("General.Pig");

    public override void OnDestroy() => Parent.PlaySound("General.Illusion.Destroy");
}
