/*
 * Scatters bushes, rocks, grass, decor and animals over the map. StrewNature fills closed pockets
 * and crags and then covers the open ground through StrewOnFelt, StrewDecor follows the areas
 * listed in the map's source, and SettleWildlife places animals. Apart from the pockets, candidate
 * places come from Scatter.Over and those that fail a test are dropped; decor and wildlife share
 * Suits for that.
 */
namespace Kelvo.Content;

public sealed partial class Dresser
{
    private const double Million = 1_000_000;
    private const double WildlifeSpacing = 620;

    /// <summary>Where a kind of decor may stand.</summary>
    private enum Habitat
    {
        Land,
        Shallows,
        OpenWater,
        CircleFoot,
    }

    private void StrewNature()
    {
        foreach (var (i, j) in layout.Undergrowth.Positions().Where(cell => layout.Undergrowth[cell.I, cell.J]))
            Stand(AnyOf(Sided(source.Grid.Centre(i, j), "bush"), 2), SceneryRole.Dressing, source.Grid.Centre(i, j),
                scale: Between(1.2, 1.6));

        // The negative margin draws the crag in by 26, so its plants stay off its edge.
        foreach (var at in Crags.SelectMany(crag => Scatter.Over(new GrownShape(crag.Shape, -26), 66, Seed + 10)))
        {
            if (Marks.Tree.At(at) > 52)
                Stand(AnyOf(Sided(at, Chance(0.7) ? "bush" : "rock"), 2), SceneryRole.Dressing, at, scale: Between(0.9, 1.4));
        }

        var visible = new GrownShape(source.Playable, 300);
        foreach (var at in Scatter.Over(visible, 84, Seed + 4).Where(at => Marks.Tree.At(at) > 70 && IsPlainGround(at, 22)))
            StrewOnFelt(at);
    }

    /// <summary>Rocks and bushes keep to the edges of woods and cliffs, where they are in nobody's way; grass comes in patches.</summary>
    private void StrewOnFelt(MapPoint at)
    {
        // The 40 added to the cliff distance means that cliffs count up to 150 away and trees up
        // to 190.
        bool nearEdge = Math.Min(Marks.Tree.At(at), relief.DistanceToCliff(at) + 40) < 190 && Marks.Trail(at) > 110;
        bool stony = MapNoise.Value(at, 315, Seed + 5) > 0.68;
        bool lush = MapNoise.Value(at, 177, Seed + 6) > 0.6 || Marks.Road.At(at) < 70;
        bool onVerge = Marks.Road.At(at) is > 60 and < 235 && !IsInBase(at);
        double rocks = (stony, nearEdge || onVerge) switch
        {
            (true, true) => 0.45,
            (true, false) => 0.12,
            (false, true) => 0.035,
            _ => 0.004,
        };
        // Each branch is tried when those before it have failed. On ground that is neither stony
        // nor lush, away from edges and verges, rocks get 0.4%, grass 20% of the rest and flowers
        // 7% of what remains, about 5.6%. In a base the rock branch fails, but the place may still
        // get something else.
        if (Chance(rocks) && !IsInBase(at))
            Stand(AnyOf(Sided(at, "rock"), 2), SceneryRole.Dressing, at, scale: nearEdge ? Between(1, 1.6) : Between(0.75, 1.15));
        else if ((nearEdge && Chance(0.13)) || (onVerge && lush && Chance(0.14)))
            Stand(AnyOf(Sided(at, "bush"), 2), SceneryRole.Dressing, at, scale: Between(1, 1.5));
        else if (Chance(lush ? 0.85 : 0.2))
            Stand(Sided(at, "grass"), SceneryRole.GroundCover, at, scale: Between(1.05, 1.6));
        else if (Chance(0.07))
            Stand(Sided(at, "flowers"), SceneryRole.Decor, at, scale: Between(0.8, 1.2));
    }

    private void StrewDecor()
    {
        foreach (var area in source.Root["decor"].Items)
        {
            // A new kind needs a row here, and a new habitat a branch in Suits, where a habitat
            // that is not named falls to the circle test.
            var (model, habitat, role) = area["kind"].OneOf(
                ("reeds", ("reeds", Habitat.Shallows, SceneryRole.GroundCover)),
                ("lily pads", ("lily_pads", Habitat.OpenWater, SceneryRole.GroundCover)),
                ("standing stones", ("living_rock0", Habitat.CircleFoot, SceneryRole.Dressing)),
                ("berry bushes", ("living_bush0", Habitat.Land, SceneryRole.Dressing)),
                ("dry thorns", ("burnt_bush0", Habitat.Land, SceneryRole.Dressing)),
                ("boulders", ("living_rock1", Habitat.Land, SceneryRole.Dressing)),
                ("basalt stumps", ("burnt_rock1", Habitat.Land, SceneryRole.Dressing)),
                ("flower beds", ("flower_bed", Habitat.Land, SceneryRole.Dressing)),
                ("slag heaps", ("slag_heap", Habitat.Land, SceneryRole.Dressing)),
                ("ember cracks", ("burnt_flowers", Habitat.Land, SceneryRole.GroundCover)));

            // Shores and the feet of stones are thin strips of their areas, so more places are tried there.
            double density = area["perMillion"].Number * (habitat is Habitat.Shallows or Habitat.CircleFoot ? 6 : 0.5);
            // The spacing is the side of the square that one place gets: 20 per million on land is
            // halved to 10, which gives about 316. A density of 0 gives an infinite spacing, for
            // which Scatter.Over yields nothing. The seed is drawn from the shared random, so
            // earlier draws from it move the decor.
            foreach (var at in Scatter.Over(new GrownShape(area.Shape(), 40), Math.Sqrt(Million / density), random.Next()))
            {
                double height = habitat == Habitat.OpenWater ? source.Water.Surface : relief.SheetHeightAt(at);
                if (Suits(habitat, at))
                    Put(model, role, at.ToWorld(height), Between(0, 360), new Vector3(Between(0.8, 1.15)));
            }
        }
    }

    /// <summary>Animals keep off roads and trails, where they would be taken for units.</summary>
    private void SettleWildlife()
    {
        foreach (var at in Scatter.Over(source.Playable, WildlifeSpacing, Seed + 9))
        {
            // A place that is too near a ramp is not dropped here but goes on to the land test.
            if (relief.AboveWaterline(at) is > -260 and < -95 && !IsNearRamp(at, 260))
                Put("ducks", SceneryRole.Creature, at.ToWorld(source.Water.Surface), Between(0, 360), Vector3.One);
            else if (Suits(Habitat.Land, at) && Marks.Road.At(at) > 150 && Chance(0.4))
                Stand(at.IsLiving ? "hare" : "crow", SceneryRole.Creature, at, scale: 1.2f);
        }
    }

    /// <summary>
    /// Shallows run from 30 below the waterline to 5 above it. The last case takes the signed
    /// distance of a circle, a strip from 20 inside its edge to 16 outside, which follows the sides
    /// of the mouths too.
    /// </summary>
    private bool Suits(Habitat habitat, MapPoint at) => habitat switch
    {
        Habitat.Land => IsPlainGround(at, 60) && Marks.Tree.At(at) > 90 && Marks.Trail(at) > 110,
        Habitat.Shallows => relief.AboveWaterline(at) is > -30 and < 5 && !IsNearRamp(at, 90),
        Habitat.OpenWater => relief.AboveWaterline(at) is > -170 and < -55 && !IsNearRamp(at, 200),
        _ => relief.Circles.Any(circle => circle.Distance(at) is > -20 and < 16),
    };
}
