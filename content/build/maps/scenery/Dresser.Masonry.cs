/*
 * Builds the stone parts of the scenery: cliff faces, circle stones, ramp walls and steps.
 * FaceCliffs goes up level by level, sets a piece at each station, then raises the circles;
 * BuildRamps gives each ramp two walls and adds steps where no lane runs. The two meet at the
 * ramps, where the cliff stations closest to a ramp are left out and its wall takes over.
 */
namespace Kelvo.Content;

public sealed partial class Dresser
{
    private const double CliffSpacing = 52;
    private const int CliffVariants = 3;
    private const double CliffFootStep = 20;
    private const int WallBlocks = 7;
    private const double WallAboveSlope = 24;
    private const double WallAboveGround = 9;
    private const float WallThickness = 0.95f;
    private const double StepDepth = 54;
    private const double StepAboveGround = 1.5;
    private const double StepPieceWidth = 225;
    private const double StoneSpacing = 104;

    private void FaceCliffs()
    {
        for (int level = 1; level <= relief.TopLevel; level++)
        {
            var sheet = relief.Sheet(level);
            foreach (var station in CliffStations(new SheetCut(source.Grid.Grown(GroundMesher.OutskirtsCells), sheet)))
            {
                var downhill = sheet.Outward(station);
                // Where the next level's edge comes close, this level's piece moves 20 downhill,
                // so that the two faces do not share one place.
                bool carriesAnother = level < relief.TopLevel && relief.Sheet(level + 1).At(station) < CliffFootStep;
                var at = station + downhill * (carriesAnother ? CliffFootStep : 0);
                var role = playable.At(at) < ShadowsBeyondBoard ? SceneryRole.Solid : SceneryRole.Backdrop;
                var foot = at.ToWorld((level - 1) * source.LevelHeight);
                Put(AnyOf(Sided(at, "cliff"), CliffVariants), role, foot, downhill.Yaw + Between(-4, 4),
                    new Vector3(1, Between(0.97, 1.02), 1));
            }
        }

        foreach (var circle in relief.Circles)
            RaiseStones(circle);
    }

    /// <summary>Closer together where a cliff meets the wall of a ramp, so that the two touch.</summary>
    private IEnumerable<MapPoint> CliffStations(SheetCut cut) =>
        cut.Stations(CliffSpacing).Where(station => !IsNearRamp(station, CliffSpacing))
            .Concat(cut.Stations(CliffSpacing / 2).Where(station => IsNearRamp(station, CliffSpacing) && !IsNearRamp(station, 12)));

    private void RaiseStones(RingShape circle)
    {
        // Rounding down keeps the stones at least 104 apart along the circle: a middle radius of
        // 500 gives 30.
        int count = (int)(Math.Tau * circle.MiddleRadius / StoneSpacing);
        for (int k = 0; k < count; k++)
        {
            float yaw = 360f * k / count;
            var at = circle.Centre + MapPoint.FromYaw(yaw) * circle.MiddleRadius;
            // The ring's distance rises towards a mouth, so this also keeps stones out of the
            // openings and more than 36 from their sides. A ring no more than 72 wide gets none.
            if (circle.Covers(at, -36))
                Stand($"circle_stone{(k % 3 == 0 ? 0 : 1 + random.Next(2))}", SceneryRole.Solid, at, yaw + 180, Between(0.94, 1.08));
        }
    }

    private void BuildRamps()
    {
        foreach (var ramp in source.Ramps)
        {
            BuildRampWall(ramp, ramp.Direction.Left);
            BuildRampWall(ramp, ramp.Direction.Left * -1);
            if (!source.CarriesLane(ramp))
                LaySteps(ramp);
        }
    }

    /// <summary>The wall follows the slope while that lies above the ground beside it, and then runs level along the notch.</summary>
    private void BuildRampWall(Ramp ramp, MapPoint outward)
    {
        var foot = ramp.Low + outward * ramp.HalfSpan;
        // Over a slope at 100 with ground at 60 beside it the top is at 124. With ground at 300
        // and a ramp that ends at 200 it is 209, as the ground counts no higher than the ramp's
        // upper end.
        double TopAt(double along) => Math.Max(
            ramp.HeightAt(foot + ramp.Direction * along) + WallAboveSlope,
            Math.Min(relief.SheetHeightAt(foot + ramp.Direction * along + outward * 40), ramp.HighHeight) + WallAboveGround);

        double step = ramp.Length / WallBlocks;
        for (int k = 0; k < WallBlocks; k++)
        {
            double start = TopAt(k * step);
            double end = TopAt((k + 1) * step);
            double top = Math.Max((start + end) / 2, TopAt((k + 0.5) * step));
            // Where the top jumps from slope to notch, the block tilts no more steeply than the
            // ramp itself.
            double slope = Math.Min((end - start) / step, (ramp.HighHeight - ramp.LowHeight) / ramp.Length);
            var shape = Matrix4x4.CreateScale(WallThickness, 1, Metres(step));
            // M32 lifts points in proportion to their Z, a shear and not a turn, so the ends of a
            // block stay upright. It acts before the block is turned and placed.
            shape.M32 = Metres(slope * step);
            var place = (foot + ramp.Direction * ((k + 0.5) * step)).ToWorld(top);
            Put(Sided(ramp.High, "wall"), SceneryRole.Solid, shape * Maths.Trs(place, Maths.YawRotation(ramp.Direction.Yaw), Vector3.One));
        }

        foreach (double along in new[] { -8, ramp.Length + 20 })
        {
            var at = foot + ramp.Direction * along;
            var place = at.ToWorld(ramp.HeightAt(at));
            // The post before the foot is the one with a negative along, so a ford is marked at
            // its low end and keeps a plain post at the top.
            if (along < 0 && IsFord(ramp))
                Put(Sided(ramp.High, "ford_mark"), SceneryRole.Solid, place, FacingCamera + 35 * Math.Sign(outward.X), Vector3.One);
            else
                Put(Sided(ramp.High, "post"), SceneryRole.Solid, place, ramp.Direction.Yaw, Vector3.One);
        }
    }

    /// <summary>Feet follow the slope, so each step lies level with its middle.</summary>
    private void LaySteps(Ramp ramp)
    {
        // Rounding fits whole steps to the ramp: a length of 400 gives 7 strides of about 57, and
        // 8 rows because both ends get one.
        int steps = (int)Math.Round(ramp.Length / StepDepth);
        int pieces = (int)Math.Round(2 * ramp.HalfSpan / StepPieceWidth);
        for (int step = 0; step <= steps; step++)
        {
            var middle = ramp.Low + ramp.Direction * (ramp.Length * step / steps);
            double left = ramp.HalfSpan;
            for (int piece = 1; piece <= pieces; piece++)
            {
                // Each piece starts where the one before it ended, so a shifted joint leaves no
                // gap. A half span of 300 gives 3 pieces with joints near 100 and -100; the last
                // is not shifted and ends at -300.
                double right = ramp.HalfSpan * (1 - 2.0 * piece / pieces) + (piece < pieces ? Between(-55, 55) : 0);
                var at = middle + ramp.Direction.Left * ((left + right) / 2);
                Put(Sided(ramp.High, "step"), SceneryRole.Backdrop, at.ToWorld(ramp.HeightAt(at) + StepAboveGround), ramp.Direction.Yaw,
                    new Vector3(Metres(left - right), 1, Metres(ramp.Length / steps)));
                left = right;
            }
        }
    }
}
