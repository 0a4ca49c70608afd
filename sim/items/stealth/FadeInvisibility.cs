namespace Kelvo.Sim;

/// <summary>Invisibility that sets in after a moment and then ends with the parent's next attack or cast.</summary>
public class FadeInvisibility(float fadeTime) : ItemModifier
{
    public bool Faded => SimTime.Now - StartTime >= fadeTime;

    public override bool Invisible => Faded;

    /// <summary>How far the fade has come, from nearly 0 to 1.</summary>
    protected float FadeLevel => fadeTime <= 0 ? 1 : Maths.Lerp(0.05f, 1, (SimTime.Now - StartTime) / fadeTime);

    public override void OnOwnerAction()
    {
        if (Faded)
            Destroy();
    }
}
