namespace Kelvo.Client;

/// <summary>What the name of an account may look like.</summary>
public static class Nickname
{
    public const int Min = 3;
    public const int Max = 16;

    /// <summary>Stands for a missing name, and begins the name of an account that has not chosen one.</summary>
    public const string Nobody = "Игрок";

    /// <summary>Null for a name that will do.</summary>
    public static string? Problem(string name) => name.Length switch
    {
        < Min => $"Не короче {Min} символов",
        > Max => $"Не длиннее {Max} символов",
        _ when !name.All(letter => char.IsLetterOrDigit(letter) || letter is '-' or '_') => "Только буквы, цифры, «-» и «_»",
        _ => null,
    };

    /// <summary>The name without spaces round it, or <see cref="Nobody"/> when nothing is left.</summary>
    public static string OrNobody(string? name) => string.IsNullOrWhiteSpace(name) ? Nobody : name.Trim();
}
