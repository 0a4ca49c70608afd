namespace Kelvo.Client;

/// <summary>Carries snapshots and answers from a simulation in this process straight into the client.</summary>
public sealed class LocalLink : IClientLink
{
    /// <summary>With it and the same commands the match replays; 0 when another process simulates it.</summary>
    public static int Seed => SimRandom.Origin;

    public void Receive(Snapshot snapshot)
    {
        if (Exists(ClientWorld.Instance))
            ClientWorld.Instance.Enqueue(snapshot, GameWorld.Instance?.SinceLastStep ?? 0);
        else
            Snapshot.Return(snapshot);
    }

    public void Feedback(GameCommand command, CommandResult result) => GameClient.RaiseFeedback(command, result);
}
