namespace Kelvo.Net;

/// <summary>The constants that both ends of the protocol agree on. Times are in seconds unless the name says otherwise.</summary>
public static partial class NetConfig
{
    public const ushort Protocol = 10;
    public const int DefaultPort = 27015;
    public const int RingTicks = 64;
    public const int BufferTicksMin = 2;
    public const int BufferTicksMax = 6;
    public const int DisconnectTimeoutMs = 15000;
    public const int SilenceReconnectMs = 4000;

    /// <summary>The tag at the head of a join request; not a secret.</summary>
    public const string ConnectionKey = "marvessa";

    public const int Mtu = 1164;
    public const int MaxMembers = 16;
    public const int MaxFragments = 64;
    public const int CmdsPerPacket = 32;
    public const float LoadTimeout = 120f;
    public const float ReconnectWindow = 300f;
    public const float ReconnectEvery = 2f;
    public const float MatchEndDelay = 30f;
    public const float WaitForPlayers = 60f;

    /// <summary>Ticks between two snapshots. A client adopts the server's value.</summary>
    public static int SnapshotEvery = 1;

    /// <summary>The version with a fingerprint of the rules, protocol and data; a server admits only its own.</summary>
    public static string Build { get; } = $"{AppInfo.Version}+{Fingerprint:x8}";
}
