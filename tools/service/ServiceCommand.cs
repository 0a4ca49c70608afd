namespace Kelvo.Tools;

/// <summary>
/// Runs the stand-in for the online service until it is interrupted. In the short form a <see cref="Stagehand"/> hurries its servers,
/// and cues for it, such as "finish", can be typed.
/// </summary>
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
            bool shortForm = arguments.Has("short");
            using var service = new StandInService(folder, arguments.Number("port", DefaultPort), staged: shortForm);
            Console.WriteLine($"Listening. Put this into the settings.json of each game: \"{OnlineService.UrlKey}\": \"{service.Url}\"");
            if (shortForm)
                new Thread(() => PassCuesOn(service)) { IsBackground = true }.Start();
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

    private static void PassCuesOn(StandInService service)
    {
        while (Console.ReadLine() is { } cue)
        {
            foreach (var server in service.Servers.Where(server => server.Status is { Phase: "Match" } && !server.Child.Process.HasExited))
                server.Tell(cue);
        }
    }
}
