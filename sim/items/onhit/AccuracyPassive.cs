namespace Kelvo.Sim;

/// <summary>A chance that an attack cannot miss and deals extra magical damage.</summary>
[PassiveItem("item_javelin", Kind.Javelin)]
[PassiveItem("item_monkey_king_bar", Kind.Mkb)]
public sealed class AccuracyPassive(AccuracyPassive.Kind kind) : ProcPassive
{
    public enum Kind
    {
        Javelin,
        Mkb,
        Bloodthorn,
    }

    public override Modifier DuplicateForIllusion => new AccuracyPassive(kind);

    public override void OnAttackStart(AttackRecord r)
    {
        if (r.Target is not BuildingUnit && (kind != Kind.Mkb || Claim(r, ProcFlags.Mkb))
            && Roll(kind == Kind.Bloodthorn ? "proc_chance" : "bonus_chance", ItemRoll.Accuracy))
        {
            Procs.Add(r.Id);
            r.CannotMiss |= kind == Kind.Mkb || !r.Target.IsDebuffImmune;
        }
    }

    public override float ProcAttackBonus(AttackRecord r, DamageType type)
    {
        if (type != DamageType.Magical || !Procs.Take(r.Id) || IsIllusion)
            return 0;

        if (Parent.IsEnemy(r.Target))
        {
            string effect = kind == Kind.Mkb ? "particles/items5_fx/monkey_king_bar_tgt.qpcf" : "particles/items5_fx/javelin_tgt.qpcf";
            Fx.Between(effect, r.Target, r.Target, fromAttachment: null);
        }

        if (kind == Kind.Mkb)
            r.Target.PlaySound(Parent.IsMeleeNow ? "KELVO_Item.MKB.melee" : "KELVO_Item.MKB.ranged");

        return V(kind == Kind.Bloodthorn ? "passive_proc_damage" : "bonus_chance_damage");
    }
}
