namespace Kelvo.Client;

/// <summary>Hands a player's commands straight to the simulation in this process.</summary>
public sealed class LocalCommandSink(int player) : ICommandSink
{
    public void Submit(GameCommand command) => MatchServer.Submit(player, command);
}
