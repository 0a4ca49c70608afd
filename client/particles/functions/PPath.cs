/*
 * Builds a quadratic curve from two control points of a particle system and samples it. Points
 * works out the start, middle and end, and At passes them on to Bezier. A caller that places many
 * particles on one curve can call Points once and Bezier for each of them.
 */
namespace Kelvo.Client.Particles;

/// <summary>A quadratic Bézier path between two control points.</summary>
internal readonly record struct PPath(
    int StartCp, int EndCp, int BulgeControl, float Bulge, float MidPoint, Vector3 StartOffset, Vector3 MidOffset, Vector3 EndOffset)
{
    private const int BulgeAlongEnd = 2;

    public static PPath Read(Kv kv) => new(
        kv.Int("m_nStartControlPointNumber"),
        kv.Int("m_nEndControlPointNumber"),
        kv.Int("m_nBulgeControl"),
        kv.Float("m_flBulge"),
        kv.Float("m_flMidPoint", 0.5f),
        kv.Vec3("m_vStartPointOffset"),
        kv.Vec3("m_vMidPointOffset"),
        kv.Vec3("m_vEndOffset"));

    public static Vector3 Bezier(Vector3 start, Vector3 mid, Vector3 end, float t)
    {
        t = PMath.Clamp01(t);
        // The middle only attracts the curve: with start 0, middle 10 and end 0, t = 0.5 gives 5,
        // not 10.
        return PMath.Lerp(PMath.Lerp(start, mid, t), PMath.Lerp(mid, end, t), t);
    }

    public PPath Between(int startCp, int endCp) => this with { StartCp = startCp, EndCp = endCp };

    public Vector3 At(PSystem s, int randomKey, int salt, float t)
    {
        Points(s, randomKey, salt, out var start, out var mid, out var end);
        return Bezier(start, mid, end, t);
    }

    public void Points(PSystem s, int randomKey, int salt, out Vector3 start, out Vector3 mid, out Vector3 end)
    {
        start = s.Cp(StartCp).TransformPoint(StartOffset);
        end = s.Cp(EndCp).TransformPoint(EndOffset);
        mid = PMath.Lerp(start, end, PMath.Clamp01(MidPoint)) + MidOffset;
        if (BulgeControl == 0)
        {
            // The same key and salt give the same bow, so a key per system keeps its particles on
            // one curve.
            mid += (2 * PRandom.Hash3(randomKey, salt + 21) - Vector3.One) * Bulge;
            return;
        }

        // The path bows along a point's forward axis: most where that lies across it, not at all where it runs along.
        var forward = PMath.SafeNormalize(s.Cp(BulgeControl == BulgeAlongEnd ? EndCp : StartCp).Fwd);
        var span = end - start;
        // A span of 10 straight across the axis bows by 10 times Bulge, one at 45 degrees by 10 -
        // 7.07 = 2.93 times.
        mid += forward * ((span.Length() - MathF.Abs(Vector3.Dot(span, forward))) * Bulge);
    }
}
