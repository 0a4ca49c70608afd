namespace Kelvo.Ui;

/// <summary>Pings on a map: rings that grow and fade three times.</summary>
public sealed class HudPingMarks : UiComponent
{
    private const float Life = 3.6f;
    private const float Period = 1.2f;

    private readonly List<(Image Ring, float Born)> marks = [];
    private float size;

    public static HudPingMarks Attach(UiRect map, float size) => map.Object.Add(new HudPingMarks { size = size });

    public void Show(Vector3 world, Color color)
    {
        var ring = MobileUi.Img(Rect, "Ping", "ring", color);
        MobileUi.Center(ring.Rect, size, size).SetAnchor(HudMinimap.Fraction(world));
        marks.Add((ring, Time.Unscaled));
    }

    protected override void OnFrame()
    {
        for (int i = marks.Count - 1; i >= 0; i--)
        {
            var (ring, born) = marks[i];
            float age = Time.Unscaled - born;
            if (age > Life || !Exists(ring))
            {
                ring.Object.Destroy();
                marks.RemoveAt(i);
                continue;
            }
            float phase = age % Period / Period;
            ring.Rect.SetScale(0.4f + 2.2f * phase);
            ring.Color = ring.Color.WithAlpha(1 - phase);
        }
    }
}
