namespace Kelvo.Sim;

// Which lanes need defenders, and whether to fight as a team.
public sealed partial class BotTeam
{
    private const float AttackMemory = 5;
    private const float SiegeRadius = 1200;
    private const float ThreatRadius = 1800;

    /// <summary>Enemies this near to a building are on their way to it. The last ones are worth an earlier alarm.</summary>
    private const float AlarmRadius = 2500;

    private const float LastAlarmRadius = 4500;

    private const float DefendLaneHold = 8;
    private const int EnemiesForTeamDefense = 3;
    private const float TeamfightMemory = 10;
    private const float GroupRadius = 2000;
    private const float JoinRadius = 4000;
    private const float TeamfightAdvantage = 1.5f;

    private float teamDefendTime;
    private float mainBuildingBesiegedAt = float.NegativeInfinity;

    /// <summary>The lane that the whole team defends.</summary>
    public BotLane? TeamDefendLane { get; private set; }

    /// <summary>The one of the last buildings that the whole team has come home to.</summary>
    public BuildingUnit? LastStand =>
        TeamDefendLane?.Besieged is { } building && BotLane.StageOf(building) >= BotLane.LastTowers ? building : null;

    /// <summary>0 no team fight, 1 one is wanted, 2 one is on.</summary>
    public int TeamfightState { get; private set; }

    public HeroUnit? TeamfightTarget { get; private set; }
    public Vector3 TeamfightLocation { get; private set; }

    /// <summary>It is being hit, and enemy heroes stand there.</summary>
    public bool MainBuildingBesieged => SimTime.Now - mainBuildingBesiegedAt <= AttackMemory;

    /// <summary>Whether enemies are at the lane's next building, or on their way with a wave, and how many heroes.</summary>
    public bool IsThreatened(BotLane lane, out int enemies)
    {
        enemies = lane.LastAttack.Heroes;
        if (SimTime.Now - lane.LastAttack.At <= AttackMemory)
            return true;

        if (!LateGame || lane.Exposed is not { } building)
            return false;

        enemies = CountRecentEnemies(building.Position, AlarmRadius, AttackMemory);
        return enemies > 0 && -lane.Beyond(building.Position, lane.EnemyFront) < SiegeRadius;
    }

    /// <summary>The enemy stands at the edge of the base on this lane, and the own creeps do not hold it off.</summary>
    public bool LanePushedIn(BotLane lane) => !(lane.Outermost?.DistanceFrom(HomePoint) >= 4500) && lane.OwnFront < 0.3f;

    /// <summary>True off the lanes and beyond the own outermost tower: where a team fight may be picked.</summary>
    public bool OnOurSide(Vector3 point) =>
        NearestLane(point, out float amount, 1500) is not { Outermost: { } tower } lane || amount >= lane.Amount(tower.Position);

    /// <summary>How many of the team's heroes are near one of its buildings.</summary>
    public int HeroesNear(BuildingUnit building) => HeroesNear(Team, building.Position, ThreatRadius);

    private static int LivingHeroes(Team team) => HeroesNear(team, Vector3.Zero, float.PositiveInfinity);

    private static int HeroesNear(Team team, Vector3 point, float radius)
    {
        int count = 0;
        foreach (var hero in UnitCensus.Heroes)
            count += hero.Team == team && hero.IsAlive && hero.DistanceFrom(point) < radius ? 1 : 0;

        return count;
    }

