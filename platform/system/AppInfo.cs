namespace Kelvo.Platform;

/// <summary>The running program: its version, its folder for lasting data, and its orderly end.</summary>
public static class AppInfo
{
    public const string Name = "Marvessa";

    public static string Version { get; } = typeof(AppInfo).Assembly.GetName().Version!.ToString(3);

    /// <summary>Where settings and history are kept: the user's data folder, or what MARVESSA_DATA names. It may not exist yet.</summary>
    public static string DataFolder { get; set; } = Environment.GetEnvironmentVariable("MARVESSA_DATA") is { Length: > 0 } chosen
        ? chosen
        : Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), Name);

    public static bool QuitRequested { get; private set; }

    public static int ExitCode { get; private set; }

    /// <summary>Asks the main loop to end after the current frame. The first failure's code is the one that is kept.</summary>
    public static void Quit(int exitCode = 0)
    {
        QuitRequested = true;
        if (ExitCode == 0)
            ExitCode = exitCode;
    }
}
