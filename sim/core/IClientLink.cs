namespace Kelvo.Sim;

/// <summary>The road from the match to one player.</summary>
public interface IClientLink
{
    /// <summary>
    /// Whether the player sits on another machine. The commands of such links are shown to <see cref="IServerHooks"/>, and they are done
    /// with a snapshot when <see cref="Receive"/> returns, so a side's players are lent the same rows.
    /// </summary>
    bool IsNetwork => false;

    /// <summary>Takes the snapshot over: the link gives it to <see cref="Snapshot.Return"/> when done, unless this call throws.</summary>
    void Receive(Snapshot snapshot);

    void Feedback(GameCommand command, CommandResult result);
}
