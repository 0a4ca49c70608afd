namespace Kelvo.Tools;

/// <summary>Runs the stand-in for the online service until it is interrupted.</summary>
internal static class ServiceCommand
{
    private const ushort DefaultPort = 8080;
    private const int PollMs = 200;

    public static int Run(CommandLine arguments)
    {
        using var signals = new QuitSignals();
        try
        {
            string folder = arguments.Text("folder") ?? Path.Combine(AppInfo.DataFolder, "service");
            using var service = new StandInService(folder, arguments.Number("port", DefaultPort));
            Console.WriteLine($"Listening. Put this into the settings.json of each game: \"{OnlineService.UrlKey}\": \"{service.Url}\"");
            while (!AppInfo.QuitRequested)
                Thread.Sleep(PollMs);
            return 0;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[Service] {failure.Message}");
            return 1;
        }
    }
}
