namespace Kelvo.Client;

public sealed partial class ClientEntity
{
    private const string HexTemplate = "lion_frog";
    private const float InvisibleAlpha = 0.35f;
    private const float FadeTime = 0.25f;

    private EntityView? swapped;
    private string? swapKey;
    private (string? Path, string? Key) modelOverride;

    /// <summary>The opacity of the view: below 1 for invisible allies and translucent units.</summary>
    public float Fade { get; private set; } = 1;

    /// <summary>The template for a model path ("a/folder/file.ext" is "folder_file"), or null when there is none.</summary>
    private static string? SwapTemplate(string? path)
    {
        if (string.IsNullOrEmpty(path))
            return null;

        string? key = path.Split('/', '\\') switch
        {
            _ when path.StartsWith("npc_", StringComparison.Ordinal) => path,
            [.., var folder, var file] => $"{folder}_{Path.GetFileNameWithoutExtension(file)}",
            _ => null,
        };
        return UnitTemplates.Has(key) ? key : null;
    }

    // A corpse sinks into the ground, which would show it.
    private void UpdateOverlays()
    {
        if ((swapped ?? body!).Overlays is not { } overlays)
            return;

        bool shown = MarkedAsHero && Alive && !body!.NotDrawn.Any;
        overlays.Show(shown, shown && MayBeHidden(ViewPos), GroundMarks.ColorOf(this));
    }

    /// <summary>Whether something tall may stand between a hero and the camera. Where it does, nobody can walk.</summary>
    private static bool MayBeHidden(Vector3 feet)
    {
        const float Beside = 3;
        const float InFront = 9;
        const float Step = 1.5f;
        if (Camera.Main is not { Pitch: > KelvoCameraRig.PitchNormal - 1 })
            return true;

        for (float x = -Beside; x <= Beside; x += Step)
        {
            for (float z = 0; z <= InFront; z += Step)
            {
                if (!KelvoNav.Walkable(feet + new Vector3(x, 0, -z)))
                    return true;
            }
        }

        return false;
    }

    private void UpdateNoDraw()
    {
        var notDrawn = body!.NotDrawn;
        bool wasHidden = notDrawn.Any;
        if (!Alive || !Has(EntityFlags.NoDraw))
            notDrawn.Restore();
        else if (!wasHidden)
            notDrawn.Hide(View!);

        if (belongsToMap && notDrawn.Any != wasHidden)
            Scenes.Find<KelvoMapShadows>()?.MarkDirty();
    }

    private void UpdateSwap(ViewPool pool)
    {
        if (state.Model != modelOverride.Path)
            modelOverride = (state.Model, SwapTemplate(state.Model));
        string? hex = Has(EntityFlags.Hexed) ? HexTemplate : null;
        string? wanted = Alive ? modelOverride.Key ?? hex : null;
        if (wanted == swapKey)
            return;

        EndSwap(pool);
        swapKey = wanted;
        if (UnitTemplates.Get(wanted) is { } template)
        {
            body!.Status.Drop();
            body.BehindSwap.Hide(View!);
            swapped = pool.Take(new ViewModel(template, Hero: true));
            swapped.Owner = this;
            swapped.Root.SetParent(View);
        }

        BodyAnim?.ResetPlayback();
        ForgetPlayback();
        PlayActivity();
    }

    // Everything goes back to the plain body, so that the ways of hiding it never undo each other.
    private void EndSwap(ViewPool pool)
    {
        body!.NotDrawn.Restore();
        body.BehindSwap.Restore();
        if (swapped is null)
            return;

        swapped.Root.SetParent(null);
        ParticleWorld.MoveOver(swapped.Root, View!);
        pool.Return(swapped);
        swapped = null;
    }

    private void UpdateFade(float dt)
    {
        bool invisibleAlly = Has(EntityFlags.Invisible) && Team == ClientWorld.LocalTeam && Kind != EntityKind.Ward;
        float most = invisibleAlly ? InvisibleAlpha : 1;
        if (IsInTheWay())
            most = 0;
        float target = Alive ? MathF.Min(most, 1 - state.Translucency) : 1;
        Fade = Maths.MoveTowards(Fade, target, dt * (1 - InvisibleAlpha) / FadeTime);
        body!.Fading.Set(Fade);
        swapped?.Fading.Set(Fade);
    }

    /// <summary>Whether the body hides the own hero from a camera that has come down to him, or stands around that camera.</summary>
    private bool IsInTheWay()
    {
        const float LowCamera = 4;
        const float HalfWidth = 1.8f;
        const float BesideHero = 0.1f;
        if (Camera.Main is not { Object.Position: var eye } || eye.Y - ViewPos.Y > LowCamera || ClientWorld.Me is not { } me || me == this)
            return false;

        var sight = (eye - me.ViewPos).Flat();
        var here = (ViewPos - me.ViewPos).Flat();
        float along = Vector3.Dot(here, sight) / sight.LengthSquared();
        return along > BesideHero && Vector3.Distance(here, sight * MathF.Min(along, 1)) < HalfWidth;
    }
}
