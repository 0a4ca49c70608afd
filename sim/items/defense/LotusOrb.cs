namespace Kelvo.Sim;

/// <summary>Dispels an ally, who then casts a copy of every targeted enemy spell back for a while.</summary>
[ItemBehaviour("item_lotus_orb")]
public sealed class LotusOrbLogic : ItemLogic
{
    public override void OnSpellStart()
    {
        var unit = ChosenUnit;
        Apply<LotusOrbActive>(unit, V("active_duration"));
        unit.PlaySound("Item.LotusOrb.Target");
        ItemFx.Line(Owner, unit, ItemLine.LotusOrb);
    }
}

/// <summary>Reflects any number of spells; they still land on its parent.</summary>
public sealed class LotusOrbActive : UndispellableModifier
{
    private const float DefaultHeight = 150;
    private const float HeightPerRadius = 1.5f;

    public override void OnCreated() => Parent.Dispel(DispelFlags.Debuffs);

    public override void OnDestroy() => Parent.PlaySound("Item.LotusOrb.Destroy");

    public override bool ReflectSpell(Unit? caster, AbilitySlot? ability)
    {
        if (ability is not { IsReflectedCopy: false } || !Parent.IsEnemy(caster))
            return false;

        SpellReflect.Cast(ability, Parent, caster);
        Parent.PlaySound("Item.LotusOrb.Activate");
        float radius = KV.Float(Parent.Def.Raw, "HealthBarOffset", DefaultHeight) / HeightPerRadius;
        Fx.Ring("particles/items3_fx/lotus_orb_reflect.qpcf", Parent.Position, radius)
            .Bind(0, Parent, Attachments.HitLocation)
            .Release();
        return true;
    }
}
