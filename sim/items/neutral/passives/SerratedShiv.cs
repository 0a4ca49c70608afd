namespace Kelvo.Sim;

/// <summary>Some attacks cannot miss and take a share of the target's health; of the main boss a fixed amount.</summary>
[PassiveItem("item_serrated_shiv")]
public sealed class SerratedShivPassive : ProcPassive
{
    public override void OnAttackStart(AttackRecord r)
    {
        if (IsIllusion || !Ready || !Kit.IsCreature(r.Target) || !Roll("proc_chance", ItemRoll.SerratedShiv))
            return;

        StartItemCooldown();
        Procs.Add(r.Id);
        r.CannotMiss = true;
    }

    public override float ProcAttackBonus(AttackRecord r, DamageType type)
    {
        if (type != DamageType.Physical || !Procs.Take(r.Id))
            return 0;

        int bonus = Maths.RoundEven(r.Target is RoshanUnit ? V("hp_dmg_rosh") : r.Target.Health * V("hp_dmg") / 100);
        Fx.On("particles/items4_fx/serrated_shiv_numbers.qpcf", r.Target).Value(1, 0, bonus);
        return bonus;
    }
}
