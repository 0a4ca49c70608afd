namespace Kelvo.Content;

public sealed partial class Dresser
{
    private const double CliffSpacing = 58;
    private const int CliffVariants = 4;
    private const double CliffFootStep = 20;
    private const int WallBlocks = 7;
    private const double WallAboveSlope = 24;
    private const double WallAboveGround = 9;
    private const float WallThickness = 0.95f;
    private const int RampLogs = 6;
    private const int RampTreads = 11;
    private const int TreadBlocks = 5;
    private const double FrameBeamLength = 945;
    private const double FrameHalfThickness = 67;
    private const double StoneSpacing = 104;

    private void FaceCliffs()
    {
        for (int level = 1; level <= relief.TopLevel; level++)
        {
            var sheet = relief.Sheet(level);
            foreach (var station in new SheetCut(source.Grid, sheet).Stations(CliffSpacing))
            {
                if (playable.At(station) >= VisibleBeyondBoard || IsNearRamp(station, 26))
                    continue;
                var downhill = sheet.Outward(station);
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

    private void RaiseStones(RingShape circle)
    {
        int count = (int)(Math.Tau * circle.MiddleRadius / StoneSpacing);
        for (int k = 0; k < count; k++)
        {
            float yaw = 360f * k / count;
            var at = circle.Centre + MapPoint.FromYaw(yaw) * circle.MiddleRadius;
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
            if (ramp.Entry.Flag("paved"))
                LayTreads(ramp);
            else if (!source.CarriesLane(ramp))
                LayLogs(ramp);
        }
    }

    /// <summary>The wall follows the slope while that lies above the ground beside it, and then runs level along the notch.</summary>
    private void BuildRampWall(Ramp ramp, MapPoint outward)
    {
        var foot = ramp.Low + outward * ramp.HalfSpan;
        double TopAt(double along) => Math.Max(
            ramp.HeightAt(foot + ramp.Direction * along) + WallAboveSlope,
            Math.Min(relief.SheetHeightAt(foot + ramp.Direction * along + outward * 40), ramp.HighHeight) + WallAboveGround);

        double step = ramp.Length / WallBlocks;
        for (int k = 0; k < WallBlocks; k++)
        {
            double start = TopAt(k * step);
            double end = TopAt((k + 1) * step);
            double top = Math.Max((start + end) / 2, TopAt((k + 0.5) * step));
            double slope = Math.Min((end - start) / step, (ramp.HighHeight - ramp.LowHeight) / ramp.Length);
            var shape = Matrix4x4.CreateScale(WallThickness, 1, Metres(step));
            shape.M32 = Metres(slope * step);
            var place = (foot + ramp.Direction * ((k + 0.5) * step)).ToWorld(top);
            Put(Sided(ramp.High, "wall"), SceneryRole.Solid, shape * Maths.Trs(place, Maths.YawRotation(ramp.Direction.Yaw), Vector3.One));
        }

        foreach (double along in new[] { -8, ramp.Length + 20 })
        {
            var at = foot + ramp.Direction * along;
            var place = at.ToWorld(ramp.HeightAt(at));
            if (along < 0 && IsFord(ramp))
                Put(Sided(ramp.High, "ford_mark"), SceneryRole.Solid, place, FacingCamera + 35 * Math.Sign(outward.X), Vector3.One);
            else
                Put(Sided(ramp.High, "post"), SceneryRole.Solid, place, ramp.Direction.Yaw, Vector3.One);
        }
    }

    private void LayLogs(Ramp ramp)
    {
        for (int k = 0; k < RampLogs; k++)
        {
            var at = ramp.Low + ramp.Direction * (ramp.Length * (k + 0.5) / RampLogs);
            var length = new Vector3(Metres(ramp.Width - 70) * Between(0.94, 1), 1, 1);
            Put(Sided(ramp.High, "step"), SceneryRole.Backdrop, at.ToWorld(ramp.HeightAt(at)), ramp.Direction.Yaw + Between(-1.5, 1.5),
                length);
        }
    }

    /// <summary>Flat steps in courses of blocks. Feet follow the slope beneath, so the steps are many and low.</summary>
    private void LayTreads(Ramp ramp)
    {
        double depth = ramp.Length / RampTreads;
        double width = 2 * ramp.HalfSpan / TreadBlocks;
        for (int row = 0; row < RampTreads; row++)
        {
            var middle = ramp.Low + ramp.Direction * (depth * (row + 0.5));
            double top = ramp.HeightAt(middle + ramp.Direction * (depth / 2)) + 1;
            for (double left = -ramp.HalfSpan - row % 2 * width / 2; left < ramp.HalfSpan - 1; left += width)
            {
                double from = Math.Max(left, -ramp.HalfSpan);
                double to = Math.Min(left + width, ramp.HalfSpan);
                var place = (middle + ramp.Direction.Left * ((from + to) / 2)).ToWorld(top + Between(0, 1));
                Put(Sided(ramp.High, "tread"), SceneryRole.Solid, place, ramp.Direction.Yaw,
                    new Vector3(Metres(to - from), 1, Metres(depth)));
            }
        }
    }

    /// <summary>The wooden rim round the board, and the table that it stands on.</summary>
    private void BuildFrame()
    {
        double half = source.Root["scenery"]["trees"]["frameAt"].Number + FrameHalfThickness;
        int beams = (int)Math.Round(2 * half / FrameBeamLength);
        double length = 2 * half / beams;
        for (int yaw = 0; yaw < 360; yaw += 90)
        {
            var outward = MapPoint.FromYaw(yaw);
            for (int k = 0; k < beams; k++)
            {
                var start = outward * half + outward.Left * (k * length - half);
                var middle = start + outward.Left * (length / 2);
                double top = new[] { start, middle, start + outward.Left * length }.Max(relief.SheetHeightAt);
                Put("frame_beam", SceneryRole.Backdrop, middle.ToWorld(top), yaw, new Vector3(Metres(length), 1, 1));
                Put("frame_clasp", SceneryRole.Backdrop, start.ToWorld(top), yaw, Vector3.One);
            }

            Put("table", SceneryRole.Backdrop, (outward * half).ToWorld(0), yaw, Vector3.One);
        }
    }
}
