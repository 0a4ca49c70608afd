namespace Kelvo.Sim;

/// <summary>How the player aims an ability.</summary>
public enum AimKind : byte
{
    None,
    Direction,
    Area,
    Point,
    Unit,
    Global,
    Vector,
}

/// <summary>The aiming aid of an ability: its length and area in game units, and whether a plain tap means the caster.</summary>
public readonly record struct AimShape(AimKind Kind, float Distance = 0, float Radius = 0, bool TapSelf = false)
{
    private const float MinAimSquared = 0.0001f;

    /// <summary>Whether an aim vector from the controls is a drag rather than a plain tap.</summary>
    public static bool IsAimed(Vector3 aim) => aim.X * aim.X + aim.Z * aim.Z > MinAimSquared;
}
