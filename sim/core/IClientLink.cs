namespace Kelvo.Sim;

/// <summary>The road from the match to one player.</summary>
public interface IClientLink
{
    /// <summary>Whether the player sits on another machine; the commands of such links are shown to <see cref="IServerHooks"/>.</summary>
    bool IsNetwork => false;

    /// <summary>Takes the snapshot over: the link gives it to <see cref="Snapshot.Return"/> when done, unless this call throws.</summary>
    void Receive(Snapshot snapshot);

    void Feedback(GameCommand command, CommandResult result);
}
