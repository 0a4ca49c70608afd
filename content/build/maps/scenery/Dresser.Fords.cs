/*
 * Dresses low ramps that carry a lane with stepping stones and lily pads. DressFords picks them
 * through IsFord, which the ramp walls also use for their end posts; both layers lie at the
 * water's surface and are kept to wet places by relief.AboveWaterline.
 */
namespace Kelvo.Content;

public sealed partial class Dresser
{
    private const double StoneStride = 92;
    private const double LongestCrossing = 1400;
    private const double LilySpacing = 105;

    private bool IsFord(Ramp ramp) => ramp.LowHeight < source.LevelHeight && source.CarriesLane(ramp);

    private void DressFords()
    {
        foreach (var ramp in source.Ramps.Where(IsFord))
        {
            LaySteppingStones(ramp);
            FloatLilies(ramp);
        }
    }

    /// <summary>Each bank lays one winding row across, on its own left; where the waves meet, the water stays plain.</summary>
    private void LaySteppingStones(Ramp ramp)
    {
        // The stones run from the foot against the ramp's direction, at 73.6, 165.6 and so on, at
        // most 15 of them. A place not more than 25 below the waterline is skipped, and the row
        // goes on beyond it.
        for (double along = StoneStride * 0.8; along < LongestCrossing; along += StoneStride)
        {
            double beside = ramp.Width * 0.36 + 34 * Math.Sin(along / 110);
            var at = ramp.Low - ramp.Direction * along + ramp.Direction.Left * (beside + Between(-10, 10));
            if (relief.AboveWaterline(at) < -25)
            {
                Put(Sided(ramp.High, "stepping_stone"), SceneryRole.Backdrop, at.ToWorld(source.Water.Surface), Between(0, 360),
                    new Vector3(Between(0.85, 1.15), 1, Between(0.85, 1.15)));
            }
        }
    }

    private void FloatLilies(Ramp ramp)
    {
        foreach (var at in Scatter.Over(new DiscShape(ramp.Low, ramp.Width * 1.5), LilySpacing, Seed + 8))
        {
            // Pads must also lie more than 40 beyond the ramp's half span, which leaves the
            // crossing itself free.
            bool inQuietWater = relief.AboveWaterline(at) is > -150 and < -40 && ramp.Beside(at) > ramp.HalfSpan + 40;
            if (inQuietWater && Chance(at.IsLiving ? 0.42 : 0.14))
                Put("lily_pads", SceneryRole.GroundCover, at.ToWorld(source.Water.Surface), Between(0, 360), new Vector3(Between(1, 1.4)));
        }
    }
}
