namespace Kelvo.Ui;

/// <summary>What fingers on the open ground mean. Positions are screen pixels.</summary>
internal interface IGroundTouches
{
    /// <summary>Whether one finger turns the camera instead of giving orders.</summary>
    bool TurnsCamera { get; }

    /// <summary>Whether one finger shifts the camera instead of giving orders.</summary>
    bool PansCamera { get; }

    /// <summary>Whom the next press is for: what waits for a point on the ground, else whoever takes the orders.</summary>
    object Addressee { get; }

    /// <summary>Attacks, picks up, uses or walks to what lies under the point; true when it became a move, which may be held.</summary>
    bool Press(Vector2 screen);

    void Hold(Vector2 screen);

    void EndHold(Vector2 screen);

    /// <summary>Calls off the order of the press that has just been made, or whatever waits for a point.</summary>
    void TakeBack();

    void BeginPinch();

    /// <param name="ratio">The fingers' distance as a multiple of what it was when the pinch began.</param>
    void Pinch(float ratio);

    void TurnCamera(Vector2 movement);

    void PanCamera(Vector2 from, Vector2 to);
}
