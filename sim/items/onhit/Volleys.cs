namespace Kelvo.Sim;

/// <summary>A chance that a ranged attack also fires at the enemies beside its target; the upgrade's shots poison.</summary>
[PassiveItem("item_specialists_array", false)]
[PassiveItem("item_hydras_breath", true)]
public sealed class ArrayPassive(bool hydra) : ItemPassive
{
    private string? Projectile => hydra ? "particles/items4_fx/hydras_breath.qpcf" : null;

    public override void OnAttackStart(AttackRecord r)
    {
        if (!r.Secondary && Parent.IsEnemy(r.Target) && !Parent.IsMeleeNow && !IsIllusion
            && Claim(r, ProcFlags.ArrayProc) && Roll("proc_chance", ItemRoll.Volley))
        {
            r.BonusDamage += V("base_proc_dmg");
            r.Projectile = Projectile ?? r.Projectile;
            FireVolley(r.Target);
        }
    }

    public override void OnAttackLanded(AttackRecord r, float damage)
    {
        if (hydra && r.Target is not (BuildingUnit or WardUnit))
            Apply<HydraPoison>(r.Target, V("poison_duration"));
    }

    private void FireVolley(Unit main)
    {
        using var candidates = Candidates(main);
        if (candidates.Count > 0)
            Parent.PlaySound("Item.MechanicalRelease.Cast");

        float multiplier = V("proc_dmg_pct") / 100;
        for (int shots = Whole("count"); shots > 0 && Area.Nearest(candidates, Parent.Position) is { } victim; shots--)
        {
            candidates.Remove(victim);
            Fx.Between("particles/items8_fx/specialists_array_follower.qpcf", Parent, victim);
            Parent.Orders.PerformAttack(victim, multiplier, multiplier > 0 ? V("base_proc_dmg") / multiplier : 0, Projectile);
        }
    }

    private RentedList<Unit> Candidates(Unit main)
    {
        var aim = (main.Position - Parent.Position).Flat();
        float spread = V("secondary_target_angle") / 2;
        var found = Area.Find(Parent, Parent.Position, Parent.AttackRange + V("secondary_target_range_bonus"), TargetTeam.Enemy);
        found.RemoveAll(
            unit => unit == main || !Parent.Orders.CanTarget(unit) || Maths.Angle(aim, (unit.Position - Parent.Position).Flat()) > spread);
        return found;
    }
}

/// <summary>Damage every second, partly by the victim's maximum health.</summary>
public sealed class HydraPoison : ItemDebuff
{
    public override string EffectName => "particles/items4_fx/hydras_breath_burn_debuff.qpcf";
    public override float ThinkInterval => 1;

    public override void OnThink()
    {
        float damage = V("poison_base_damage") + V("poison_damage_per_second") * Parent.MaxHealth / 100;
        AlertTeam(OverheadAlertType.Damage, Parent, Damage(Parent, damage, DamageType.Magical));
    }
}
