namespace Kelvo.Bench;

/// <summary>Notes what should never happen in a match: a unit that runs on the spot, a tower that shoots into a camp.</summary>
internal sealed class OddityWatch : IDisposable
{
    public const string OnTheSpot = "runs on the spot";
    public const string TowerKill = "is killed by a tower in its camp";
    public const string LuredKill = "is lured under a tower and killed";

    private const float SpotRadius = 30;
    private const int StepsPerLook = 5;
    private const int LooksOnTheSpot = 5 * SimTime.Rate / StepsPerLook;
    private const int LooksHeldUp = SimTime.Rate / 2 / StepsPerLook;

    private readonly Dictionary<Unit, (Vector3 Place, int Looks)> runs = [];
    private readonly HeadlessMatch match;

    public OddityWatch(HeadlessMatch match)
    {
        this.match = match;
        Unit.AnyDied += OnDied;
    }

    public List<string> Found { get; } = [];

    /// <summary>The seconds, those of all heroes together, in which a hero ran without getting anywhere.</summary>
    public float SecondsHeldUp { get; private set; }

    /// <summary>Who did what, with the place and the time at which a trace shows more.</summary>
    public static string Describe(Unit unit, string what, float minutes)
    {
        var place = unit.Position * KelvoUnits.FromOstra;
        string doing = $"{unit.Orders.Current} {unit.Object.Get<BotBrain>()?.Mode}".TrimEnd();
        return $"{unit.Def.Name} {what} at ({place.X:0}, {place.Z:0}) in minute {minutes:0.0} ({doing})";
    }

    public void AfterStep()
    {
        if (SimTime.Tick % StepsPerLook != 0)
            return;

        foreach (var unit in Unit.All)
        {
            if (!unit.Orders.IsMoving || unit is not (HeroUnit or CreepUnit) || !unit.IsAlive)
            {
                runs.Remove(unit);
                continue;
            }

            bool stays = runs.TryGetValue(unit, out var run) && KelvoUnits.Flat(run.Place, unit.Position) < SpotRadius;
            runs[unit] = stays ? (run.Place, run.Looks + 1) : (unit.Position, 0);
            if (unit is HeroUnit && runs[unit].Looks >= LooksHeldUp)
                SecondsHeldUp += StepsPerLook * SimTime.Dt;
            if (runs[unit].Looks == LooksOnTheSpot)
                Note(unit, OnTheSpot);
        }
    }

    public void Dispose() => Unit.AnyDied -= OnDied;

    private static bool IsInCamp(Unit creep) =>
        MapData.Camps.Exists(camp => KelvoUnits.Flat(camp.Box.Center, creep.Position) <= NeutralAI.HomeRadius);

    private void OnDied(Unit victim, DamageInfo blow)
    {
        runs.Remove(victim);
        if (victim.Team == Team.Neutral && blow.Attacker is BuildingUnit)
            Note(victim, IsInCamp(victim) ? TowerKill : LuredKill);
    }

    private void Note(Unit unit, string what) => Found.Add(Describe(unit, what, match.Minutes));
}
