namespace Kelvo.Sim;

/// <summary>Attacks corrode armour.</summary>
[PassiveItem("item_desolator_2")]
public sealed class StygianDesolatorPassive : ProcPassive
{
    public override string ProjectileName => "particles/items_fx/desolator_projectile.qpcf";

    public override void OnAttackStart(AttackRecord r)
    {
        if (!IsIllusion)
            Procs.Add(r.Id);
    }

    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        if (Procs.Take(r.Id) && Apply<StygianCorruption>(r.Target, V("corruption_duration")) is not null)
            r.Target.PlaySound("Item_Desolator.Target");
    }
}

/// <summary>The corroded armour.</summary>
public sealed class StygianCorruption : ItemDebuff
{
    public override bool PiercesDebuffImmunity => true;
    public override float Armor => V("corruption_armor");
}
