namespace Kelvo.Engine;

/// <summary>Distances inward from the four edges of a rectangle.</summary>
public readonly record struct Insets(float Left, float Right, float Top, float Bottom)
{
    public Insets(float all) : this(all, all, all, all)
    {
    }

    /// <summary>The left or the top inset.</summary>
    public float Leading(int axis) => axis == 0 ? Left : Top;

    /// <summary>Both insets of an axis together.</summary>
    public float Sum(int axis) => axis == 0 ? Left + Right : Top + Bottom;
}
