namespace Kelvo.Engine;

/// <summary>One of the nine places in a rectangle where text or laid-out children gather.</summary>
public enum TextAlign { UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight }

internal static class TextAlignExtensions
{
    /// <summary>How much of the spare room lies to the left (axis 0) or above (axis 1).</summary>
    public static float Fraction(this TextAlign align, int axis) => (axis == 0 ? (int)align % 3 : (int)align / 3) * 0.5f;
}
