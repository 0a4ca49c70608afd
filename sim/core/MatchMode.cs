namespace Kelvo.Sim;

/// <summary>The kind of match being played.</summary>
public enum MatchMode : byte
{
    BotsSolo,
    AllPick,
    BotsCoop,
    Lobby,
    Demo,
    Mid1v1,
}
