using System.Net;
using System.Net.Sockets;
using Xunit.Abstractions;

namespace Kelvo.Server.Tests;

public class FloodTests(ITestOutputHelper output) : RoomTest
{
    /// <summary>Few enough to fit into the socket's buffer, so that the system drops none of them.</summary>
    private const int Batch = 250;

    private const int Strangers = 16;
    private const long AllowedGrowth = 8 << 20;

    /// <summary>Set KELVO_FLOOD=1000000 for the long form.</summary>
    private static readonly int Datagrams = int.Parse(Environment.GetEnvironmentVariable("KELVO_FLOOD") ?? "60000");

    private readonly Random random = new(1);

    private IPEndPoint ServerAddress => new(IPAddress.Loopback, Server.Port);

    [ManyAddressesFact]
    public void Damaged_and_forged_datagrams_throw_nothing_cost_no_memory_and_leave_the_other_player_playing()
    {
        OpenByCode();
        var honest = Join();
        var vandal = Join();
        Play(honest, vandal);
        var member = MemberOf(vandal);
        byte[] request = ConnectionRequest(Code, vandal.Client.Welcome.Token);
        Leave(vandal);

        // The vandal's own socket takes over its seat, and is spared expulsion so that its packets keep being read.
        member.Strikes = int.MinValue;
        member.StrikeSince = double.PositiveInfinity;
        var sockets = Enumerable.Range(0, 1 + Strangers).Select(NewSocket).ToList();
        long memoryEarly = 0;
        for (int sent = 0; sent < Datagrams; sent += Batch)
        {
            if (sent == Datagrams / 4 / Batch * Batch)
                memoryEarly = GC.GetTotalMemory(forceFullCollection: true);
            KeepSeat(sockets, member, request);
            SendBatch(number =>
            {
                bool fromMember = number % 4 != 0;
                var socket = sockets[fromMember ? 0 : random.Next(1, sockets.Count)];
                Send(socket, fromMember ? Forged() : Damaged(request));
            });
        }

        AssertGrewLittle(memoryEarly);
        sockets.ForEach(socket => socket.Dispose());
        SecurityLog.Flush();
        long logBytes = new FileInfo(SecurityLog.FilePath!).Length;
        int complaints = Lines.Count(line => line.Level != LogLevel.Info);
        output.WriteLine($"{Server.Guard.Seen} arrived, {Server.Guard.Dropped} dropped, log {logBytes} B");
        output.WriteLine(SecurityLog.LogLine());
        Assert.InRange(member.SecEvents, Datagrams / 20, Datagrams);
        Assert.InRange(logBytes, 1, 100_000);
        Assert.InRange(complaints, 0, 50);
        Assert.DoesNotContain(Lines, line => line.Text.Contains(nameof(Exception)));
        AssertPlaysOn(honest);
    }

    [ManyAddressesFact]
    public void Strangers_who_have_fetched_a_seal_cost_no_memory()
    {
        OpenByCode();
        var player = Join();
        Play(player);
        var sockets = Enumerable.Range(0, Strangers).Select(NewSocket).ToList();
        long memoryEarly = GC.GetTotalMemory(forceFullCollection: true);
        for (int sent = 0; sent < Datagrams / 4; sent += Batch)
            SendBatch(number => Send(sockets[number % sockets.Count], [0]));

        AssertGrewLittle(memoryEarly);
        sockets.ForEach(socket => socket.Dispose());
        AssertPlaysOn(player);
    }

    [ManyAddressesFact]
    public void Newcomers_who_are_refused_cost_no_memory()
    {
        const int Newcomers = 5000;
        OpenByCode();
        Join();
        byte[] request = ConnectionRequest("NOPE", token: 0);
        long memoryEarly = GC.GetTotalMemory(forceFullCollection: true);
        for (int sent = 0; sent < Newcomers; sent += Batch)
        {
            SendBatch(number =>
            {
                using var socket = new UdpClient(new IPEndPoint(new IPAddress([127, 2, (byte)(sent / Batch), (byte)number]), 0));
                Send(socket, request);
            });
        }

        AssertGrewLittle(memoryEarly);
        Assert.InRange(SecurityLog.Count(SecurityEvent.BadCode), Newcomers / 2, Newcomers);
    }

