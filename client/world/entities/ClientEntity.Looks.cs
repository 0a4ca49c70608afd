namespace Kelvo.Client;

public sealed partial class ClientEntity
{
    private const string HexTemplate = "lion_frog";
    private const float InvisibleAlpha = 0.35f;
    private const float FadeTime = 0.25f;

    private readonly HiddenRenderers behindSwap = new();
    private readonly HiddenRenderers notDrawn = new();
    private SceneObject? swapped;
    private string? swapKey;
    private (string? Path, string? Key) modelOverride;
    private ViewFade? fading;
    private HeroOverlays? overlays;

    /// <summary>The opacity of the view: below 1 for invisible allies and translucent units.</summary>
    public float Fade { get; private set; } = 1;

    /// <summary>The template for a model path ("a/folder/file.ext" is "folder_file"), or null when there is none.</summary>
    private static string? SwapTemplate(string? path)
    {
        if (string.IsNullOrEmpty(path))
            return null;

        string? key = path.StartsWith("npc_", StringComparison.Ordinal) ? path
            : path.Split('/', '\\') is [.., var folder, var file] ? $"{folder}_{Path.GetFileNameWithoutExtension(file)}"
            : null;
        return UnitTemplates.Has(key) ? key : null;
    }

    // A corpse sinks into the ground, which would show it.
    private void UpdateOverlays()
    {
        if (LooksLikeHero)
            (overlays ??= new HeroOverlays(View!, GroundMarks.ColorOf(this))).Show(Alive && swapped == null && !notDrawn.Any, Fade >= 1);
    }

    private void UpdateNoDraw()
    {
        if (!Alive || !Has(EntityFlags.NoDraw))
            notDrawn.Restore();
        else if (!notDrawn.Any)
            notDrawn.Hide(View!);
    }

    private void UpdateSwap()
    {
        if (state.Model != modelOverride.Path)
            modelOverride = (state.Model, SwapTemplate(state.Model));
        string? wanted = Alive ? modelOverride.Key ?? (Has(EntityFlags.Hexed) ? HexTemplate : null) : null;
        if (wanted == swapKey)
            return;

        // Everything goes back to the plain body first, so that the ways of hiding it never undo each other.
        notDrawn.Restore();
        fading?.Set(1);
        fading = null;
        behindSwap.Restore();
        swapped?.Destroy();

        swapKey = wanted;
        var template = UnitTemplates.Get(wanted);
        if (template != null)
            behindSwap.Hide(View!);
        swapped = template?.Instantiate(View);
        Anim = swapped != null ? swapped.GetInChildren<KelvoAnimator>() : BodyAnim;
        Anim?.ResetPlayback();
        ForgetPlayback();
        PlayActivity();
    }

    private void UpdateFade(float dt)
    {
        bool invisibleAlly = Has(EntityFlags.Invisible) && Team == ClientWorld.LocalTeam && Kind != EntityKind.Ward;
        float target = Alive ? MathF.Min(invisibleAlly ? InvisibleAlpha : 1, 1 - state.Translucency) : 1;
        Fade = Maths.MoveTowards(Fade, target, dt * (1 - InvisibleAlpha) / FadeTime);
        if (Fade < 1)
            fading ??= new ViewFade(View!);
        fading?.Set(Fade);
    }
}
