/*
 * OnAnyDied hears of each death and decides whether a bundle drops, at which level and for whom.
 * It needs a cleared camp or a kill by Midas, a killer from one of the two sides, and a hero on
 * that side with room for madstone. Spawn then creates the bundle and passes it to LootLaunch,
 * where a null owner means that it comes down at the corpse for whoever arrives first.
 */
namespace Kelvo.Sim;

// When a camp leaves a bundle of madstone, and to whom it flies.
public static partial class NeutralItems
{
    public const string Bundle = ItemNames.MadstoneBundle;

    /// <summary>An enemy hero this near to the corpse makes the bundle fall to the ground, for anybody to take.</summary>
    public const float ContestRadius = 800;

    public const float OwnerRadius = 1200;
    public const float AllyRadius = 800;

    // The levels of a bundle.
    private const int Plain = 1;
    private const int Ancient = 2;
    private const int TransmutedCamp = 3;

    /// <summary>Members that cannot drop don't count, such as a golem's shards, which join the camp after its death.</summary>
    public static bool CampCleared(NeutralCamps.Camp? camp, Unit victim)
    {
        if (camp is null)
            return false;

        foreach (var member in camp.Units)
        {
            // The victim is left out whatever its IsAlive says while its death is being handled.
            if (member != victim && MayDrop(member) && member.IsAlive)
                return false;
        }

        return true;
    }

    /// <summary>
    /// Tried in order: a visible rival near the corpse gives null, then the killer's credited hero
    /// if alive and in range, then the nearest allied hero, and otherwise null.
    /// </summary>
    public static HeroUnit? FindOwner(Vector3 at, Unit killer, Team side)
    {
        using var rivals = Area.Find(killer, at, ContestRadius, TargetTeam.Enemy, TargetType.Hero, Area.Unsparing);
        foreach (var rival in rivals)
        {
            // A rival that the killer's side cannot see does not contest the bundle.
            if (rival is HeroUnit { Team: not Team.Neutral, Invisible: false } && KelvoVision.Visible(rival, side))
                return null;
        }

        if (Rewards.Credit(killer) is { IsAlive: true, Reincarnating: false } hero && KelvoUnits.Flat(hero.Position, at) <= OwnerRadius)
            return hero;

        using var allies = Area.Allies(killer, at, AllyRadius);
        // Other units must go before the search, or a creep standing closer than a hero would be
        // found and the cast would give null.
        allies.RemoveAll(static unit => unit is not HeroUnit);
        return Area.Nearest(allies, at) as HeroUnit;
    }

    public static GroundItem? Spawn(int level, Vector3 at, HeroUnit? owner)
    {
        if (ItemDef.Get(Bundle) is not { } def)
            return null;

        var bundle = new Item(def, owner);
        bundle.SetLevel(Math.Clamp(level, Plain, TransmutedCamp));
        SimFx.Sound("neutral_drop", at);
        return LootLaunch.Begin(bundle, at, owner);
    }

    private static bool MayDrop(Unit creep) => creep.Team == Team.Neutral && KV.Int(creep.Def.Raw, "CannotDropNeutralItems") == 0;

    private static void OnAnyDied(Unit victim, DamageInfo blow)
    {
        if (!AllowDrops || victim is not CreepUnit creep || !MayDrop(creep))
            return;

        bool midas = blow.Ability?.Logic is HandOfMidasLogic;
        bool cleared = CampCleared(creep.Camp, creep);
        // Midas needs no cleared camp, but in either case a killer outside the two sides leaves
        // nothing.
        if (!(midas || cleared) || blow.Attacker is not { Team: Team.Radiant or Team.Dire } killer)
            return;

        using var takers = TeamWithRoom(killer.Team, Limit);
        if (takers.Count == 0)
            return;

        int level = UnitFilter.IsAncient(creep) ? Ancient : Plain;
        // A Midas kill goes straight to the credited hero, without the tests for rivals and
        // distance.
        var owner = midas ? Rewards.Credit(killer) : FindOwner(creep.Position, killer, killer.Team);
        // Midas on the last member of a camp gives level 3 even for a plain creep; either
        // condition alone gives 2 for an ancient and 1 otherwise.
        Spawn(midas && cleared ? TransmutedCamp : level, creep.Position, owner);
    }
}
