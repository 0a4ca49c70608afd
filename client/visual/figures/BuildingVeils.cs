namespace Kelvo.Client;

/// <summary>
/// Draws a building thinly over the heroes whom it hides. Heroes show through everything, and without this they would seem to stand on
/// its roof.
/// </summary>
internal sealed class BuildingVeils : Component
{
    public const string ShaderName = "Kelvo/BuildingVeil";
    public const string Keyword = "VEIL";

    private const float ChestHeight = 1.5f;

    private readonly Material veil = new(ShaderName);
    private readonly List<Vector3> chests = [];

    protected override void OnCreate() => veil.EnableKeyword(Keyword);

    protected override void OnLateFrame()
    {
        if (Camera.Main is not { } camera)
            return;

        chests.Clear();
        foreach (var unit in ClientWorld.All)
        {
            if (unit is { MarkedAsHero: true, Visible: true, Alive: true })
                chests.Add(unit.ViewPos + Vector3.UnitY * ChestHeight);
        }

        foreach (var unit in ClientWorld.All)
        {
            if (unit is { Kind: EntityKind.Building, Alive: true, View: { } view } && view.Get<MeshRenderer>() is { } shell
                && HidesHero(shell.Bounds, camera.Object.Position))
                Draw(view);
        }
    }

    private bool HidesHero(Bounds building, Vector3 eye)
    {
        foreach (var chest in chests)
        {
            if (IsBetween(building, chest, eye))
                return true;
        }

        return false;
    }

    /// <summary>Whether the line of sight passes through the upright cylinder in a box.</summary>
    private static bool IsBetween(Bounds box, Vector3 seen, Vector3 eye)
    {
        var sight = eye - seen;
        float along = Vector3.Dot((box.Center - seen).Flat(), sight) / sight.Flat().LengthSquared();
        var nearest = seen + sight * along;
        return along is > 0 and < 1 && nearest.Y < box.Max.Y && (nearest - box.Center).Flat().Length() < box.Extents.X;
    }

    private void Draw(SceneObject view)
    {
        using var parts = RentedList<MeshRenderer>.Rent();
        view.GetAllInChildren(parts, includeInactive: false);
        foreach (var part in parts)
        {
            if (part is { Enabled: true, Mesh: { } mesh } && part.Material?.Shader == WorldProps.Solid.Shader)
                Graphics.Draw(mesh, part.Object.LocalToWorld, veil, new DrawOptions { Bounds = part.Bounds });
        }
    }
}
