using System.Net;
using System.Net.Sockets;

namespace Kelvo.Net.Tests;

/// <summary>Stands between clients and a server on this machine, as a router would: it can be cut, and it can add datagrams.</summary>
internal sealed class UdpRelay(int serverPort) : IDisposable
{
    private readonly Socket front = Bound();

    /// <summary>For each client the socket that speaks for it to the server.</summary>
    private readonly Dictionary<EndPoint, Socket> behind = [];

    private readonly byte[] buffer = new byte[ushort.MaxValue];

    public int Port => ((IPEndPoint)front.LocalEndPoint!).Port;

    public int ServerPort { get; set; } = serverPort;

    public bool Cut { get; set; }

    /// <summary>Sees every datagram on its way to a client.</summary>
    public Action<byte[]>? Eavesdrop { get; set; }

    public void Pump()
    {
        EndPoint sender = new IPEndPoint(IPAddress.Any, 0);
        while (front.Available > 0)
        {
            int length = front.ReceiveFrom(buffer, ref sender);
            if (!behind.ContainsKey(sender))
                behind[sender] = Bound();
            if (!Cut)
                behind[sender].SendTo(buffer.AsSpan(0, length), new IPEndPoint(IPAddress.Loopback, ServerPort));
        }

        foreach (var (client, socket) in behind)
        {
            while (socket.Available > 0)
                PassDown(buffer[..socket.Receive(buffer)], client);
        }
    }

    /// <summary>Sends the newest client a datagram in the server's name.</summary>
    public void Forge(byte[] datagram) => front.SendTo(datagram, behind.Keys.Last());

    /// <summary>From now on the server sees the clients at other ports.</summary>
    public void ChangePorts()
    {
        foreach (var (client, socket) in behind)
        {
            socket.Dispose();
            behind[client] = Bound();
        }
    }

    public void Dispose()
    {
        front.Dispose();
        foreach (var socket in behind.Values)
            socket.Dispose();
    }

    private static Socket Bound()
    {
        const int UdpConnectionReset = -1744830452;
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);

        // Windows would fail the next receive after a datagram to a closed port.
        if (OperatingSystem.IsWindows())
            socket.IOControl(UdpConnectionReset, [0], null);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return socket;
    }

    private void PassDown(byte[] datagram, EndPoint client)
    {
        if (Cut)
            return;

        Eavesdrop?.Invoke(datagram);
        front.SendTo(datagram, client);
    }
}
