namespace Kelvo.Ui;

/// <summary>The segments over an ability's button: one for each level, lit when it is learned.</summary>
public sealed class HudLevelArc : Graphic
{
    private const float Span = 220f;
    private const float Thickness = 0.055f;
    private const float Inset = 0.012f;
    private const float DegreesPerQuad = 4f;

    private (int Total, int Filled) levels;

    /// <summary>White that fades out towards both edges of the band, in place of anti-aliasing.</summary>
    private static Texture Soft => field ??= MakeSoft();

    protected override Texture MainTexture => Soft;

    public void Set(int total, int filled) => SetAndRebuild(ref levels, (total, filled));

    protected override void BuildMesh(UiMesh mesh)
    {
        float size = MathF.Min(Rect.Width, Rect.Height);
        float outer = size * (0.5f - Inset);
        float gap = (levels.Total < 7 ? 7f : 5f) * Maths.Rad2Deg / MathF.Max(outer, 1f);
        float segment = (Span - gap * (levels.Total - 1)) / levels.Total;
        for (int level = 0; level < levels.Total; level++)
        {
            var color = (level < levels.Filled ? MobileUi.LvlOn : MobileUi.LvlOff) * Color;
            AddSegment(mesh, 90f + Span / 2f - level * (segment + gap), segment, outer - Thickness * size, outer, color);
        }
    }

    private static Texture MakeSoft() =>
        HudTextures.Make("LevelArcSoft", 2, 16, static (_, v) => Color.White.WithAlpha(MathF.Min(v, 1f - v) / 0.22f));

    private void AddSegment(UiMesh mesh, float from, float length, float inner, float outer, Color color)
    {
        int steps = Math.Max(1, Maths.Ceil(length / DegreesPerQuad));
        for (int step = 0; step <= steps; step++)
        {
            (float sin, float cos) = MathF.SinCos((from - length * step / steps) * Maths.Deg2Rad);
            int first = mesh.AddVertex(Rect.Area.Center + new Vector2(cos, sin) * inner, color, new Vector2(0.5f, 0f));
            mesh.AddVertex(Rect.Area.Center + new Vector2(cos, sin) * outer, color, new Vector2(0.5f, 1f));
            if (step > 0)
                mesh.AddQuad(first - 2, first - 1, first + 1, first);
        }
    }
}