    [ManyAddressesFact]
    public void Connection_requests_from_one_address_are_rationed()
    {
        OpenByCode();
        byte[] request = ConnectionRequest("NOPE", token: 0);
        var sockets = Enumerable.Range(0, 200).Select(_ => new UdpClient(new IPEndPoint(IPAddress.Parse("127.0.1.1"), 0))).ToList();
        sockets.ForEach(socket => Send(socket, request));

        // From an address of its own: who asks last is answered last.
        Join();
        sockets.ForEach(socket => socket.Dispose());
        Assert.InRange(SecurityLog.Count(SecurityEvent.BadCode), 30, 60);
    }

    private static byte[] ConnectionRequest(string code, ulong token)
    {
        using var trap = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        using var client = new BareClient(0);
        client.Connect(((IPEndPoint)trap.Client.LocalEndPoint!).Port, code, "Vandal", token);
        IPEndPoint? from = null;
        return trap.Receive(ref from)[..^(2 * Seal.Size)];
    }

    private static UdpClient NewSocket(int number) => new(new IPEndPoint(new IPAddress([127, 0, 1, (byte)(1 + number)]), 0));

    /// <summary>Sealed, or nothing would get as far as being parsed.</summary>
    private void Send(UdpClient socket, byte[] datagram)
    {
        const ulong Mark = 1;
        ulong seal = Server.Guard.SealOf((IPEndPoint)socket.Client.LocalEndPoint!, Mark);
        socket.Send([.. datagram, .. BitConverter.GetBytes(seal), .. BitConverter.GetBytes(Mark)], ServerAddress);
    }

    /// <summary>Noise may happen to be a goodbye.</summary>
    private void KeepSeat(List<UdpClient> sockets, NetMember member, byte[] request)
    {
        if (member.Connected)
            return;

        // The library ignores the old end point for a while.
        sockets[0].Dispose();
        sockets[0] = NewSocket(0);
        Send(sockets[0], request);
    }

    private void SendBatch(Action<int> send)
    {
        // The guard's buckets fill again, or nearly nothing would get as far as being parsed.
        Skip(1);
        long expected = Server.Guard.Seen + Batch;
        for (int number = 0; number < Batch; number++)
            send(number);

        double giveUp = Clock.Seconds + 1;
        Until(() => Server.Guard.Seen >= expected || Clock.Seconds > giveUp);
    }

    private void AssertGrewLittle(long memoryEarly)
    {
        long growth = GC.GetTotalMemory(forceFullCollection: true) - memoryEarly;
        output.WriteLine($"grew by {growth} B");
        Assert.InRange(growth, long.MinValue, AllowedGrowth);
    }

    /// <summary>Noise behind a header of the library, half of the time as a message of the game.</summary>
    private byte[] Forged()
    {
        byte[] noise = new byte[random.Next(1, random.Next(2) == 0 ? 12 : 200)];
        for (int i = 0; i < noise.Length; i++)
            noise[i] = (byte)random.Next(random.Next(2) == 0 ? 4 : 256);

        const byte Unreliable = 0;
        var message = (NetMsg)random.Next(20);
        byte header = (byte)(random.Next(20) | (random.Next(2) * NetGuardLayer.FragmentFlag));
        return random.Next(2) == 0 && message != NetMsg.Bye ? [Unreliable, (byte)message, .. noise] : [header, .. noise];
    }

    private byte[] Damaged(byte[] datagram)
    {
        const int TokenFromEnd = 5;
        byte[] damaged = [.. datagram];
        damaged[^TokenFromEnd] ^= 1;
        for (int flips = random.Next(4); flips > 0; flips--)
            damaged[random.Next(damaged.Length)] = (byte)random.Next(256);
        return random.Next(4) == 0 ? damaged[..random.Next(1, damaged.Length)] : damaged;
    }

    private void AssertPlaysOn(BareClient player)
    {
        // A forged command may well have been a valid pause.
        PauseRules.Reset();
        var hero = PlayerOf(player).Hero!;
        var from = hero.Position;
        int decoded = player.Client.Pipeline!.Stats.Decoded;
        player.Send(GameCommand.MoveTo(Vector3.Zero));
        Until(() => Vector3.Distance(from, hero.Position) > 1 && player.Client.Pipeline.Stats.Decoded > decoded);
        Assert.Equal(0, MemberOf(player).SecEvents);
    }
}
