namespace Kelvo.Tools;

/// <summary>
/// Lets a script go through the menu and play matches with the mouse, offscreen and as fast as the machine allows. It fails when
/// anything is logged as an error, so it is also the test of the whole program.
/// </summary>
internal static class AutoplayCommand
{
    private const float FrameTime = 1f / 20f;

    /// <summary>Drawing is what takes the time without a graphics card, so only some frames are drawn.</summary>
    private const int FramesPerDrawing = 200;

    private const float LongestMatchMinutes = 90f;

    public static int Run(CommandLine arguments)
    {
        var options = LaunchOptions.Parse(arguments, "matches", "minutes", "shots", "network", "sandbox");
        using var host = new GameHost(options.Window with { Offscreen = true });
        AppInfo.DataFolder = Directory.CreateTempSubdirectory("marvessa-autoplay").FullName;
        var player = new ScriptedPlayer
        {
            Matches = arguments.Number("matches", 1),
            Minutes = arguments.Number("minutes", LongestMatchMinutes),
            MustFinish = !arguments.Has("minutes"),
            AutoPick = options.AutoPick,
            Sandbox = arguments.Has("sandbox"),
            Album = new Album(host, arguments.Text("shots") is { } folder ? OutputPath.Folder(folder) : null),
        };

        // The match runs faster than real time, and so must the network's clock.
        NetTime.Source = static () => Time.Unscaled;
        Settings.SetInt(LoopbackNet.SettingKey, arguments.Number("network", 0));
        try
        {
            AppFlow.Boot(options);
            new SceneObject("Autoplay").Add(player).Object.KeepAcrossScenes();
            while (!AppInfo.QuitRequested && !player.Done)
            {
                host.Step(FrameTime, draw: Time.Frame % FramesPerDrawing == 0);
                player.Album.Develop();
            }
        }
        finally
        {
            Scenes.Clear(includeKept: true);
            Directory.Delete(AppInfo.DataFolder, recursive: true);
        }

        Console.WriteLine($"errors: {Log.ErrorCount}");
        return Log.ErrorCount == 0 ? AppInfo.ExitCode : 1;
    }
}
