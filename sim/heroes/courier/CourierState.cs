namespace Kelvo.Sim;

/// <summary>What the player is told that the courier is doing.</summary>
public enum CourierState : byte
{
    Idle,
    AtBase,
    Moving,
    Delivering,
    Returning,
    Dead,
    GoingToSecretShop,
    AtSecretShop,
}
