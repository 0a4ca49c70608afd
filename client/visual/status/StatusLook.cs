namespace Kelvo.Client;

/// <summary>The status effects of one view. A replaced effect goes on counting, below the present ones, until its end has played.</summary>
internal sealed class StatusLook
{
    private static readonly MaterialBlock block = new();

    private readonly SceneObject view;
    private readonly List<Renderer> renderers = [];
    private readonly List<FxHandle> ending = new(8);
    private (string? Path, FxHandle Effect) illusion;
    private (string? Path, FxHandle Effect) status;
    private bool written;

    public StatusLook(SceneObject view)
    {
        this.view = view;
        view.GetAllInChildren(renderers, includeInactive: true);
        renderers.RemoveAll(renderer => !StatusParameters.Supports(renderer.Material));
    }

    public void Update(string? illusionPath, string? statusPath)
    {
        Switch(ref illusion, illusionPath);
        Switch(ref status, statusPath);
        ending.RemoveAll(static effect => !effect.Live);
        bool active = ending.Count > 0 || illusion.Effect.Live || status.Effect.Live;
        if (!active && !written)
            return;

        var parameters = default(StatusParameters);
        foreach (var effect in ending)
            parameters.Read(effect);
        parameters.Read(illusion.Effect);
        parameters.Read(status.Effect);
        Write(parameters);
        written = active;
    }

    public void Drop()
    {
        illusion.Effect.Release(immediate: true);
        status.Effect.Release(immediate: true);
        ending.ForEach(effect => effect.Release(immediate: true));
        ending.Clear();
        if (written)
            Write(default);
        illusion = default;
        status = default;
        written = false;
    }

    /// <summary>Makes room for the parameters in the renderers' blocks, without changing the look.</summary>
    public void Rehearse() => Write(default);

    private void Switch(ref (string? Path, FxHandle Effect) slot, string? wanted)
    {
        if (slot.Path == wanted)
            return;

        slot.Effect.Release();
        ending.Add(slot.Effect);
        slot = (wanted, KelvoFx.Create(wanted, view.Position, Quaternion.Identity, view));
    }

    private void Write(in StatusParameters parameters)
    {
        foreach (var renderer in renderers)
        {
            renderer.GetBlock(block);
            parameters.Write(block, renderer.Material!);
            renderer.SetBlock(block);
        }
    }
}
