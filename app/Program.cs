using Marvessa;

const int Failure = 1;
const int UsageError = 2;

try
{
    return args switch
    {
        ["help" or "--help" or "-h"] => LaunchOptions.PrintUsage(),
        _ => PlayCommand.Run(new CommandLine(args)),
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
