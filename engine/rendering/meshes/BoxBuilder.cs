namespace Kelvo.Engine;

/// <summary>Grows a box around points.</summary>
public struct BoxBuilder
{
    public Vector3 Min;
    public Vector3 Max;

    public static BoxBuilder Empty => new() { Min = new Vector3(float.MaxValue), Max = new Vector3(float.MinValue) };

    public void Add(Vector3 point)
    {
        Min = Vector3.MinNative(Min, point);
        Max = Vector3.MaxNative(Max, point);
    }

    /// <summary>The box, or a point at the origin when nothing was added.</summary>
    public readonly Bounds ToBounds() => Min.X > Max.X ? default : new Bounds((Min + Max) / 2, Max - Min);
}
