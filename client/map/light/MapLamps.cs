namespace Kelvo.Client;

/// <summary>Sums the light of all lamps, crystals and embers into one picture of the board, and redraws it when a building falls.</summary>
public sealed class MapLamps(Rect area) : Component
{
    private const int Size = 512;

    private readonly List<Lamp> lamps = [];
    private readonly Color32[] texels = new Color32[Size * Size];
    private readonly Texture picture = new(Size, Size) { Name = "Lamp light" };
    private bool dirty = true;

    /// <summary>Adds the lights of a model. With an owner they shine only while it, or the damaged model in its place, is drawn.</summary>
    public void Add(Glow[] glows, in Matrix4x4 place, SceneObject? owner = null)
    {
        foreach (var glow in glows)
            lamps.Add(new Lamp(glow with { Position = Vector3.Transform(glow.Position, place) }, owner));
        dirty = true;
    }

    protected override void OnLateFrame()
    {
        foreach (var lamp in lamps)
        {
            bool lit = lamp.Owner is null || IsDrawn(lamp.Owner);
            dirty |= lit != lamp.Lit;
            lamp.Lit = lit;
        }

        if (dirty)
            Redraw();
    }

    protected override void OnDestroy() => picture.Dispose();

    private static bool IsDrawn(SceneObject owner)
    {
        if (owner.Get<MeshRenderer>() is { IsActiveAndEnabled: true })
            return true;
        for (int i = 0; i < owner.Children.Count; i++)
        {
            if (IsDrawn(owner.Children[i]))
                return true;
        }

        return false;
    }

    private void Redraw()
    {
        dirty = false;
        Array.Clear(texels);
        foreach (var lamp in lamps.Where(lamp => lamp.Lit))
            Splat(lamp.Glow);
        picture.SetPixels<Color32>(texels);
        Shader.Globals.SetTexture("_KelvoGlowMap", picture);
    }

    /// <summary>The picture holds half the light, so that overlapping lamps have room.</summary>
    private void Splat(Glow glow)
    {
        float texelsPerMetre = Size / area.Width;
        var centre = (new Vector2(glow.Position.X, glow.Position.Z) - area.Min) * texelsPerMetre - new Vector2(0.5f);
        float reach = glow.Reach * texelsPerMetre;
        for (int y = Math.Max(0, (int)(centre.Y - reach)); y < Math.Min(Size, centre.Y + reach); y++)
        {
            for (int x = Math.Max(0, (int)(centre.X - reach)); x < Math.Min(Size, centre.X + reach); x++)
            {
                float nearness = Maths.Clamp01(1 - Vector2.Distance(centre, new Vector2(x, y)) / reach);
                texels[x + y * Size] += (Color)new Vector4(glow.Color * (glow.Strength * nearness * nearness / 2), 0);
            }
        }
    }

    private sealed record Lamp(Glow Glow, SceneObject? Owner)
    {
        public bool Lit { get; set; }
    }
}
