namespace Kelvo.Sim.Tests;

/// <summary>A link that keeps everything it is given, or throws while it is broken.</summary>
internal sealed class RecordingLink : IClientLink
{
    public readonly List<Snapshot> Snapshots = [];
    public readonly List<(CommandType Type, CommandResult Result)> Answers = [];

    public bool Broken;
    public GameCommand LastAnswered;

    public bool IsNetwork { get; set; }

    public Snapshot Last => Snapshots[^1];

    public IEnumerable<SimEvent> Events => Snapshots.SelectMany(snapshot => snapshot.Events);

    public int Player { get; private set; }

    public static RecordingLink For(HeroUnit? hero)
    {
        var link = new RecordingLink();
        link.Player = MatchServer.AddPlayer(hero, bot: false, link).Id;
        return link;
    }

    public void Send(GameCommand command) => MatchServer.Submit(Player, command);

    public void Receive(Snapshot snapshot) => Snapshots.Add(Broken ? throw new IOException("The link is down.") : snapshot);

    public void Feedback(GameCommand command, CommandResult result)
    {
        Answers.Add(Broken ? throw new IOException("The link is down.") : (command.Type, result));
        LastAnswered = command;
    }
}
