/*
 * Counts for both teams how often they use wards, shrines, outposts and the like during a match.
 * Kills of the boss, captures and destroyed wards come from static events, until Dispose lets go
 * of them. The rest is found by comparison: AfterStep holds each map object against its state one
 * step ago, and EachSecond looks for new wards and moved buyback times.
 */
namespace Kelvo.Bench;

/// <summary>The things beside lanes and fights that a side can do.</summary>
internal enum Deed
{
    ObserverWards,
    WardsDestroyed,
    BossKills,
    Outposts,
    Shrines,
    Lotuses,
    Watchers,
    Buybacks,
}

/// <summary>Counts each side's use of the map during one match.</summary>
internal sealed class MapDeeds : IDisposable
{
    private readonly Dictionary<MapObject, (Team Owner, int State, int Level)> before = [];
    private readonly Dictionary<HeroUnit, float> buybackReadyAt = [];
    private readonly HashSet<WardUnit> wards = [];

    public MapDeeds()
    {
        RoshanUnit.Killed += OnBossKilled;
        Outpost.Captured += OnCaptured;
        Unit.AnyDied += OnDied;
    }

    public Dictionary<Team, Dictionary<Deed, int>> Counts { get; } = new() { [Team.Radiant] = [], [Team.Dire] = [] };

    public void AfterStep()
    {
        foreach (var mapObject in MapObject.All)
        {
            // An object seen for the first time is compared with state 0 and level 0.
            var (owner, state, level) = before.GetValueOrDefault(mapObject);
            // A falling state means that the thing was taken. Shrines and pools are credited to
            // the owner before the step, a watcher to the one after it. A pool whose level changed
            // in the same step is not counted.
            if (mapObject is WisdomShrine && mapObject.State < state)
                Count(owner, Deed.Shrines);
            else if (mapObject is LotusPool && mapObject.State < state && mapObject.Level == level)
                Count(owner, Deed.Lotuses);
            else if (mapObject is Watcher { State: Watcher.Active } && state != Watcher.Active)
                Count(mapObject.Owner, Deed.Watchers);

            before[mapObject] = (mapObject.Owner, mapObject.State, mapObject.Level);
        }
    }

    public void EachSecond()
    {
        foreach (var unit in Unit.All)
        {
            // The set lets each ward count once, however many seconds it stands.
            if (unit is WardUnit { TrueSight: 0 } ward && wards.Add(ward))
                Count(ward.Team, Deed.ObserverWards);

            if (unit is HeroUnit hero)
            {
                // The first look compares the time with itself and counts nothing. A later move
                // from 300 to 900 is one buyback.
                if (hero.BuybackReadyAt > buybackReadyAt.GetValueOrDefault(hero, hero.BuybackReadyAt))
                    Count(hero.Team, Deed.Buybacks);
                buybackReadyAt[hero] = hero.BuybackReadyAt;
            }
        }
    }

    public void Dispose()
    {
        RoshanUnit.Killed -= OnBossKilled;
        Outpost.Captured -= OnCaptured;
        Unit.AnyDied -= OnDied;
    }

    private void Count(Team side, Deed deed)
    {
        // Teams other than Radiant and Dire have no table, and their deeds are dropped.
        if (Counts.TryGetValue(side, out var counts))
            counts[deed] = counts.GetValueOrDefault(deed) + 1;
    }

    private void OnBossKilled(Team side, int kills) => Count(side, Deed.BossKills);

    private void OnCaptured(Outpost outpost, Team side) => Count(side, Deed.Outposts);

    private void OnDied(Unit victim, DamageInfo blow)
    {
        // A ward whose death names no attacker is nobody's deed.
        if (victim is WardUnit && blow.Attacker is { } attacker)
            Count(attacker.Team, Deed.WardsDestroyed);
    }
}
