namespace Kelvo.Client;

/// <summary>A source of particles inside an effect template. The template's author supplies the drawing.</summary>
public abstract class KelvoFxEmitter : Component
{
    private const float LongestWait = 10;

    public bool Looping;
    public float StartDelay;
    public float Duration = 1;
    public float ParticleLifetime = 1;
    public int MaxParticles = 1000;

    /// <summary>Its particles would never die, so a release clears them.</summary>
    public bool Immortal;

    /// <summary>How long its particles are waited for once it has stopped.</summary>
    public float FadeTime => MathF.Min(ParticleLifetime, LongestWait);

    public float PlayTime => StartDelay + Duration + FadeTime;

    public abstract void Play();

    public abstract void StopEmitting();

    public abstract void Clear();
}

/// <summary>A part of an effect template that listens to control points.</summary>
public abstract class KelvoFxControl : Component
{
    /// <summary>The point that this part stands for.</summary>
    public int ControlPoint;

    public abstract void SetPoint(int index, Vector3 value);

    /// <summary>False while the point has not been set since the last reset.</summary>
    public abstract bool TryGetPoint(int index, out Vector3 value);

    public abstract void ResetPoints();

    /// <summary>Colours both ends of the part's line, if it draws one.</summary>
    public abstract void SetLineColor(Color color);
}

/// <summary>Marks a part of an effect template that plays only when the effect is released.</summary>
public sealed class KelvoFxEndCap : Component;

/// <summary>Says which control points of an effect template sit on which attachments of a unit.</summary>
public sealed class KelvoFxAttach : Component
{
    public Dictionary<int, string> Attachments { get; } = [];
}
