namespace Kelvo.Client;

/// <summary>A small animated creature that <see cref="KelvoWorldParticles"/> shows while it is in view at its time of day.</summary>
public sealed class KelvoAmbientCreature : Component
{
    public bool Day;
    public bool Night;

    /// <summary>Shown in the fog of war too.</summary>
    public bool Fog;

    /// <summary>The clip that it loops.</summary>
    public string? Anim;

    public void Show(bool on)
    {
        if (Object.ActiveSelf == on)
            return;
        Object.SetActive(on);
        if (on)
            Object.GetInChildren<AnimationPlayer>()?.Restart(Anim, loop: true);
    }
}