    private void OnDamaged(Unit victim, DamageInfo damage, float amount)
    {
        if (victim is not BuildingUnit building || building.Team != Team || !building.IsEnemy(damage.Attacker))
            return;

        if (building.Kind == BuildingKind.Ancient && HeroesNear(Enemy.Team, building.Position, SiegeRadius) > 0)
            mainBuildingBesiegedAt = SimTime.Now;

        // The last buildings belong to every lane: the alarm goes to those on which they are next in line.
        // Of two that are hit at once only one counts: whoever followed each blow would run to and fro.
        foreach (var lane in Lanes)
        {
            if (lane.Guards(building) && BotLane.StageOf(lane.Exposed) == BotLane.StageOf(building)
                && (building == lane.LastAttack.Building || SimTime.Now - lane.LastAttack.At > AttackMemory / 2))
            {
                lane.LastAttack = (building, SimTime.Now, HeroesNear(Enemy.Team, building.Position, SiegeRadius));
            }
        }
    }

    private void UpdateTeamDefense()
    {
        if (TeamDefendLane is not null && SimTime.Now - teamDefendTime < DefendLaneHold)
            return;

        int living = LivingHeroes(Team);
        Nearest<BotLane> attacked = new();

        // Whoever already stands at a building that matters as much does not turn back for the own one.
        int besieged = RallyLane is { } rally && Besieges(rally) ? BotLane.StageOf(Opposite(rally).Exposed) : 0;
        foreach (var lane in Lanes)
        {
            int stage = BotLane.StageOf(lane.Exposed);
            if (stage <= besieged || (stage == 1 && !LateGame))
                continue;

            bool lastStand = stage >= BotLane.LastTowers;
            int enemies = CountRecentEnemies(lane.Exposed!.Position, lastStand ? LastAlarmRadius : AlarmRadius, TeamfightMemory);
            if (enemies >= EnemiesForTeamDefense && (lastStand || enemies <= living + 1))
                attacked.Offer(lane, WayOfEnemies(lane.Exposed.Position));
        }

        TeamDefendLane = attacked.Found;
        teamDefendTime = SimTime.Now;
    }

    /// <summary>How far from a building the third enemy is. In a base they are near several, and attack the nearest.</summary>
    private float WayOfEnemies(Vector3 building)
    {
        using var ways = RentedList<float>.Rent();
        foreach (var (position, at) in LastSeen.Values)
        {
            if (SimTime.Now - at <= TeamfightMemory)
                ways.Add(KelvoUnits.Flat(position, building));
        }

        ways.Sort();
        return ways[EnemiesForTeamDefense - 1];
    }

    private void UpdateTeamfight()
    {
        Nearest<HeroUnit> target = new();
        foreach (var (enemy, (position, at)) in LastSeen)
        {
            if (enemy.IsAlive && SimTime.Now - at < TeamfightMemory && ReadyDamage(position) > GroupDamage(position) && OnOurSide(position))
                target.Offer(enemy, enemy.DistanceFrom(HomePoint));
        }

        TeamfightTarget = target.Found;
        if (TeamfightTarget is null)
        {
            TeamfightState = 0;
            return;
        }

        TeamfightLocation = TeamfightTarget.Position;
        float ready = ReadyDamage(TeamfightLocation, TeamfightState == 0 ? float.PositiveInfinity : JoinRadius);
        if (TeamfightState < 2 && ready > TeamfightAdvantage * GroupDamage(LastSeen[TeamfightTarget].Position))
            TeamfightState++;
    }

    /// <summary>The damage of the enemies believed to be around a point.</summary>
    private float GroupDamage(Vector3 point)
    {
        float damage = 0;
        foreach (var (enemy, (position, _)) in LastSeen)
            damage += enemy.IsAlive && KelvoUnits.Flat(position, point) < GroupRadius ? Estimate(enemy) : 0;

        return damage;
    }

    /// <summary>The damage of the own heroes that are healthy and have their ultimate.</summary>
    private float ReadyDamage(Vector3 point, float radius = float.PositiveInfinity)
    {
        float damage = 0;
        foreach (var ally in UnitCensus.Heroes)
        {
            if (ally.Team == Team && ally.IsAlive && ally.DistanceFrom(point) < radius && UltimateReady(ally) && ally.HealthPct >= 50)
                damage += Estimate(ally);
        }

        return damage;
    }
}
