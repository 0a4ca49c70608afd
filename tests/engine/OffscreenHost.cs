namespace Kelvo.Engine.Tests;

/// <summary>For tests that need OpenGL.</summary>
internal static class OffscreenHost
{
    /// <summary>Skips the test on a machine without.</summary>
    public static GameHost Open(int width, int height)
    {
        try
        {
            return new GameHost(new HostOptions(width, height, Offscreen: true));
        }
        catch (NoGraphicsException failure)
        {
            throw new SkipException(failure.Message);
        }
    }
}
