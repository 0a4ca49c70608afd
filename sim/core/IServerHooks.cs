namespace Kelvo.Sim;

/// <summary>What a dedicated server wants to hear from the simulation. Every operation does nothing unless it is implemented.</summary>
public interface IServerHooks
{
    void StepBegin()
    {
    }

    void PublishBegin()
    {
    }

    void StepEnd()
    {
    }

    /// <summary>A command from a network link is about to be executed. The hook may record it, never change or refuse it.</summary>
    void CommandSeen(MatchServer.Player player, IClientLink link, in GameCommand command)
    {
    }

    /// <summary>How long a command from a network link waited for its step.</summary>
    void CommandWaited(double milliseconds)
    {
    }
}
