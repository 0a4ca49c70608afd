namespace Kelvo.Sim;

/// <summary>A bot hero's mind. It knows its part in the team but takes no decisions yet.</summary>
public sealed class BotBrain : Component
{
    public int Difficulty;
    public BotRole Role;
    public string? Lane;
}
