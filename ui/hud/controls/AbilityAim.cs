namespace Kelvo.Ui;

/// <summary>A gesture on an ability's button; the default value is a plain tap.</summary>
/// <param name="Aim">The drag, at most 1 long, x to the right and y up the screen.</param>
/// <param name="World">A point chosen on the ground or the minimap, or the fixed start of a vector cast.</param>
/// <param name="Vector">Whether <paramref name="World"/> is the start of a vector cast.</param>
/// <param name="Cancel">Whether the finger is over the cancel zone.</param>
/// <param name="Alt">Whether the alternative form is meant.</param>
public readonly record struct AbilityAim(
    Vector2 Aim = default, Vector3? World = null, bool Vector = false, bool Cancel = false, bool Alt = false)
{
    public bool Dragged => Aim.LengthSquared() > 1e-4f;
}
