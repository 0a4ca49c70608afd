using System.Runtime.InteropServices;

namespace Marvessa;

/// <summary>The game as a player starts it: a window, sound, the player's settings, and matches until the window is closed.</summary>
internal static class PlayCommand
{
    public static int Run(CommandLine arguments)
    {
        var options = LaunchOptions.Parse(arguments);
        using var host = new GameHost(options.Window);
        if (host.IsOffscreen)
            throw new NoGraphicsException("Нет дисплея.");

        Settings.Open(Path.Combine(AppInfo.DataFolder, "settings.json"));
        Screen.Fullscreen = options.Fullscreen;
        AudioOutput.Open();
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, QuitInOrder);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, QuitInOrder);
        try
        {
            AppFlow.Boot(options);
            host.Run();
        }
        finally
        {
            Scenes.Clear(includeKept: true);
            AudioOutput.Close();
            Settings.Save();
        }
        return AppInfo.ExitCode;
    }

    // A second signal is not held back, so that a program that hangs can still be ended.
    private static void QuitInOrder(PosixSignalContext signal)
    {
        signal.Cancel = !AppInfo.QuitRequested;
        AppInfo.Quit();
    }
}
