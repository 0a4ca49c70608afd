namespace Kelvo.Sim;

/// <summary>What the bots of one side share. They share nothing yet.</summary>
public static class BotTeam
{
    public static void Reset()
    {
    }
}
