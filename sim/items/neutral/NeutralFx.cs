namespace Kelvo.Sim;

/// <summary>What several neutral items ask about their carrier's surroundings.</summary>
public static class NeutralFx
{
    public static bool InWater(Unit unit) => MapWater.InWater(unit.Position);

    /// <summary>How many heroes and illusions of the other side the unit's own side sees around it.</summary>
    public static int VisibleEnemyHeroes(Unit owner, float radius)
    {
        int count = 0;
        foreach (var unit in Unit.All)
        {
            if (unit.LooksLikeHero && unit.IsAlive && owner.IsEnemy(unit) && unit.Team != Team.Neutral
                && unit.WithinRadius(owner.Position, radius) && KelvoVision.Visible(unit, owner.Team))
            {
                count++;
            }
        }

        return count;
    }

    /// <summary>The enemy creatures around a unit that are out in the open, in a rented list.</summary>
    public static RentedList<Unit> SeenFoes(Unit owner, float radius)
    {
        var found = Area.Foes(owner, owner.Position, radius);
        for (int i = found.Count - 1; i >= 0; i--)
        {
            if (found[i].Invisible || !KelvoVision.Visible(found[i], owner.Team))
                found.RemoveAt(i);
        }

        return found;
    }

    /// <summary>What a bonus to the primary attribute adds to one attribute of a unit; a universal hero has its own amount.</summary>
    public static float PrimaryBonus(Unit unit, HeroAttribute attribute, float primary, float universal)
    {
        if (unit is not HeroUnit hero)
            return 0;
        if (hero.PrimaryAttribute == HeroAttribute.All)
            return universal;
        return hero.PrimaryAttribute == attribute ? primary : 0;
    }
}
