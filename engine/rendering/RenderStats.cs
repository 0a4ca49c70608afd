namespace Kelvo.Engine;

/// <summary>What the last drawn frame asked of the GPU, shadow pass and interface included.</summary>
public static class RenderStats
{
    private static int draws;
    private static int triangles;
    private static int programSwitches;

    public static int Draws { get; private set; }

    public static int Triangles { get; private set; }

    public static int ProgramSwitches { get; private set; }

    /// <summary>The number of frames drawn so far.</summary>
    public static int Frames { get; private set; }

    internal static int LastDrawnFrame { get; private set; } = int.MinValue;

    internal static void CountDraw(int triangleCount)
    {
        draws++;
        triangles += triangleCount;
    }

    internal static void CountProgramSwitch() => programSwitches++;

    internal static void EndFrame()
    {
        Draws = draws;
        Triangles = triangles;
        ProgramSwitches = programSwitches;
        programSwitches = 0;
        draws = 0;
        triangles = 0;
        Frames++;
        LastDrawnFrame = Time.Frame;
    }
}
