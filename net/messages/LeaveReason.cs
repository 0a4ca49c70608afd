namespace Kelvo.Net;

/// <summary>The byte that travels with a disconnection.</summary>
public static class LeaveReason
{
    public const byte Left = 0;
    public const byte Kicked = 4;
    public const byte Closed = 5;
    public const byte Violation = 6;
    public const byte Backlog = 7;
    public const byte NoSeat = 8;
    public const byte Replaced = 9;
    public const byte Stopped = 10;

    /// <summary>Whether there is nothing to come back to.</summary>
    public static bool IsFinal(byte reason) => reason is Kicked or Violation or NoSeat or Replaced or Stopped;

    /// <summary>What the player is told when the server ends the connection with this byte.</summary>
    public static string Text(byte reason) => reason switch
    {
        Kicked => "Хозяин исключил из лобби",
        Violation => "Сервер отключил: ошибки в пакетах (обнови игру)",
        NoSeat => "Матч начался без тебя — нажми «Играть», чтобы найти новый",
        Replaced => "Вход с другого устройства",
        Stopped => "Сервер остановлен",
        _ => "Сервер закрыл соединение",
    };
}
