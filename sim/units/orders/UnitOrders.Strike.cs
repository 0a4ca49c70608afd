namespace Kelvo.Sim;

// The blow itself: its damage, the miss rolls, the delivery and the landing.
public sealed partial class UnitOrders
{
    /// <summary>Attacker and target of every attack performed.</summary>
    public static event Action<Unit, Unit>? AnyAttack;

    /// <summary>Opens a record, lets the attacker's modifiers prepare it and decides the critical strike.</summary>
    public AttackRecord BeginRecord(Unit t, bool secondary)
    {
        var record = AttackRecord.Begin(unit, t, secondary);
        foreach (var m in unit.Hooks(ModifierTrait.OnPreAttack))
            m.OnPreAttack(record);
        DecideCrit(record);
        return record;
    }

    /// <summary>An instant attack outside the attack cycle.</summary>
    public void PerformAttack(Unit? t) => PerformAttack(t, null);

    /// <summary>An instant attack with changed damage and, optionally, another projectile.</summary>
    public void PerformAttack(Unit? t, float damageMult, float bonusDamage, string? projectile)
    {
        if (t is not { IsAlive: true })
            return;
        var record = BeginRecord(t, secondary: true);
        record.DamageMult = damageMult;
        record.BonusDamage += bonusDamage;
        record.Projectile = projectile ?? record.Projectile;
        PerformAttack(t, record);
    }

    public void PerformAttack(Unit? t, AttackRecord? rec)
    {
        if (t is not { IsAlive: true })
        {
            rec?.End();
            return;
        }
        if (rec is null || rec.Target != t)
        {
            rec?.End();
            rec = BeginRecord(t, secondary: true);
        }

        AnnounceAttack(t, rec);
        var blow = RollBlow(t, rec);
        var damage = Against(t, blow);
        if (IsNullified(t))
            damage.Amount = 0;
        unit.NotifyAction();
        rec.Missed = RollMiss(t, rec);

        if (unit.IsMeleeNow)
        {
            // From a bank above or from behind a tree; a shot is seen by itself, and an instant attack may come from afar.
            if (!rec.Secondary && t is HeroUnit && !KelvoVision.VisibleAt(unit.Position, t.Team))
                unit.AddOrRefresh<SeenStriking>(t, null, SeenStriking.Seconds);
            Hit(unit, t, damage, rec.Missed, rec);
            return;
        }
        Shoot(rec, damage, unit.ProjectileSpeed, rec.Projectile ?? unit.AttackProjectile);
        ShootExtraTargets(t, blow);
    }

    /// <summary>Lands an attack and ends its record.</summary>
    public static void Hit(Unit attacker, Unit? t, DamageInfo dmg, bool missed, AttackRecord rec)
    {
        if (t is { IsAlive: true } && missed)
        {
            SimFx.Alert(OverheadAlertType.Miss, attacker, 0);
        }
        else if (t is { IsAlive: true })
        {
            float damage = DealAttackDamage(attacker, t, dmg, rec);
            foreach (var m in attacker.Hooks(ModifierTrait.OnAttackLanded))
                m.OnAttackLanded(rec, damage);
            foreach (var m in t.Hooks(ModifierTrait.OnParentAttacked))
                m.OnParentAttacked(rec, damage);
        }
        rec.End();
    }

    /// <summary>Deals the physical blow, then the magical and the pure bonuses; returns what the blow alone removed.</summary>
    private static float DealAttackDamage(Unit attacker, Unit t, DamageInfo dmg, AttackRecord rec)
    {
        if (t is BuildingUnit)
        {
            rec.Damage = dmg.Amount;
            return t.TakeDamage(dmg);
        }
        foreach (var m in attacker.Hooks(ModifierTrait.ProcAttackBonus, oldestFirst: true))
            dmg.Amount += m.ProcAttackBonus(rec, DamageType.Physical);
        rec.Damage = dmg.Amount;

        using var bonuses = RentedList<DamageInfo>.Rent();
        CollectBonuses(attacker, t, rec, bonuses);
        float damage = t.TakeDamage(dmg);
        foreach (var bonus in bonuses)
        {
            if (bonus is { Type: DamageType.Magical, Amount: > 0 } && t.IsAlive && t.TakeDamage(bonus) is > 0 and var dealt)
                SimFx.Alert(OverheadAlertType.BonusSpellDamage, t, Maths.RoundEven(dealt), attacker.Team);
        }
        foreach (var bonus in bonuses)
        {
            if (bonus is { Type: DamageType.Pure, Amount: > 0 } && t.IsAlive)
                t.TakeDamage(bonus);
        }
        return damage;
    }

