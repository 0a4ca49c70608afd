namespace Kelvo.Sim;

/// <summary>Creeps and towers turn on a hero who attacks an enemy hero near them.</summary>
public static class CreepAggro
{
    public const float Radius = 500;
    public const float Duration = 2.3f;
    public const float Cooldown = 3;
    public const float Delay = 0.18f;

    public static bool PlayerControlled(Unit? unit) => unit is HeroUnit || (unit is not null && Rewards.Credit(unit) is not null);

    /// <summary>
    /// Angers the enemies around a hero who has just attacked one of their heroes. Illusions told to attack with him don't shield him.
    /// </summary>
    public static void Draw(Unit? hero)
    {
        if (hero is not { IsAlive: true } || SimTime.Now < hero.AngerCooldownEnd)
            return;

        foreach (var unit in Unit.All)
        {
            bool isTaken = unit.AngerStart == SimTime.Now;
            if (!isTaken && unit.DistanceTo(hero) <= Radius && CanBeDrawn(unit, hero) && !PrefersCurrentTarget(unit, hero))
            {
                unit.AngerTarget = hero;
                unit.AngerStart = SimTime.Now;
                unit.AngerEnd = SimTime.Now + Duration;
            }
        }

        hero.AngerCooldownEnd = SimTime.Now + Cooldown;
    }

    /// <summary>Makes every enemy that no player controls drop its attack on a unit.</summary>
    public static void DeAggro(Unit who)
    {
        for (int i = 0; i < Unit.All.Count; i++)
        {
            var unit = Unit.All[i];
            if (unit.IsAlive && unit.IsEnemy(who) && !PlayerControlled(unit))
                unit.Orders.DropAttackOn(who);
        }
    }

    /// <summary>Whom a unit is angry at, once it has had time to react.</summary>
    public static Unit? ActiveAnger(Unit unit) =>
        SimTime.Now < unit.AngerEnd && SimTime.Now - unit.AngerStart >= Delay && unit.AngerTarget is { IsAlive: true } target
            ? target
            : null;

    private static bool CanBeDrawn(Unit unit, Unit hero) =>
        unit.IsAlive && unit.IsEnemy(hero) && unit is not BuildingUnit { Kind: not BuildingKind.Tower } && !PlayerControlled(unit)
        && unit.Def.CanAttack && unit.CanAttack(hero) && KelvoVision.Visible(hero, unit.Team);

    private static bool PrefersCurrentTarget(Unit unit, Unit hero) =>
        ActiveAnger(unit) is { } current && current != hero
        && unit.DistanceTo(hero) - hero.HullRadius > unit.DistanceTo(current) - current.HullRadius;
}
