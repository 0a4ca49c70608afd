using Kelvo.Net.Tests;

namespace Kelvo.Client.Tests;

/// <summary>A damaged snapshot can be well formed, and then it reaches the views and the mirrors.</summary>
public sealed class ForgedSnapshotTests : IDisposable
{
    private readonly LogLevel usualLevel = Log.ConsoleLevel;
    private readonly HashSet<string> exceptions = [];

    public ForgedSnapshotTests()
    {
        Log.ConsoleLevel = LogLevel.Error + 1;
        Log.Written += Remember;
    }

    public void Dispose()
    {
        Log.ConsoleLevel = usualLevel;
        Log.Written -= Remember;
        Scenes.Clear();
        GameWorld.FixedSeed = 0;
    }

    [Fact]
    public void Well_formed_nonsense_raises_nothing()
    {
        Scenes.Clear();
        var match = new WatchedMatch(seed: 1, player: 0);
        match.SkipUntil(40);
        match.Show(KelvoQualityLevel.Low);
        MatchServer.Rebind(MatchServer.Players[0], new ForgingLink());
        for (int frame = 0; frame < 300; frame++)
            FrameLoop.Run(SimTime.Dt);

        Assert.True(exceptions.Count == 0, string.Join('\n', exceptions));
    }

    private void Remember(LogLevel level, string line)
    {
        if (line.Contains(nameof(Exception)))
            exceptions.Add(line);
    }

    /// <summary>Hands the client world every snapshot and its events with as many wounds as still let them be read.</summary>
    private sealed class ForgingLink : IClientLink
    {
        private const int Attempts = 30;

        private readonly Vandal vandal = new();
        private readonly LinkGroup group = new();
        private readonly NetWriter w = new(0);

        public void Receive(Snapshot snapshot)
        {
            new SnapshotEncoder(group).Encode(snapshot, w);
            var forged = Forge(r => new SnapshotDecoder(new NetStrings()).Decode(snapshot.Tick, 0, r));

            var events = new StreamBundle();
            events.AddFrom(snapshot);
            w.Reset();
            StreamCodec.Write(w, events, new ReliableStrings(group.Names));
            Forge(r => new StreamBundle() is var read && StreamCodec.Read(ref r, new NetStrings(), read) ? read : null).AddTo(forged);
            ClientWorld.Instance!.Enqueue(forged);
        }

        public void Feedback(GameCommand command, CommandResult result)
        {
        }

        private T Forge<T>(Func<NetReader, T?> read)
        {
            byte[] bytes = w.Written.ToArray();
            var forged = read(w.Reader())!;
            for (int attempt = 0; attempt < Attempts; attempt++)
            {
                byte[] worse = vandal.Damaged(bytes);
                if (read(new NetReader(worse, 0, worse.Length)) is not { } readable)
                    continue;

                bytes = worse;
                forged = readable;
            }

            return forged;
        }
    }
}
