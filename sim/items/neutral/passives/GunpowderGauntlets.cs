namespace Kelvo.Sim;

/// <summary>Once per cooldown an attack explodes: magical damage on its target, and a share of both on the enemies around it.</summary>
[PassiveItem("item_gunpowder_gauntlets")]
public sealed class GunpowderGauntletsPassive : ItemPassive
{
    private readonly RecordSet procs = new();
    private readonly RecordSet landed = new();

    public override void OnAttackStart(AttackRecord r)
    {
        if (!Ready || !Parent.IsEnemy(r.Target))
            return;

        procs.Add(r.Id);
        StartItemCooldown();
    }

    public override float ProcAttackBonus(AttackRecord r, DamageType type)
    {
        if (type != DamageType.Magical || !procs.Take(r.Id))
            return 0;

        landed.Add(r.Id);
        AlertTeam(OverheadAlertType.BonusSpellDamage, r.Target, V("bonus_damage"));
        return V("bonus_damage");
    }

    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        if (!landed.Take(r.Id))
            return;

        float share = V("splash_pct") / 100;
        using var near = Foes(r.Target.Position, V("splash_radius"));
        near.Remove(r.Target);
        foreach (var unit in near)
        {
            Damage(unit, r.Damage * share, DamageType.Physical);
            Damage(unit, V("bonus_damage") * share, DamageType.Magical);
        }

        Fx.On("particles/items4_fx/gunpowder_gauntlets.qpcf", r.Target).Bind(1, r.Target);
        r.Target.PlaySound("item_gunpowder_gauntlet");
    }

    public override void OnAttackRecordDestroy(AttackRecord r)
    {
        procs.Take(r.Id);
        landed.Take(r.Id);
    }
}
