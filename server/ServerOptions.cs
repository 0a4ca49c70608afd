namespace Kelvo.Server;

/// <summary>What the command line asks of the dedicated server. Paths are null when their option is absent.</summary>
public sealed record ServerOptions
{
    public const string ServerSwitch = "-kelvoserver";

    /// <summary>0 takes any free port.</summary>
    public int Port { get; init; } = NetConfig.DefaultPort;

    /// <summary>Which of the machine's addresses to use.</summary>
    public string? Address { get; init; }

    /// <summary>What joiners must give while there is no ticket key.</summary>
    public string Code { get; init; } = RoomCode.Draw();

    public bool CodeCanBeTyped => Code.Length is >= 1 and <= RoomCode.MaxLength && Code.All(char.IsAsciiLetterOrDigit);

    public string? Map { get; init; }

    public string? StatusPath { get; init; }

    public string? TicketKeyPath { get; init; }

    public string? AntiCheatPath { get; init; }

    public string? SecurityLogPath { get; init; }

    public string? ReportUrl { get; init; }

    public string? ReportDir { get; init; }

    /// <summary>The first argument that is no option of the server.</summary>
    public string? Unknown { get; init; }

    public static bool AsksForServer(string[] arguments) => arguments.Contains(ServerSwitch, StringComparer.OrdinalIgnoreCase);

    /// <summary>Options match in any case and take the next argument as their value; of two with one name the first holds.</summary>
    public static ServerOptions Parse(params string[] arguments)
    {
        var known = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
        string? Value(string option)
        {
            known.Add(option);
            return arguments.SkipWhile(argument => !argument.Equals(option, StringComparison.OrdinalIgnoreCase)).ElementAtOrDefault(1);
        }

        var options = new ServerOptions
        {
            Port = int.TryParse(Value("-kelvoport"), out int port) ? port : NetConfig.DefaultPort,
            Address = Value("-kelvoaddress"),

            // The game sends codes in capitals.
            Code = Value("-kelvocode")?.ToUpperInvariant() ?? RoomCode.Draw(),
            Map = Value("-kelvomap"),
            StatusPath = Value("-kelvostatus"),
            TicketKeyPath = Value("-kelvoticketkey"),
            AntiCheatPath = Value("-kelvoanticheat"),
            SecurityLogPath = Value("-kelvosecuritylog"),
            ReportUrl = Value("-kelvoreporturl"),
            ReportDir = Value("-kelvoreportdir"),
        };

        var rest = arguments.Where(argument => !argument.Equals(ServerSwitch, StringComparison.OrdinalIgnoreCase)).ToList();
        return options with { Unknown = rest.Where((_, index) => index % 2 == 0).FirstOrDefault(argument => !known.Contains(argument)) };
    }
}
