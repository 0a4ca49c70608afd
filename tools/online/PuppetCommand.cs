namespace Kelvo.Tools;

/// <summary>The game without a window, at its real pace and with its own settings, in the hands of a <see cref="Puppet"/>.</summary>
internal static class PuppetCommand
{
    public const string Name = "puppet";

    private const double FrameSeconds = 1.0 / 20;

    public static int Run()
    {
        using var host = new GameHost(new HostOptions(1280, 720, Offscreen: true));
        using var signals = new QuitSignals();
        var album = new Album(host, AppInfo.DataFolder);
        Settings.Open(Path.Combine(AppInfo.DataFolder, "settings.json"));
        try
        {
            KelvoCrashReport.Boot();
            AppFlow.Boot(new LaunchOptions());
            new SceneObject(nameof(Puppet)).Add(new Puppet(album)).Object.KeepAcrossScenes();
            for (double previous = Clock.Seconds; !AppInfo.QuitRequested && Log.ErrorCount == 0;)
            {
                double start = Clock.Seconds;
                host.Step((float)(start - previous), draw: false);
                album.Develop();
                previous = start;
                Thread.Sleep(TimeSpan.FromSeconds(Math.Max(0, start + FrameSeconds - Clock.Seconds)));
            }
            KelvoCrashReport.OnQuit();
        }
        finally
        {
            Scenes.Clear(includeKept: true);
            Settings.Save();
        }
        return Log.ErrorCount == 0 ? 0 : 1;
    }
}
