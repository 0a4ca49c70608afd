namespace Kelvo.Client;

/// <summary>Shows a figure's body as a shape of one colour where a tree, a cliff or a building hides it.</summary>
internal static class Silhouette
{
    /// <summary>Returns the object that shows the shape, or null when the view has no figure.</summary>
    public static SceneObject? AddTo(SceneObject view, Color color)
    {
        if (view.GetInChildren<SkinnedMeshRenderer>() is not { } body)
            return null;

        var material = new Material("Kelvo/Silhouette");
        material.SetColor("_Color", color);
        return new SceneObject("silhouette", body.Object).Add(new SkinnedMeshRenderer
        {
            Mesh = body.Mesh,
            Material = material,
            Bones = body.Bones,
            BindPoses = body.BindPoses,
            LocalBounds = body.LocalBounds,
            CastShadows = false,
        }).Object;
    }
}
