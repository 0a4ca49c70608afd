namespace Kelvo.Sim;

/// <summary>The numbers by which modifiers hear what their unit was told to do.</summary>
public static class OrderCode
{
    public const int MoveToPoint = 1;
    public const int AttackMove = 3;
    public const int AttackUnit = 4;
    public const int CastAtPoint = 5;
    public const int CastOnUnit = 6;
    public const int CastNoTarget = 8;
    public const int Learn = 11;
    public const int DropItem = 12;
    public const int GiveItem = 13;
    public const int PickUpItem = 14;
    public const int PickUpRune = 15;
    public const int Buy = 16;
    public const int Sell = 17;
    public const int Glyph = 24;
    public const int MoveInDirection = 28;
}
