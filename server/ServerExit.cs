namespace Kelvo.Server;

/// <summary>The exit codes of the dedicated server.</summary>
public enum ServerExit
{
    Finished = 0,

    /// <summary>The definitions or the map are missing or damaged.</summary>
    NoContent = 1,

    /// <summary>An option is unknown, or the port, the ticket key or the place for reports cannot be used.</summary>
    BadSetup = 2,

    /// <summary>The watchdog could not kill the hanging process.</summary>
    Stalled = 3,
}
