namespace Kelvo.Client;

/// <summary>A scene object that shows one entity after another, and every way in which they change its look.</summary>
internal sealed class EntityView
{
    // Room for the effects and sounds that hang on a unit in a fight.
    private const int RoomOnRoot = 32;
    private const int RoomOverhead = 8;

    private readonly List<(Renderer Renderer, Material[] Materials, bool Enabled, bool Active)> asMade = [];
    private readonly (Quaternion Rotation, Vector3 Scale) pose;
    private readonly int ownComponents;
    private readonly ParticleEntity particleEntity;

    public EntityView(SceneObject root, ViewModel? model = null)
    {
        Root = root;
        Model = model;
        pose = (root.LocalRotation, root.LocalScale);
        Anim = model is null ? null : root.GetInChildren<KelvoAnimator>();
        if (Anim is not null)
        {
            root.Add<KelvoAnimEvents>();
            Anim.OnAnimEvent += (eventClass, _) => Footsteps.OnEvent(eventClass, Owner);
        }

        Overlays = model is { Hero: true } ? new HeroOverlays(root) : null;
        Overhead = new SceneObject("overhead", root);
        Overhead.ReserveChildren(RoomOverhead);
        root.ReserveChildren(RoomOnRoot);
        Fading = new ViewFade(root);
        Status = new StatusLook(root);
        Ambient = new AmbientEffects(root);
        particleEntity = ParticleEntity.Of(root, Anim)!;
        ownComponents = root.Components.Count;

        using var renderers = RentedList<Renderer>.Rent();
        root.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            asMade.Add((renderer, renderer.Materials, renderer.Enabled, renderer.Object.ActiveSelf));
        if (model is not null)
            RehearseLooks();
    }

    public SceneObject Root { get; }

    /// <summary>What it was made from. Null when it is of no use to another entity: it belongs to the map, or was dressed.</summary>
    public ViewModel? Model { get; private set; }

    public ClientEntity? Owner { get; set; }

    public KelvoAnimator? Anim { get; }

    public SceneObject Overhead { get; }

    public HeroOverlays? Overlays { get; private set; }

    public AmbientEffects Ambient { get; }

    public ViewFade Fading { get; private set; }

    public StatusLook Status { get; private set; }

    public HiddenRenderers Wrecked { get; } = new();

    public HiddenRenderers BehindSwap { get; } = new();

    public HiddenRenderers NotDrawn { get; } = new();

    /// <summary>To be called when cosmetic items have changed what the view consists of.</summary>
    public void OnDressed()
    {
        Model = null;
        Root.Get<KelvoAnimEvents>()?.FindRenderers();
        if (Overlays is not null)
        {
            Overlays.Destroy();
            Overlays = new HeroOverlays(Root);
        }

        Fading = new ViewFade(Root);
        Status = new StatusLook(Root);
    }

    /// <summary>Switches the view off and makes it as it was made. What hung on it ends, and what followed it lets go.</summary>
    public void Reset()
    {
        Ambient.Stop();
        Status.Drop();
        Root.SetActive(false);
        KelvoFx.Detach(particleEntity);
        KelvoSound.Detach(Root);
        while (Root.Components.Count > ownComponents)
            Root.Components[^1].Destroy();

        ResetRenderers();
        Anim?.Rewind();
        Root.SetParent(null);
        Root.LocalPosition = Vector3.Zero;
        Root.LocalRotation = pose.Rotation;
        Root.LocalScale = pose.Scale;
        Owner = null;
    }

    /// <summary>Goes through every look once, so that the memory for them is there when a fight asks for one.</summary>
    private void RehearseLooks()
    {
        Fading.Set(0);
        Status.Rehearse();
        ResetRenderers();
    }

    private void ResetRenderers()
    {
        Fading.Set(1);
        NotDrawn.Restore();
        BehindSwap.Restore();
        Wrecked.Restore();
        foreach (var (renderer, materials, enabled, active) in asMade)
        {
            renderer.Materials = materials;
            renderer.Enabled = enabled;
            renderer.SetBlock(null);
            if (renderer.Object != Root)
                renderer.Object.SetActive(active);
        }
    }
}
