namespace Kelvo.Sim;

/// <summary>The small questions that bots ask about a unit.</summary>
internal static class UnitMeasures
{
    private const float ShortestAttackInterval = 0.2f;

    /// <summary>Whoever is this near to being in reach will be there within a step.</summary>
    private const float OneStep = 50;

    extension(Unit unit)
    {
        /// <summary>The bot that plays this hero; null for a human's hero and for anything else.</summary>
        public BotBrain? Brain => unit is HeroUnit ? unit.Object.Get<BotBrain>() : null;

        public float HealthPct => unit.Health * 100 / MathF.Max(1, unit.MaxHealth);

        /// <summary>100 for a unit without mana.</summary>
        public float ManaPct => unit.MaxMana is > 0 and var most ? unit.Mana * 100 / most : 100;

        public float MissingHealth => unit.MaxHealth - unit.Health;
        public float MissingMana => unit.MaxMana - unit.Mana;
        public float MeanDamage => (unit.DamageMin + unit.DamageMax) / 2;

        public float SecondsPerAttack =>
            MathF.Max(ShortestAttackInterval, KelvoRules.AttackInterval(unit.BaseAttackTime, unit.AttackSpeed));

        /// <summary>The share of physical damage that gets through its armour.</summary>
        public float ArmorFactor => KelvoRules.ArmorMultiplier(unit.Armor);

        /// <summary>Seconds from the start of an attack to the blow or the shot.</summary>
        public float WindUp => KelvoRules.ScaledAttackPoint(unit.Def.AttackPoint, unit.AttackSpeed);

        public bool DisabledOrSlowed => unit.IsRooted || unit.IsStunned || unit.MoveSpeed < unit.BaseMoveSpeed;

        /// <summary>What a target loses to an attack of this unit with a given roll.</summary>
        public float Blow(float roll, Unit target) =>
            (roll + unit.Sum(ModifierTrait.BonusDamageVs, target, static (modifier, hit) => modifier.BonusDamageVs(hit)))
            * (1 + (unit.Sum(ModifierTrait.AttackDamagePct, target, static (modifier, hit) => modifier.AttackDamagePct(hit)) / 100))
            * target.ArmorFactor;

        /// <summary>How far the unit would have to walk to hit a target; less than 0 within its reach.</summary>
        public float WayToHit(Unit target) => unit.Orders.GapTo(target) - unit.AttackRange;

        public bool Reaches(Unit target) => unit.WayToHit(target) <= OneStep;

        /// <summary>Whether it could hit somebody of a hero's size who stands at a point.</summary>
        public bool Reaches(Vector3 point) =>
            unit.DistanceFrom(point) <= unit.AttackRange + unit.HullRadius + BotConst.HeroHull + OneStep;

        public float DistanceFrom(Vector3 point) => KelvoUnits.Flat(unit.Position, point);

        public Vector3 DirectionTo(Vector3 point) => (point - unit.Position).Flat().Normalized();

        /// <summary>The cosine between its facing and the direction to a point.</summary>
        public float Facing(Vector3 point) => Vector3.Dot(unit.Object.Forward, unit.DirectionTo(point));

        /// <summary>The point at a distance straight ahead.</summary>
        public Vector3 Ahead(float distance) => unit.Position + (unit.Object.Forward * KelvoUnits.U(distance));

        /// <summary>Seconds that its attack flies over a distance.</summary>
        public float FlightTime(float distance) => !unit.IsMeleeNow && unit.ProjectileSpeed is > 0 and var speed ? distance / speed : 0;
    }
}
