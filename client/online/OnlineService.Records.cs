namespace Kelvo.Client;

// The bodies of requests and replies. In JSON their keys are in camel case; what a reply lacks keeps its default.
public static partial class OnlineService
{
    public sealed record LoginReq(string DeviceId, string Secret, string Name);

    public sealed record PlayReq(string Name, string Version, int Protocol);

    public sealed record JoinReq(string Code, string Name, string Version, int Protocol);

    public sealed record NameReq(string? Name);

    /// <summary>A hero's unit name, or null to clear the avatar.</summary>
    public sealed record AvatarReq(string? AvatarHero);

    public sealed record LoginResp(long UserId, string? Name, string? Token);

    public sealed record PlayResp(string? Host, int Port, string? Ticket, string? Lobby, bool Rejoin);

    /// <summary>The body of an error. The player is shown its title unchanged.</summary>
    public sealed record Problem(string? Title, int Status);

    /// <summary>The account. Without <paramref name="NameSet"/> its player has never chosen a nickname.</summary>
    public sealed record Me(long UserId, string? Name, string? NextRename = null, bool NameSet = true);

    public sealed record NameCheck(string? Name, bool Ok, string? Problem);

    /// <summary>Where to play and with what ticket, or else the <see cref="Error"/>.</summary>
    public sealed record Result
    {
        public string Host { get; init; } = "";

        public int Port { get; init; }

        public byte[] Ticket { get; init; } = [];

        /// <summary>The server puts the player back into a running match.</summary>
        public bool Rejoin { get; init; }

        /// <summary>The code of a private lobby; empty for an open room.</summary>
        public string Lobby { get; init; } = "";

        public string? Error { get; init; }
    }
}
