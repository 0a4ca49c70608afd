namespace Kelvo.Sim;

/// <summary>Splashes an attack onto the enemies in a trapezoid that opens from the attacker through its target.</summary>
public static class Cleave
{
    /// <summary>Deals <paramref name="pct"/> of the attack damage regardless of armour. Widths and distance are game units.</summary>
    public static void Do(Unit? attacker, Unit? primary, float attackDamage, float pct, float startWidth, float endWidth, float distance,
        AbilitySlot? ability, Action<Unit>? onHit = null)
    {
        if (attacker is null || primary is null or BuildingUnit or WardUnit || attackDamage <= 0 || pct <= 0)
            return;
        var forward = (primary.Position - attacker.Position).Flat();
        if (forward.LengthSquared() < 1e-4f)
            return;
        forward = Vector3.Normalize(forward);

        using var hits = RentedList<Unit>.Rent();
        foreach (var unit in Unit.All)
        {
            if (unit == primary || !attacker.IsEnemy(unit) || !unit.IsAlive || unit is BuildingUnit or WardUnit)
                continue;
            var offset = (unit.Position - attacker.Position).Flat() * KelvoUnits.FromOstra;
            float along = Vector3.Dot(forward, offset);
            float halfWidth = Maths.Lerp(startWidth, endWidth, along / distance) / 2;
            if (along >= 0 && along <= distance && Vector3.Cross(forward, offset).Length() <= halfWidth)
                hits.Add(unit);
        }

        foreach (var unit in hits)
        {
            if (!unit.IsAlive)
                continue;
            // Cancels the armour and the spell amplification that the damage pipeline is about to apply.
            float correction = KelvoRules.ArmorMultiplier(unit.Armor) * MathF.Max(1 + attacker.SpellAmp / 100, 0.01f);
            unit.TakeDamage(new DamageInfo(attacker, ability, attackDamage * pct / 100 / correction, DamageType.Physical));
            onHit?.Invoke(unit);
        }
    }
}