    private static void CollectBonuses(Unit attacker, Unit t, AttackRecord rec, List<DamageInfo> bonuses)
    {
        if (!t.IsMagicImmune)
        {
            foreach (var m in t.Hooks(ModifierTrait.AttackedBonusMagical, oldestFirst: true))
                bonuses.Add(new DamageInfo(attacker, m.Ability, m.AttackedBonusMagical(attacker), DamageType.Magical));
        }
        foreach (var m in attacker.Hooks(ModifierTrait.ProcAttackBonus, oldestFirst: true))
        {
            bonuses.Add(new DamageInfo(attacker, m.Ability, m.ProcAttackBonus(rec, DamageType.Magical), DamageType.Magical));
            bonuses.Add(new DamageInfo(attacker, m.Ability, m.ProcAttackBonus(rec, DamageType.Pure), DamageType.Pure));
        }
    }

    /// <summary>Only the largest critical strike applies.</summary>
    private void DecideCrit(AttackRecord record)
    {
        if (record.Target is BuildingUnit)
            return;
        Modifier? winner = null;
        float best = 100;
        foreach (var m in unit.Hooks(ModifierTrait.CritPct, oldestFirst: true))
        {
            float pct = m.CritPct(record);
            if (pct > best)
            {
                best = pct;
                winner = m;
            }
        }
        if (winner is null)
            return;
        record.CritWinner = winner;
        record.CritPct = best;
    }

    private void AnnounceAttack(Unit t, AttackRecord rec)
    {
        AnyAttack?.Invoke(unit, t);
        foreach (var m in unit.Hooks(ModifierTrait.OnAttackStart))
            m.OnAttackStart(rec);
        foreach (var m in t.Hooks(ModifierTrait.OnParentAttackStart))
            m.OnParentAttackStart(rec);

        string? sound = null;
        foreach (var m in unit.With(ModifierTrait.AttackSound))
            sound ??= m.AttackSound(t);
        unit.PlaySound(sound ?? AttackSounds.Of(unit)?.Attack);
    }

    /// <summary>The damage before the percentages that depend on the target; extra targets start from it too.</summary>
    private DamageInfo RollBlow(Unit t, AttackRecord rec)
    {
        float bonus = rec.BonusDamage + unit.Sum(ModifierTrait.BonusDamageVs, t, static (m, t) => m.BonusDamageVs(t));
        rec.BaseDamage = bonus + unit.RollAttackDamage();
        bool crit = rec.CritPct > 100 && rec.CritWinner is { CritIsPhysical: true };
        float amount = crit ? rec.BaseDamage * rec.CritPct / 100 : rec.BaseDamage;
        amount += unit.Sum(ModifierTrait.PostCritBonusDamage, t, static (m, t) => m.PostCritBonusDamage(t));
        return new DamageInfo(unit, null, amount * rec.DamageMult, DamageType.Physical) { IsAttack = true, Crit = crit, Record = rec.Id };
    }

    private DamageInfo Against(Unit t, DamageInfo blow) =>
        blow with { Amount = blow.Amount * (1 + unit.Sum(ModifierTrait.AttackDamagePct, t, static (m, t) => m.AttackDamagePct(t)) / 100) };

    /// <summary>Whether a modifier reduces attacks on that target to nothing.</summary>
    public bool IsNullified(Unit t)
    {
        foreach (var m in unit.With(ModifierTrait.NullifyAttack))
        {
            if (m.NullifyAttack(t))
                return true;
        }
        return false;
    }

    private bool RollMiss(Unit t, AttackRecord rec)
    {
        if (unit.MissChance is > 0 and var blindness && SimRandom.Value < blindness)
            return true;
        if (rec.CannotMiss || unit.CannotMiss || t.EvadeDisabled || t is BuildingUnit)
            return false;
        return t.Evasion is > 0 and var evasion && SimRandom.Value < evasion;
    }

    private void Shoot(AttackRecord rec, DamageInfo damage, float speed, string? particle)
    {
        rec.Payload = damage with { Record = rec.Id };
        rec.ImpactSound = AttackSounds.Of(unit)?.Impact;
        Projectiles.LaunchAttack(rec, speed, particle);
    }

    private void ShootExtraTargets(Unit main, DamageInfo blow)
    {
        using var extras = RentedList<Unit>.Rent();
        unit.ExtraAttackTargets(main, extras);
        foreach (var extra in extras)
        {
            var record = BeginRecord(extra, secondary: true);
            Shoot(record, Against(extra, blow), unit.Def.ProjectileSpeed, unit.AttackProjectile);
        }
    }
}
