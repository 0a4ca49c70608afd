namespace Kelvo.Sim;

/// <summary>The road from the local player to the match.</summary>
public interface ICommandSink
{
    void Submit(GameCommand command);
}
