namespace Kelvo.Sim;

/// <summary>What a game event reports.</summary>
public enum GameEventKind : byte
{
    HeroKilled,
    BuildingDestroyed,
    GoldGained,
    RunePicked,
    ItemPicked,
    RoshanKilled,
    Glyph,
    GameOver,
    DamageTaken,
    GameStarted,
    OutpostCaptured,
    TormentorKilled,
    RoshanRoar,
    ChatWheel,
    ChatWheelCooldown,
    CourierKilled,
    Ping,
}
