using System.Runtime.InteropServices;

namespace Kelvo.Sim;

/// <summary>
/// Plays five seconds of a coarse fight forward: no armour, no spells, no obstacles. Heroes hold their ground and go for the weakest
/// enemy hero in reach; everybody else goes for the nearest enemy.
/// </summary>
[SurvivesWorld]
public static class BotPlanner
{
    private const float Reach = 4000;
    private const int Steps = 50;
    private const float StepSeconds = 0.1f;
    private const float NeutralLookRadius = 300;
    private const float HeroLookRadius = 400;
    private const float OtherLookRadius = 500;
    private const int Nobody = -1;

    private static readonly List<Fighter> fighters = [];

    // The fighters' places and sides once more, so that several are tested at once.
    private static float[] xs = [];
    private static float[] ys = [];
    private static int[] sides = [];

    /// <summary>
    /// The shares of a hero's maximum health that would remain and be lost, were it to stand where it is or <paramref name="at"/>.
    /// </summary>
    public static void Simulate(HeroUnit me, out float remainFrac, out float lostFrac, Vector3? at = null)
    {
        int own = Gather(me, at ?? me.Position);
        if (own == Nobody)
        {
            remainFrac = 1;
            lostFrac = 0;
            return;
        }

        var table = CollectionsMarshal.AsSpan(fighters);
        for (int step = 0; step < Steps && table[own].Health > 0 && ChooseTargets(table); step++)
            Act(table, step * StepSeconds);

        float most = MathF.Max(1, me.MaxHealth);
        remainFrac = table[own].Health / most;
        lostFrac = (me.Health - table[own].Health) / most;
    }

    /// <summary>Fills the table and returns the hero's place in it.</summary>
    private static int Gather(HeroUnit me, Vector3 at)
    {
        int own = Nobody;
        fighters.Clear();
        foreach (var unit in Unit.All)
        {
            if (unit.DistanceTo(me) <= Reach
                && unit is { IsAlive: true, Untargetable: false } and not BuildingUnit { Kind: BuildingKind.Fountain }
                && KelvoVision.Visible(unit, me.Team) && !FleesFrom(me, unit))
            {
                own = unit == me ? fighters.Count : own;
                fighters.Add(new Fighter(unit, unit == me ? at : unit.Position));
            }
        }

        return own;
    }

    /// <summary>Each side of an even fight expects to lose it: unless the second to doubt stayed, both would run from each other.</summary>
    private static bool FleesFrom(HeroUnit me, Unit unit) =>
        me.Brain?.Mode != BotMode.Retreat && unit is HeroUnit hero && me.IsEnemy(hero) && BotBrain.ModeOf(hero) == BotMode.Retreat;

    /// <summary>False once nobody has a target: nothing more would happen.</summary>
    private static bool ChooseTargets(Span<Fighter> table)
    {
        CopyPlaces(table);
        bool anybodyFights = false;
        foreach (ref var fighter in table)
        {
            fighter.Target = fighter.Health > 0 ? TargetOf(fighter, table) : Nobody;
            anybodyFights |= fighter.Target != Nobody;
        }

        return anybodyFights;
    }

    private static void CopyPlaces(Span<Fighter> table)
    {
        if (xs.Length < table.Length + Vector<float>.Count)
        {
            xs = new float[2 * table.Length + Vector<float>.Count];
            ys = new float[xs.Length];
            sides = new int[xs.Length];
        }

        for (int i = 0; i < table.Length; i++)
        {
            xs[i] = table[i].Position.X;
            ys[i] = table[i].Position.Y;
            sides[i] = (int)table[i].Team;
        }
    }

    private static int TargetOf(in Fighter fighter, Span<Fighter> table)
    {
        int target = Nobody;
        float best = float.MaxValue;
        for (int first = 0; first < table.Length; first += Vector<float>.Count)
        {
            var dx = new Vector<float>(xs, first) - new Vector<float>(fighter.Position.X);
            var dy = new Vector<float>(ys, first) - new Vector<float>(fighter.Position.Y);
            var distances = dx * dx + dy * dy;
            var near = Vector.LessThanOrEqual(distances, new Vector<float>(fighter.LookSquared));
            var friends = Vector.Equals(new Vector<int>(sides, first), new Vector<int>((int)fighter.Team));
            if (Vector.AndNot(near, friends) == Vector<int>.Zero)
                continue;

            for (int i = first; i < Math.Min(table.Length, first + Vector<float>.Count); i++)
            {
                ref var other = ref table[i];
                if (other.Team == fighter.Team || other.Health <= 0 || (fighter.IsHero && !other.IsHero))
                    continue;

                float distance = distances[i - first];
                float measure = fighter.IsHero ? other.Health : distance;
                if (distance <= fighter.LookSquared && measure < best)
                {
                    target = i;
                    best = measure;
                }
            }
        }

        return target;
    }

    private static void Act(Span<Fighter> table, float now)
    {
        foreach (ref var fighter in table)
        {
            if (fighter.Health <= 0 || fighter.NextAction > now)
                continue;

            if (fighter.Target == Nobody)
            {
                fighter.WalkTo(fighter.IsHero ? fighter.Home : fighter.Position);
                continue;
            }

            ref var target = ref table[fighter.Target];
            if (target.Health > 0 && Vector2.Distance(fighter.Position, target.Position) <= fighter.Reach + target.Hull)
            {
                target.Health = MathF.Max(0, target.Health - fighter.Damage);
                fighter.NextAction = now + fighter.SecondsPerAttack;
            }
            else
            {
                fighter.WalkTo(target.Position);
            }
        }
    }

    /// <summary>A unit in the table; positions are game units.</summary>
    private struct Fighter
    {
        public readonly Team Team;
        public readonly bool IsHero;
        public readonly float Damage;
        public readonly float Hull;
        public readonly float Reach;
        public readonly float SecondsPerAttack;
        public readonly float LookSquared;
        public readonly Vector2 Home;
        public Vector2 Position;
        public float Health;
        public float NextAction;
        public int Target;

        private readonly float stride;

        public Fighter(Unit unit, Vector3 at)
        {
            Team = unit.Team;
            IsHero = unit is HeroUnit;
            Damage = unit.MeanDamage;
            Hull = unit.HullRadius;
            Reach = unit.AttackRange + Hull;
            SecondsPerAttack = unit.SecondsPerAttack;
            Position = Home = new Vector2(at.X, at.Z) * KelvoUnits.FromOstra;
            Health = unit.Health;
            stride = unit.Def.MoveSpeed > 0 ? unit.MoveSpeed * StepSeconds : 0;

            // Towers look as far as they shoot, or bots would feel safe in the outer ring of their range.
            float usual = IsHero ? HeroLookRadius : OtherLookRadius;
            float look = Team == Team.Neutral ? NeutralLookRadius : MathF.Max(usual, Reach + BotConst.HeroHull);
            LookSquared = unit.Def.CanAttack ? look * look : 0;
        }

        public void WalkTo(Vector2 goal) => Position += (goal - Position).Normalized() * stride;
    }
}
