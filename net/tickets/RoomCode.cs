namespace Kelvo.Net;

/// <summary>The letters that friends tell each other to meet in a room or a lobby.</summary>
public static class RoomCode
{
    /// <summary>Without I and O, which look like digits.</summary>
    public const string Alphabet = "ABCDEFGHJKLMNPQRSTUVWXYZ";

    public const int Length = 4;

    /// <summary>The game's field takes no more letters and digits.</summary>
    public const int MaxLength = 8;

    public static string Draw() => NetGuard.RandomCode(Alphabet, Length);
}
