namespace Kelvo.Client;

/// <summary>
/// Sits on a thrown hook's effect and hides the hook in the caster's hand meanwhile. An effect made from a template draws only the chain,
/// so a copy of the hook flies at its end.
/// </summary>
public sealed class KelvoMeatHookModel : Component
{
    public const string EffectSuffix = "_meathook.qpcf";

    private const string DefaultPart = "righthook";
    private const string WeaponSlot = "weapon";
    private const int HookCp = 3;
    private const float MinTurnDistanceSquared = 0.01f;

    private static readonly Color ChainColor = new(0.85f, 0.85f, 0.85f);

    // Hidden as an object: the switch of its renderer belongs to the hex and the other states that hide the whole body.
    private SceneObject? handHook;
    private KelvoParticleControl? chain;
    private SceneObject? flying;
    private Mesh? baked;

    /// <summary>The name of the part that a hero in its present look throws.</summary>
    public static string HandPartOf(ClientEntity? caster) =>
        CosmeticsDef.For(caster?.Npc)?.PersonaOf(caster!.Appearance)?.Defaults.GetValueOrDefault(WeaponSlot).Part ?? DefaultPart;

    /// <summary>With <paramref name="hideOnly"/> the effect draws the hook itself.</summary>
    public void Init(SceneObject? casterView, bool hideOnly, string handPart = DefaultPart)
    {
        Clear();
        if (!hideOnly)
            PrepareChain();
        if (FindPart(casterView, hideOnly ? handPart : DefaultPart, allowPrefix: hideOnly) is not { } part)
            return;

        if (!hideOnly)
            flying = CopyOf(part);
        handHook = part.Object;
        handHook.SetActive(false);
    }

    public void Clear()
    {
        if (Exists(handHook))
            handHook.SetActive(true);
        flying?.Destroy();
        baked?.Dispose();
        handHook = null;
        chain = null;
        flying = null;
        baked = null;
    }

    protected override void OnLateFrame()
    {
        if (!Exists(flying) || chain is null || !chain.TryGetPoint(HookCp, out var point))
            return;

        flying.SetActive(true);
        flying.Position = point;
        var outward = (point - Object.Position).Flat();
        if (outward.LengthSquared() > MinTurnDistanceSquared)
            flying.Rotation = Maths.LookRotation(outward);
    }

    protected override void OnDisable() => Clear();

    /// <summary>A prefix is the name of a model and a dot before the name of its part.</summary>
    private static Renderer? FindPart(SceneObject? view, string name, bool allowPrefix)
    {
        using var renderers = RentedList<Renderer>.Rent();
        view?.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
        {
            var own = renderer.Object.Name.AsSpan();
            if (own.EndsWith(name) && (own.Length == name.Length || (allowPrefix && own[^(name.Length + 1)] == '.')))
                return renderer;
        }

        return null;
    }

    private void PrepareChain()
    {
        chain = Object.GetInChildren<KelvoParticleControl>(includeInactive: true);
        chain?.Line?.Color = ChainColor;
        using var emitters = RentedList<KelvoFxEmitter>.Rent();
        Object.GetAllInChildren(emitters, includeInactive: true);
        foreach (var blur in emitters.Where(static emitter => emitter.Object.Name.Contains("blur")))
        {
            blur.StopEmitting();
            blur.Clear();
            blur.Object.SetActive(false);
        }
    }

    private SceneObject CopyOf(Renderer part)
    {
        baked = (part as SkinnedMeshRenderer)?.BakeMesh();
        var copy = new SceneObject("meat_hook_flying", part.Object.Position, part.Object.Rotation, active: false)
        {
            LocalScale = part.Object.LossyScale,
            Layer = part.Object.Layer,
        };
        copy.Add(new MeshRenderer { Mesh = baked ?? part.Mesh, Materials = part.Materials });
        return copy;
    }
}
