namespace Kelvo.Client.Particles;

/// <summary>Shows a system that has particles, once a frame and after all systems have stepped.</summary>
public abstract class PRenderer : PFunction
{
    public virtual PSheet? Sheet => null;

    public abstract void Render(PSystem s, PRenderContext ctx);

    /// <summary>Makes ahead of time what the first draw would otherwise wait for.</summary>
    public virtual void Warm()
    {
    }
}

/// <summary>What a quad or a ribbon faces.</summary>
internal enum POrientation
{
    Screen,
    Upright,
    Flat,
    FacingNormal,
    UpAlongNormal,
    ThreeAngles,
}
