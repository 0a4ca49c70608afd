/*
 * Listens to the first KelvoAnimator found at or below its object and acts on the particle and
 * sound events that carry keys. The subscription lasts from OnCreate to OnDestroy, and the
 * renderer list stays as it was until FindRenderers runs again.
 */
namespace Kelvo.Client;

/// <summary>Turns the animation events of a view into effects and sounds, as long as the view is on screen.</summary>
public sealed class KelvoAnimEvents : Component
{
    private readonly List<Renderer> renderers = [];

    private KelvoAnimator? anim;

    /// <summary>
    /// Renderers can be destroyed after the list was filled, so each is checked before it is read.
    /// </summary>
    public bool Visible => renderers.Exists(static renderer => Exists(renderer) && renderer.WasVisible);

    public void OnEvent(string eventClass, Json? keys)
    {
        if (keys is null || !Visible)
            return;

        switch (eventClass)
        {
            case "AE_CL_CREATE_PARTICLE_EFFECT" or "AE_CL_CREATE_PARTICLE_EFFECT_CFG":
                CreateEffect(keys);
                break;
            case "AE_CL_PLAYSOUND":
                KelvoSound.Play(keys.Str("name") ?? "", Object.Position, Object, false);
                break;
        }
    }

    /// <summary>To be called when the view has got other renderers.</summary>
    public void FindRenderers()
    {
        renderers.Clear();
        Object.GetAllInChildren(renderers);
    }

    protected override void OnCreate()
    {
        anim = Object.GetInChildren<KelvoAnimator>();
        FindRenderers();
        anim?.OnAnimEvent += OnEvent;
    }

    protected override void OnDestroy() => anim?.OnAnimEvent -= OnEvent;

    private void CreateEffect(Json keys)
    {
        string attachType = keys.Str("config") ?? keys.Str("attach_type") ?? "";
        // An explicit attachment name wins; otherwise a type such as "attach_hitloc" serves as the
        // name.
        string? attachment = keys.Str("attachment") ?? (attachType.StartsWith("attach_") ? attachType : null);
        // Attachment gives null for a missing or unknown name, and the effect then sits on the
        // view itself.
        var anchor = anim?.Attachment(attachment) ?? Object;
        KelvoFx.Create(keys.Str("name") ?? "", anchor.Position, Object.Rotation, keys.Bool("detach_from_owner") ? null : anchor);
    }
}
