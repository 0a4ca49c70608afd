using System.Net;
using LiteNetLib;

namespace Kelvo.Server;

/// <summary>One client that has joined. The record outlives its connections, so that the player can come back.</summary>
public sealed class NetMember
{
    /// <summary>The <see cref="LeaveReason"/> of a connection that ended without a word.</summary>
    public const byte LostReason = 255;

    public readonly UdpPipe Pipe = new();
    public readonly ServerLobby.Data Room = new();
    public readonly NetStats Stats = new();

    /// <summary>Round trips in milliseconds.</summary>
    public readonly LatencyWindow Rtt = new(128);

    /// <summary>Security events by their kind.</summary>
    public readonly int[] SecCounts = new int[SecurityLog.Kinds];

    public int Id;
    public string Name = "";

    /// <summary>The account that the ticket named; 0 for a member who came with the room code.</summary>
    public long UserId;

    /// <summary>The lobby code that the ticket carried.</summary>
    public string Lobby = "";

    /// <summary>Admits its bearer as this member again; 0 once the member is expelled.</summary>
    public ulong Token;

    /// <summary>Null until the member has a player in a match.</summary>
    public NetLink? Link;

    public NetServer? Server;

    public IPAddress? Ip;
    public string? Address;
    public byte LeaveReason;
    public TokenBucket LobbyRate;
    public TokenBucket Returns;
    public int Strikes;
    public double StrikeSince = double.NegativeInfinity;

    /// <summary>Expelled for good.</summary>
    public bool Banned;

    public int SecEvents;

    /// <summary>As it was at <see cref="SuspicionAt"/>; <see cref="SecurityLog.ScoreOf"/> gives the present value.</summary>
    public float Suspicion;

    public double SuspicionAt;
    public float SuspicionPeak;

    public NetPeer? Peer => Pipe.Peer;

    public bool Connected => Peer is not null;
}
