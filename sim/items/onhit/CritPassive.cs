namespace Kelvo.Sim;

/// <summary>A chance of a critical strike. The brooch's comes as a separate magical hit.</summary>
[PassiveItem("item_lesser_crit", Kind.Lesser)]
[PassiveItem("item_greater_crit", Kind.Greater)]
[PassiveItem("item_revenants_brooch", Kind.Brooch)]
public sealed class CritPassive(CritPassive.Kind kind) : ItemPassive
{
    public enum Kind
    {
        Lesser,
        Greater,
        Brooch,
    }

    public override bool CritIsPhysical => kind != Kind.Brooch;

    public override Modifier DuplicateForIllusion => new CritPassive(kind);

    public override float CritPct(Unit target)
    {
        var roll = kind == Kind.Greater ? ItemRoll.GreaterCrit : ItemRoll.LesserCrit;
        if (target is BuildingUnit || !Parent.IsEnemy(target) || !Roll("crit_chance", roll))
            return 0;
        return V("crit_multiplier") + (kind == Kind.Brooch ? 100 : 0);
    }

    public override float ProcAttackBonus(AttackRecord r, DamageType type) =>
        kind == Kind.Brooch && type == DamageType.Magical && r.CritWinner == this ? V("crit_multiplier") / 100 * r.BaseDamage : 0;

    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        if (kind == Kind.Greater && r.CritPct > 100)
            r.Target.PlaySound("KELVO_Item.Daedelus.Crit");
    }
}
