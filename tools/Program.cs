using Kelvo.Tools;

const int Failure = 1;
const int UsageError = 2;
const string Usage = """
    gallery                                 lists the figures, effects, places and screens
    gallery NAME [FILE.png] [--size WxH]    opens one of them in a window, or saves its picture
    autoplay [options]                      a script plays through the interface, without a window
      --matches N, --minutes N, --shots FOLDER, --network 1|2|3 (a simulated one, ever worse), and the game's own options;
      --sandbox goes from a hero's page to the sandbox instead
    spells [--hero A,B] [--shots FOLDER]    a script casts every spell of these heroes, or of all, with the mouse
    online own-server|service [options]     two games in processes of their own play together, without windows
      --short, --folder FOLDER
    service [--port N] [--folder FOLDER]    a stand-in for the online service, on this machine only
    """;

Terminal.Join();
try
{
    return args switch
    {
        [] or [.., "--help" or "-h"] => PrintUsage(),
        ["gallery", .. var rest] => GalleryCommand.Run(new CommandLine(rest)),
        ["service", .. var rest] => ServiceCommand.Run(new CommandLine(rest)),
        ["spells", .. var rest] => SpellsCommand.Run(new CommandLine(rest)),
        ["online", .. var rest] => OnlineCheck.Run(new CommandLine(rest)),
        [PuppetCommand.Name] => PuppetCommand.Run(),
        ["autoplay", .. var rest] => AutoplayCommand.Run(new CommandLine(rest)),
        _ => throw new FormatException($"\"{args[0]}\" is not understood."),
    };
}
catch (FormatException badArgument)
{
    Console.Error.WriteLine($"{badArgument.Message} See --help.");
    return UsageError;
}
catch (Exception failure) when (failure is NoGraphicsException or GameDataException)
{
    Log.Error($"[Bootstrap] {failure.Message}");
    return Failure;
}

static int PrintUsage()
{
    Console.WriteLine(Usage);
    return 0;
}
