using System.Runtime.InteropServices;

namespace Kelvo.Client;

/// <summary>
/// What lies under the figures: a soft dark disc, so that nobody floats when there are no shadows, and for heroes, who may be on either
/// side, a ring that tells the own one from allies and enemies.
/// </summary>
public sealed class GroundMarks : Component
{
    public static readonly Color Own = Color.Hex(0xFFF6D0);

    private const float RingRadius = 0.76f;
    private const float HeroDiscRadius = 0.85f;
    private const float DiscPerHull = 1.3f;
    private const float SmallestDisc = 0.55f;
    private const float DiscOpacity = 0.45f;
    private const float DiscOpacityWithoutShadows = 0.65f;
    private const float SlopeProbe = 0.5f;

    /// <summary>Whom one may not hit is marked less than whom one may.</summary>
    private const float AllyStrength = 0.5f;

    // More than this between the probes is a cliff, not a ramp.
    private const float SteepestRise = 0.6f;

    private static readonly PropertyId ColorId = "_Color";
    private static readonly Color Ally = Color.Hex(0x5CF06A).WithAlpha(AllyStrength);
    private static readonly Color Enemy = Color.Hex(0xFF4030);
    private static readonly Color Shade = Color.Hex(0x141028);

    private readonly MarkBatch discs = new(ring: false);
    private readonly MarkBatch rings = new(ring: true);

    /// <summary>Like the health bars, it goes by the relation to the player and not by the side.</summary>
    public static Color ColorOf(ClientEntity hero)
    {
        if (hero.Id == ClientWorld.LocalHero)
            return Own;

        return hero.Team == ClientWorld.LocalTeam ? Ally : Enemy;
    }

    protected override void OnLateFrame()
    {
        float discOpacity = RenderSettings.ShadowDistance > 0 ? DiscOpacity : DiscOpacityWithoutShadows;
        foreach (var unit in ClientWorld.All)
        {
            if (unit is not { Visible: true, Alive: true, Anim: not null } || unit.Has(EntityFlags.NoDraw))
                continue;

            var ground = OnGround(unit.ViewPos);
            float radius = unit.LooksLikeHero
                ? HeroDiscRadius * unit.BaseScale
                : Math.Max(SmallestDisc * unit.BaseScale, KelvoUnits.U(unit.HullRadius) * DiscPerHull);
            discs.Add(ground, radius, Shade.WithAlpha(discOpacity * unit.Fade));
            if (unit.MarkedAsHero)
            {
                var color = ColorOf(unit);
                rings.Add(ground, RingRadius * unit.BaseScale, color.WithAlpha(color.A * unit.Fade));
            }
        }

        discs.Draw();
        rings.Draw();
    }

    /// <summary>Lays the x-y plane onto the slope below a point.</summary>
    private static Matrix4x4 OnGround(Vector3 point)
    {
        var center = KelvoHeight.Snap(point);
        return Matrix4x4.Create(Along(Vector3.UnitX), Along(Vector3.UnitZ), Vector4.UnitY, new Vector4(center, 1));

        Vector4 Along(Vector3 axis)
        {
            float rise =
                KelvoHeight.Sample(center + axis * SlopeProbe, center.Y) - KelvoHeight.Sample(center - axis * SlopeProbe, center.Y);
            return new Vector4(axis with { Y = Math.Abs(rise) < SteepestRise ? rise / (2 * SlopeProbe) : 0 }, 0);
        }
    }

    private sealed class MarkBatch
    {
        // Marks lie over the water, which would wash them out.
        private const int DiscQueue = 2460;
        private const int RoomForMarks = 256;

        private readonly Material material = new("Kelvo/GroundMark");
        private readonly MaterialBlock block = new();
        private readonly List<Matrix4x4> places = new(RoomForMarks);
        private readonly List<Vector4> colors = new(RoomForMarks);

        public MarkBatch(bool ring)
        {
            material.SetKeyword("RING", ring);
            material.Queue = ring ? DiscQueue + 1 : DiscQueue;
        }

        public void Add(in Matrix4x4 ground, float radius, Color color)
        {
            places.Add(Matrix4x4.CreateScale(radius) * ground);
            colors.Add(color);
        }

        public void Draw()
        {
            block.SetVectorArray(ColorId, CollectionsMarshal.AsSpan(colors));
            Graphics.DrawInstanced(Primitives.FullScreen, CollectionsMarshal.AsSpan(places), material, new DrawOptions { Block = block });
            places.Clear();
            colors.Clear();
        }
    }
}
