namespace Kelvo.Client;

/// <summary>Leaves a ruin where its building stood, and lets the building's shell shudder, lean and sink into it.</summary>
public sealed class BuildingRuin(string buildingModel) : Component
{
    private const float SecondsPerMetreOfWidth = 0.19f;
    private const float ShudderShare = 0.3f;
    private const float ShudderMetres = 0.16f;
    private const float ShuddersPerSecond = 7;
    private const float LeanDegrees = 17;

    private MeshRenderer? ruin;
    private SceneObject? shell;
    private Vector3 size;
    private float fellAt;

    /// <summary>The box round the ruin, whose rubble may lie beyond the building.</summary>
    public Bounds Bounds => ruin?.Bounds ?? new Bounds(Object.Position, default);

    /// <summary>"living_tower2" and "living_barracks_melee" leave "living_tower_ruin" and "living_barracks_ruin".</summary>
    private string RuinModel => string.Join('_', buildingModel.Split('_').Take(2)).TrimEnd('1', '2', '3') + "_ruin";

    /// <param name="shownModel">The damaged form that the building had come to, if any.</param>
    public void Fall(bool animate, string? shownModel)
    {
        Clear();
        if (WorldProps.Models.ContainsKey(RuinModel))
            ruin = Place(RuinModel, Object.Parent);
        if (!animate)
            return;

        // Outside the map, which is about to bake its shadows without the building.
        var falling = Place(shownModel ?? buildingModel, parent: null);
        shell = falling.Object;
        size = falling.Bounds.Size;
        fellAt = Time.Now;
    }

    public void Clear()
    {
        ruin?.Object.Destroy();
        shell?.Destroy();
        ruin = null;
        shell = null;
    }

    protected override void OnFrame()
    {
        if (shell is null)
            return;

        float age = Time.Now - fellAt;
        float progress = age / (size.X * SecondsPerMetreOfWidth);
        float sunk = MathF.Pow(Maths.InverseLerp(ShudderShare, 1, progress), 2);
        float shudder = ShudderMetres * MathF.Sin(age * ShuddersPerSecond * MathF.Tau);
        shell.Position = Object.Position + new Vector3(shudder, -sunk * size.Y, 0);
        shell.Rotation = Object.Rotation * Maths.Euler(0, 0, LeanDegrees * MathF.Sqrt(sunk));
        if (progress < 1)
            return;

        shell.Destroy();
        shell = null;
    }

    // Not a child: whatever is drawn below a building keeps its lamp lit, and is hidden with it.
    private MeshRenderer Place(string model, SceneObject? parent) =>
        WorldProps.Show(model, new SceneObject(model, parent) { Position = Object.Position, Rotation = Object.Rotation });
}
