namespace Kelvo.Engine;

/// <summary>How the window opens. Offscreen is also what a machine without a display gets.</summary>
public sealed record HostOptions(int Width = 1600, int Height = 900, bool Offscreen = false, string Title = AppInfo.Name);

/// <summary>
/// Owns the window and runs the frames: input, components, drawing. <see cref="Run"/> follows the clock; <see cref="Step"/> runs one
/// frame of any length, for scripts, tests and pictures. There is one host at a time, used from the thread that made it.
/// </summary>
public sealed class GameHost : IDisposable
{
    public const float DefaultDelta = 1f / 60;

    private const int HiddenFrameRate = 30;

    // Sleeping overshoots by about this much, so the rest of a frame's wait is spent awake.
    private const double SleepMargin = 0.002;

    /// <exception cref="NoGraphicsException">The machine has no usable OpenGL.</exception>
    public GameHost(HostOptions options)
    {
        if (Current is not null)
            throw new InvalidOperationException("A host is already open.");

        Window = new Window(options);
        Current = this;
    }

    /// <summary>The system takes the display away and ends the process as soon as this has been heard: save what must last.</summary>
    public event Action? Lost;

    public static GameHost? Current { get; private set; }

    public bool IsOffscreen => Window.IsOffscreen;

    /// <summary>The last frame's time in the components.</summary>
    public double UpdateMilliseconds { get; private set; }

    /// <summary>The last drawn frame's time for issuing its draws, without the wait for the display.</summary>
    public double RenderMilliseconds { get; private set; }

    internal Window Window { get; }

    /// <summary>Runs frames until the window is closed or <see cref="AppInfo.Quit"/> is called.</summary>
    public void Run()
    {
        double frameStart = Clock.Seconds - DefaultDelta;
        while (!AppInfo.QuitRequested)
        {
            double now = Clock.Seconds;
            Step((float)(now - frameStart), draw: !Window.IsHidden);
            frameStart = now;
            WaitOutFrame(frameStart, FrameRateLimit());
        }
    }

    public void Step(float delta = DefaultDelta, bool draw = true)
    {
        Update(delta);
        if (draw)
        {
            Render();
            FrameProbe.Enter(typeof(GameHost));
            Window.Present();
        }
    }

    /// <summary>Runs frames of equal length without drawing them.</summary>
    public void Advance(float seconds, float delta = DefaultDelta)
    {
        for (int frames = Maths.RoundAway(seconds / delta); frames > 0; frames--)
            Step(delta, draw: false);
    }

    /// <summary>Draws the present frame again, without letting time pass, and reads it back.</summary>
    public Picture Capture()
    {
        Render();
        var picture = Viewport.Read(null);
        picture.MakeOpaque();
        return picture;
    }

    /// <summary>Shows a picture resource in the title bar and the task bar.</summary>
    public void SetIcon(string path)
    {
        if (Resources.Load<Picture>(path) is not { } icon)
            return;

        Window.SetIcon(icon);
        Resources.Unload(icon);
    }

    public void Screenshot(string pngPath) => Capture().Save(pngPath);

    public void Dispose()
    {
        if (Current != this)
            return;

        // A window on the screen closes with the program. Tests and tools open one host after another.
        if (IsOffscreen)
            GpuOnly.ReadAllBack();

        Current = null;
        Viewport.Reset();
        Window.Dispose();
    }

    internal void ReportLoss() => Lost?.Invoke();

    private static void WaitOutFrame(double frameStart, float frameRate)
    {
        double end = frameRate > 0 ? frameStart + 1.0 / frameRate : 0;
        for (double left; (left = end - Clock.Seconds) > 0;)
            Thread.Sleep(TimeSpan.FromSeconds(Math.Max(0, left - SleepMargin)));
    }

    /// <summary>
    /// While the display sets the pace, the limit stays a little above it: two clocks of the same rate would drop frames.
    /// </summary>
    private float FrameRateLimit()
    {
        const float Leeway = 1.1f;
        int target = Screen.TargetFrameRate;
        bool displayPaces = Screen.VerticalSync && Window.CurrentMode?.RefreshRate is > 0 and var rate && rate < target * Leeway;
        if (Window.IsHidden)
            return HiddenFrameRate;

        return displayPaces ? target * Leeway : target;
    }

    private void Update(float delta)
    {
        double started = Clock.Milliseconds;
        Window.ApplySettings();
        Window.PollEvents();
        if (Window.CloseRequested)
            AppInfo.Quit();

        Input.BeginFrame();
        FrameLoop.Run(delta);
        UpdateMilliseconds = Clock.Milliseconds - started;
    }

    private void Render()
    {
        double started = Clock.Milliseconds;
        if (IsOffscreen && (Viewport.Backbuffer?.Width, Viewport.Backbuffer?.Height) != (Screen.Width, Screen.Height))
        {
            Viewport.Backbuffer?.Dispose();
            Viewport.Backbuffer = new RenderTarget(Screen.Width, Screen.Height, depthBuffer: true) { Name = "Screen" };
        }

        GpuTimer.Begin();
        Graphics.RenderFrame();
        GpuTimer.End();
        RenderMilliseconds = Clock.Milliseconds - started;
    }
}
