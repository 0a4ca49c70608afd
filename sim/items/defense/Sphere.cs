namespace Kelvo.Sim;

/// <summary>Blocks one targeted enemy spell per cooldown; the block can be lent to an ally.</summary>
[ItemBehaviour("item_sphere")]
public sealed class SphereLogic : ItemLogic
{
    public const string BlockSound = "KELVO_Item.LinkensSphere.Activate";

    public override bool AllowSelfTarget => false;

    public override UnitFilterResult CastFilterTarget(Unit target) => Allow(target != Owner);

    public override string? CastFilterError(Unit target) => target == Owner ? CastErrors.CantCastOnSelf : null;

    public override Modifier CreateIntrinsic() => new SphereBlock();

    public override void OnSpellStart()
    {
        if (Target is { IsAlive: true } target)
        {
            Apply<SphereTarget>(target, Item.CooldownTotal);
            target.PlaySound("KELVO_Item.LinkensSphere.Target");
            ItemFx.Line(Owner, target, ItemLine.Sphere);
        }
    }
}

/// <summary>The owner's own block; a lent one is used up first.</summary>
public sealed class SphereBlock : ItemPassive
{
    public override bool TryBlockSpell(Unit? caster)
    {
        if (!Parent.IsEnemy(caster) || !Ready || ParentHas<SphereTarget>())
            return false;

        Item!.StartCooldown(Item.CooldownTotal);
        Fx.On("particles/items_fx/immunity_sphere.qpcf", Parent, Attachments.HitLocation);
        Parent.PlaySound(SphereLogic.BlockSound);
        return true;
    }
}

/// <summary>A lent block, good for one spell.</summary>
public sealed class SphereTarget : UndispellableModifier
{
    public override bool PermanentAttribute => true;

    public override bool TryBlockSpell(Unit? caster)
    {
        if (!Parent.IsEnemy(caster) || Parent is IllusionUnit)
            return false;

        Item?.StartCooldown(V("block_cooldown"));
        Parent.PlaySound(SphereLogic.BlockSound);
        Destroy();
        return true;
    }
}
