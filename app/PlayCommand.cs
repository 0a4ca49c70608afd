namespace Marvessa;

/// <summary>The game as a player starts it: a window, sound, the player's settings, and matches until the window is closed.</summary>
internal static class PlayCommand
{
    public static int Run(CommandLine arguments)
    {
        LaunchOptions options = LaunchOptions.Parse(arguments);
        using var host = new GameHost(options.Window);
        if (host.IsOffscreen)
            throw new NoGraphicsException("Нет дисплея. Без него работают команды autoplay и gallery.");

        Settings.Open(Path.Combine(AppInfo.DataFolder, "settings.json"));
        Screen.Fullscreen = options.Fullscreen;
        AudioOutput.Open();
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
}
