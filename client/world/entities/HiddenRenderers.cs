namespace Kelvo.Client;

/// <summary>The renderers switched off for one reason, so that exactly those come back when the reason ends.</summary>
internal sealed class HiddenRenderers
{
    private readonly List<Renderer> hidden = new(4);

    public bool Any => hidden.Count > 0;

    /// <summary>Switches off every renderer under the object that is still on.</summary>
    public void Hide(SceneObject root)
    {
        using var renderers = RentedList<Renderer>.Rent();
        root.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
        {
            if (renderer.Enabled)
                hidden.Add(renderer);
            renderer.Enabled = false;
        }
    }

    /// <summary>The box around a point and all that is hidden.</summary>
    public Bounds Bounds(Vector3 around)
    {
        var box = new Bounds(around, default);
        foreach (var renderer in hidden)
            box.Encapsulate(renderer.Bounds);
        return box;
    }

    public void Restore()
    {
        foreach (var renderer in hidden)
        {
            if (Exists(renderer))
                renderer.Enabled = true;
        }

        hidden.Clear();
    }
}
