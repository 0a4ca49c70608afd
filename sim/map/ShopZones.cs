namespace Kelvo.Sim;

/// <summary>Who stands in which shop.</summary>
public static class ShopZones
{
    public const int Home = 0;
    public const int Side = 1;
    public const int Secret = 2;

    /// <summary>How far around its spawn point a hero is at home on a map without shop zones.</summary>
    public const float FallbackHomeRadius = 1200;

    /// <summary>The sandbox's switch: every hero counts as being at home.</summary>
    public static bool EasyBuy;

    public static bool HasZones => MapData.Shops.Count > 0;

    public static bool In(Unit? unit, int type) => unit is not null && In(unit.Position, unit.HullRadius, type);

    public static bool In(Vector3 point, float hullRadius, int type)
    {
        foreach (var zone in MapData.Shops)
        {
            if (zone.ShopType == type && zone.Contains(point, KelvoUnits.U(hullRadius)))
                return true;
        }

        return false;
    }

    public static bool InHome(HeroUnit? hero) =>
        hero is not null
            && (EasyBuy || (HasZones ? In(hero, Home) : KelvoUnits.Flat(hero.Position, hero.SpawnPoint) <= FallbackHomeRadius));

    /// <summary>The keeper of the secret shop nearest to a home, or of the farthest with <paramref name="other"/>.</summary>
    public static bool SecretTarget(Vector3 home, bool other, out Vector3 point)
    {
        Nearest<MapData.Zone> best = new();
        foreach (var zone in MapData.Shops)
        {
            if (zone.ShopType == Secret)
                best.Offer(zone, KelvoUnits.Flat(home, zone.Keeper) * (other ? -1 : 1));
        }

        point = best.Found?.Keeper ?? Vector3.Zero;
        return best.Found is not null;
    }
}
