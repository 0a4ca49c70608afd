namespace Marvessa;

/// <summary>The game as a player starts it: a window, sound, settings, and menu and matches until the window is closed.</summary>
internal static class PlayCommand
{
    private const int Failure = 1;
    private const int UsageError = 2;

    public static int Run(string[] arguments)
    {
        using var notice = new FailureNotice();
        try
        {
            if (arguments is ["help" or "--help" or "-h"])
                return LaunchOptions.PrintUsage();

            Play(LaunchOptions.Parse(new CommandLine(arguments)));
        }
        catch (FormatException badArgument)
        {
            Console.Error.WriteLine($"{badArgument.Message} See --help.");
            return UsageError;
        }
        catch (Exception failure) when (failure is NoGraphicsException or GameDataException)
        {
            Log.Error($"[Bootstrap] {failure.Message}");
            AppInfo.Quit(Failure);
            KelvoCrashReport.OnQuit();
        }

        return AppInfo.ExitCode;
    }

    private static void Play(LaunchOptions options)
    {
        using var host = new GameHost(options.Window);
        if (host.IsOffscreen)
            throw new NoGraphicsException("Нет дисплея.");

        Shader.Require(Canvas.ShaderName);
        Shader.Require(Figure.ShaderName, skinned: true);
        host.SetIcon("Menu/kelvo_logo");
        AtomicFile.DeleteAbandonedDrafts(AppInfo.DataFolder);
        Settings.Open(Path.Combine(AppInfo.DataFolder, "settings.json"));
        Screen.Fullscreen = options.Fullscreen;
        AudioOutput.Open();
        using var signals = new QuitSignals();
        host.Lost += KelvoCrashReport.OnQuit;
        host.Lost += Settings.Save;
        host.Lost += MatchLog.Save;
        try
        {
            KelvoCrashReport.Boot();
            if (Resources.ReportMissing().Exists(static file => file.StartsWith(Shader.Folder)))
                throw new NoGraphicsException("Не хватает шейдеров: переустановите игру.");

            KelvoMemory.Boot();
            WifiLowLatency.Boot();
            AppFlow.Boot(options);
            host.Run();
            KelvoCrashReport.OnQuit();
        }
        finally
        {
            Scenes.Clear(includeKept: true);
            AudioOutput.Close();
            Settings.Save();
            MatchLog.Save();
        }
    }
}
