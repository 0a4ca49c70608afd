namespace Kelvo.Ui;

/// <summary>A mark on a health bar for every 250 health; every fourth is darker.</summary>
public sealed class HudBarTicks : Graphic
{
    private (int Count, float Max) marks;

    public void Set(float health, float max) => SetAndRebuild(ref marks, (HealthTrail.MarkerCount(health), max));

    protected override void BuildMesh(UiMesh mesh)
    {
        var area = Rect.Area;
        for (int i = 1; i <= marks.Count && i * HealthTrail.HealthPerMarker <= marks.Max; i++)
        {
            float x = area.X + area.Width * i * HealthTrail.HealthPerMarker / marks.Max;
            float alpha = i % HealthTrail.MajorEvery == 0 ? HealthTrail.MajorAlpha(marks.Max) : HealthTrail.MinorAlpha(marks.Max);
            if (alpha > 0f)
                mesh.AddQuad(new Vector2(x - 1f, area.Y), new Vector2(x + 1f, area.YMax), Color.Black.WithAlpha(alpha));
        }
    }
}
