namespace Kelvo.Server;

/// <summary>What the command line asks of the dedicated server. Paths are null when their option is absent.</summary>
public sealed record ServerOptions
{
    public const string ServerSwitch = "-kelvoserver";

    /// <summary>0 takes any free port.</summary>
    public int Port { get; init; } = NetConfig.DefaultPort;

    /// <summary>What joiners must give while there is no ticket key.</summary>
    public string Code { get; init; } = RoomCode.Draw();

    public string? Map { get; init; }

    public string? StatusPath { get; init; }

    public string? TicketKeyPath { get; init; }

    public string? AntiCheatPath { get; init; }

    public string? SecurityLogPath { get; init; }

    public string? ReportUrl { get; init; }

    public string? ReportDir { get; init; }

    public static bool AsksForServer(string[] arguments) => arguments.Contains(ServerSwitch, StringComparer.OrdinalIgnoreCase);

    /// <summary>Options match in any case and take the next argument as their value; of two with one name the first holds.</summary>
    public static ServerOptions Parse(params string[] arguments)
    {
        string? Value(string option) =>
            arguments.SkipWhile(argument => !argument.Equals(option, StringComparison.OrdinalIgnoreCase)).ElementAtOrDefault(1);

        return new ServerOptions
        {
            Port = int.TryParse(Value("-kelvoport"), out int port) ? port : NetConfig.DefaultPort,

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
    }
}
