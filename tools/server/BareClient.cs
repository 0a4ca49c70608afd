using System.Net;

namespace Kelvo.Tools;

/// <summary>A player without a game: the real connection and pipeline, and a note of everything else that the server has said.</summary>
public sealed class BareClient : IDisposable
{
    private readonly NetWriter w = new(256);

    /// <param name="number">
    /// Gives the client a loopback address of its own, since a server admits only six from one. macOS has only one.
    /// </param>
    public BareClient(int number)
    {
        Client.LocalAddress = OperatingSystem.IsMacOS() ? IPAddress.Loopback : new IPAddress([127, 0, 0, (byte)(1 + number)]);
        Client.OnMessage = OnMessage;
    }

    public NetClient Client { get; } = new();

    public LobbyState Lobby { get; } = new();

    public int LobbiesSeen { get; private set; }

    public RulesView? Rules { get; private set; }

    public MatchStartInfo? Start { get; private set; }

    public WorldStateInfo? World { get; private set; }

    public Team? Winner { get; private set; }

    /// <summary>Sees every snapshot as it is released.</summary>
    public Action<Snapshot>? Watch { get; set; }

    public bool Connected => Client.State == NetClientState.Connected;

    /// <summary>The server has said yes or no, or will say nothing.</summary>
    public bool Answered => Client.State != NetClientState.Connecting;

    public void Connect(int port, string? room, string? name, ulong token = 0, byte[]? ticket = null)
    {
        Rules = null;
        Start = null;
        Client.Pipeline = null;
        Client.Connect($"{IPAddress.Loopback}", port, room, name, token, ticket);
    }

    public void Poll(float seconds)
    {
        Client.Poll();
        if (Client.Pipeline is { } pipeline)
        {
            if (pipeline.Stats.Released == 0)
                pipeline.Prime();
            pipeline.Update(seconds);
            pipeline.Flush();
        }
        Client.SendNow();
    }

    public void Send(LobbyCmdKind kind, int argument = 0) => Send(NetMsg.LobbyCmd, w => LobbyCodec.Write(w, new LobbyCmd(kind, argument)));

    public void Send(RulesCommand command) => Send(NetMsg.RulesCmd, w => CommandCodec.Write(w, command));

    public void Send(GameCommand command) => Client.Pipeline!.Submit(command);

    public void Send(NetMsg message, Action<NetWriter>? writeBody = null)
    {
        w.Begin(message);
        writeBody?.Invoke(w);
        Client.Pipe.Send(NetChannel.Reliable, w);
    }

    public void Dispose() => Client.Stop();

    private void OnMessage(NetMsg message, ref NetReader reader)
    {
        switch (message)
        {
            case NetMsg.LobbyState:
                LobbyCodec.Read(ref reader, Lobby);
                LobbiesSeen++;
                break;
            case NetMsg.RulesView:
                RulesCodec.Read(ref reader, Rules ??= new RulesView());
                break;
            case NetMsg.MatchStart:
                LobbyCodec.Read(ref reader, Start = new MatchStartInfo());
                Client.Pipeline = new ClientPipeline(Client.Pipe) { Output = OnSnapshot };
                break;
            case NetMsg.WorldState:
                LobbyCodec.Read(ref reader, World = new WorldStateInfo());
                break;
            case NetMsg.MatchEnd:
                Winner = (Team)reader.U8();
                break;
        }
    }

    private void OnSnapshot(Snapshot snapshot)
    {
        Watch?.Invoke(snapshot);
        Snapshot.Return(snapshot);
    }
}
