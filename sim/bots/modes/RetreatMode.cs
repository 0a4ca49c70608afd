namespace Kelvo.Sim;

/// <summary>Running from a lost fight, and healing at the fountain.</summary>
internal sealed class RetreatMode(BotBrain brain) : ModeLogic(brain, BotMode.Retreat, BotDifficulty.Passive)
{
    private const float HealedPct = 90;
    private const float EnemyNotice = 2200;
    private const float RestRadius = 600;
    private const float BaseRadius = 4500;

    // In its laning phase a bot holds its ground while it has this much health and time to live, against so many enemies.
    private const float SteadyPct = 60;
    private const float SteadySeconds = 6;
    private const int SteadyAgainst = 2;

    /// <summary>A flight lasts this long after the last lost prediction.</summary>
    private const float ShortestFlight = 2;

    /// <summary>A healthy bot breaks off only after so many lost predictions in a row, at most <see cref="DoubtMemory"/> apart.</summary>
    private const int DoubtsToFlee = 6;

    private const float DoubtMemory = 0.5f;

    /// <summary>Against so many more than its own side has here, itself included, the first lost prediction is enough.</summary>
    private const int HopelessOdds = 2;

    private const float HealthyPct = 50;

    /// <summary>Above this health nobody leaves the fight with the boss by himself: whether to go on, the team judges.</summary>
    private const float SteadyAtBossPct = 35;

    /// <summary>Below this health the bot heads home even when nobody threatens it, until it has <see cref="RecoveredPct"/>.</summary>
    private const float SpentPct = 25;

    /// <summary>The same when neither a lane, a fight nor an undefended base keeps it.</summary>
    private const float WornPct = 40;

    private const float RecoveredPct = 55;

    private int doubts;
    private float lastDoubt = float.NegativeInfinity;
    private float fleeUntil;
    private Vector3 fledFrom;
    private bool recovering;

    public override void Think()
    {
        if (Me.DistanceFrom(Team.HomePoint) <= RestRadius / 2)
        {
            Brain.StopAttacking();
        }
        else if (Brain.Script?.Retreat() != true)
        {
            Brain.MoveTo(Team.HomePoint, 0);
        }
    }

    protected override float Desire()
    {
        bool lastStand = MakesLastStand();
        if (Brain.NearOwnFountain && !lastStand && (Me.HealthPct < HealedPct || Me.ManaPct < HealedPct || Brain.Shopper.HasErrandAtHome))
            return BotConst.DesireAbsolute;

        if (AnyEnemyNear() && !lastStand && !StandsByTheHunt() && !HoldsLane() && !SpinsAtPrey()
            && !(StandsInTheirBase() && BotTeam.StormsToTheEnd))
        {
            PredictFight();
        }

        bool needed = Brain.LaningPhase || Brain.Mode is BotMode.Attack or BotMode.DefendAlly or BotMode.Roshan || Brain.Mode.IsDefend()
            || (Team.HasOpening && StandsInTheirBase());
        float goHomeBelow = needed ? SpentPct : WornPct;
        recovering = Me.HealthPct < (recovering ? RecoveredPct : goHomeBelow);
        if (Me.Find<WraithForm>() is not null)
            return 0;

        if (SimTime.Now < fleeUntil && !lastStand)
            return Brain.DesireLevel(7, Team.HomePoint);

        if (recovering)
            return Brain.DesireLevel(6, Team.HomePoint);

        return Brain.Shopper.NeedsTripHome ? Brain.DesireLevel(4, Me.Position) : 0;
    }

    /// <summary>Out of reach every fight looks safe again, so a flight goes on until its beginning would be safe, too.</summary>
    private void PredictFight()
    {
        bool fleeing = SimTime.Now < fleeUntil;
        if (Brain.SafeAt(Me.Position) && !(fleeing && !Brain.SafeAt(fledFrom)))
            return;

        doubts = SimTime.Now - lastDoubt < DoubtMemory ? doubts + 1 : 1;
        lastDoubt = SimTime.Now;
        if (!fleeing && Me.HealthPct >= HealthyPct && doubts < DoubtsToFlee && Odds() < HopelessOdds)
            return;

        fledFrom = fleeing ? fledFrom : Me.Position;
        fleeUntil = SimTime.Now + ShortestFlight;
    }

    /// <summary>By how many the enemies outnumber the own side here. Whoever flees doesn't count.</summary>
    private int Odds()
    {
        int odds = -1;
        foreach (var hero in UnitCensus.Heroes)
        {
            if (hero != Me && hero.IsAlive && Brain.Sees(hero) && Me.DistanceTo(hero) < BotConst.NearbyRadius
                && BotBrain.ModeOf(hero) != BotMode.Retreat)
            {
                odds += Me.IsEnemy(hero) ? 1 : -1;
            }
        }

        return odds;
    }

    private bool StandsByTheHunt() => Team.HuntsBoss && Brain.Mode == BotMode.Roshan && Me.HealthPct > SteadyAtBossPct;

    /// <summary>A life saved in the base is worth nothing while the main building falls.</summary>
    private bool MakesLastStand() =>
        Team.MainBuildingBesieged && Me.HealthPct >= HealthyPct && Me.DistanceFrom(Team.HomePoint) < BaseRadius;

    private bool HoldsLane() =>
        Brain.LaningPhase && Me.HealthPct > SteadyPct && BotHistory.TimeToDie(Me) > SteadySeconds && !Brain.UnderEnemyTower(Me.Position)
        && Team.CountRecentEnemies(Me.Position, BotConst.NearbyRadius, maxAge: 1) <= SteadyAgainst;

    /// <summary>The prediction knows no spells, so a spin that has just begun would be carried away from its prey.</summary>
    private bool SpinsAtPrey() => Brain.Mode == BotMode.Attack && Me.HealthPct >= HealthyPct && Me.Find<BladeFurySpin>() is not null;

    private bool StandsInTheirBase() =>
        Team.RallyLane is { } lane && Team.Opposite(lane).Exposed is { } objective
        && BotLane.StageOf(objective) >= BotLane.HighGround && Me.DistanceTo(objective) < BotConst.NearbyRadius;

    private bool AnyEnemyNear()
    {
        foreach (var unit in Unit.All)
        {
            if (Me.DistanceTo(unit) < EnemyNotice && Brain.IsVisibleEnemy(unit))
                return true;
        }

        return false;
    }
}
