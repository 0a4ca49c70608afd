namespace Kelvo.Sim;

public static partial class MatchServer
{
    /// <summary>After this many ticks without a word about it, an effect is dropped from the <see cref="SentRecord"/>.</summary>
    public const int SentForget = 600 * SimTime.Rate;

    /// <summary>Writes every snapshot without the per-step cache. Nothing sets it; a hunt for a fault can.</summary>
    [SurvivesWorld]
    public static bool ReferencePublish;

    [SurvivesWorld]
    private static readonly List<int> removed = [];

    /// <summary>Counts the publishes of this match.</summary>
    public static int Tick { get; private set; }

    /// <summary>Alike for all snapshots that show the world at one moment. Within a tick it can change, such as during a pause.</summary>
    public static int Picture { get; private set; }

    /// <summary>Hands every linked player a snapshot. One player's failure does not reach the others.</summary>
    public static void Publish()
    {
        Tick++;
        Picture++;
        if (Tick % SimTime.Rate == 0)
            SentRecord.ForgetSilent();
        removed.Clear();
        Entities.DrainRemoved(removed);
        LastingEffects.Note();
        SnapshotWriter.BeginFrame();
        for (int i = 0; i < Players.Count; i++)
        {
            try
            {
                PublishOne(Players[i], withEvents: true);
            }
            catch (Exception failure)
            {
                SimLoop.Fault(nameof(Publish), failure);
            }
        }

        SnapshotWriter.EndFrame();
        SimEvents.Pending.Clear();
        GameEvents.Pending.Clear();
    }

    /// <summary>Sends one player the present state, without deletions or events, while the world does not step.</summary>
    public static void PublishTo(Player? player)
    {
        if (player is null)
            return;

        Picture++;
        PublishOne(player, withEvents: false);
    }

    private static void PublishOne(Player player, bool withEvents)
    {
        if (player.Link is not { } link)
            return;

        var snapshot = Snapshot.Rent();
        try
        {
            if (withEvents)
                WriteDeletions(snapshot, player);
            WriteState(snapshot, player);
            if (withEvents)
                EventDelivery.Write(snapshot, player);
            link.Receive(snapshot);
        }
        catch
        {
            Snapshot.Return(snapshot);
            throw;
        }

        if (withEvents)
            player.UndeliveredDeletions.Clear();
    }

    private static void WriteDeletions(Snapshot snapshot, Player player)
    {
        foreach (int id in removed)
        {
            if (player.Known.Remove(id))
                player.UndeliveredDeletions.Add(id);
        }

        snapshot.Deleted.AddRange(player.UndeliveredDeletions);
    }

    private static void WriteState(Snapshot snapshot, Player player)
    {
        snapshot.Time = GameWorld.Instance?.MatchTime ?? 0;
        snapshot.Tick = Tick;
        snapshot.Mode = Mode;
        if (Mode == MatchMode.Demo)
        {
            snapshot.Demo = HeroDemo.Flags;
            snapshot.DemoSpeed = HeroDemo.Speed;
            HeroDemo.WriteUnits(snapshot.DemoUnits);
        }

        SnapshotWriter.Write(snapshot, player);
        if (Exists(player.Hero))
            PlayerStateWriter.WriteHero(snapshot.Self, player.Hero);
        else
            snapshot.ClearSelf();
    }
}
