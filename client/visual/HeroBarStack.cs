using System.Runtime.InteropServices;

namespace Kelvo.Client;

/// <summary>
/// Arranges the health bars of heroes who stand close together: the lowest on the screen stays at its place, and each other one rises
/// above those that it would cross.
/// </summary>
internal sealed class HeroBarStack(Vector2 barSize)
{
    private const int RoomForBars = 64;

    /// <summary>In metres; a bar in view can still have its middle beside the camera.</summary>
    private const float Nearest = 1;

    private readonly List<Bar> bars = new(RoomForBars);

    public ReadOnlySpan<Bar> Bars => CollectionsMarshal.AsSpan(bars);

    public void Clear() => bars.Clear();

    public void Add(ClientEntity hero, Vector3 anchor, in Matrix4x4 view)
    {
        var seen = Vector3.Transform(anchor, view);
        float distance = MathF.Max(-seen.Z, Nearest);
        var place = seen.AsVector2() / distance;
        int index = bars.Count;
        while (index > 0 && bars[index - 1].Place.Y > place.Y)
            index--;

        bars.Insert(index, new Bar(hero, anchor, place, distance));
    }

    /// <summary>Bars glide to their places, as heroes may change theirs suddenly.</summary>
    public void Arrange(Vector3 up, float dt)
    {
        const float GlidingSpeed = 4;
        var all = CollectionsMarshal.AsSpan(bars);
        for (int i = 0; i < all.Length; i++)
        {
            ref var bar = ref all[i];
            float free = FreeHeight(bar, all[..i]);
            float rise = (free - bar.Place.Y) * bar.Distance;
            bar.Place.Y = free;
            bar.Hero.BarRise = Maths.MoveTowards(bar.Hero.BarRise, rise, GlidingSpeed * dt);
            bar.Anchor += up * bar.Hero.BarRise;
        }
    }

    private float FreeHeight(in Bar bar, ReadOnlySpan<Bar> placed)
    {
        var size = barSize / bar.Distance;
        float height = bar.Place.Y;
        bool moved;
        do
        {
            moved = false;
            foreach (ref readonly var other in placed)
            {
                if (MathF.Abs(other.Place.X - bar.Place.X) >= size.X || MathF.Abs(other.Place.Y - height) >= size.Y * 0.99f)
                    continue;

                height = other.Place.Y + size.Y;
                moved = true;
            }
        }
        while (moved);

        return height;
    }

    /// <summary>The place is where the camera sees the bar, a metre before it.</summary>
    public record struct Bar(ClientEntity Hero, Vector3 Anchor, Vector2 Place, float Distance)
    {
        public Vector2 Place = Place;
    }
}
