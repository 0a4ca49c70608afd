namespace Kelvo.Sim;

/// <summary>The way to one player before the match.</summary>
public interface IRulesLink
{
    void Receive(RulesView view);

    void Feedback(RulesCommand command, CommandResult result);
}
