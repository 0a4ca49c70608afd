namespace Kelvo.Engine;

/// <summary>One named value: a vector (a float is its x), a texture, or an array of vectors (a matrix is four of them).</summary>
internal struct ShaderValue
{
    public static readonly ShaderValue Zero;

    private const int MatrixLength = 4;
    private const int ManyInstances = 256;

    public PropertyId Id;
    public Vector4 Vector;
    public Texture? Texture;

    /// <summary>Kept for reuse when the value is cleared; only the first <see cref="Count"/> elements count.</summary>
    public Vector4[]? Array;
    public int Count;

    /// <summary>Differs between any two contents of an array, so that a program can tell what it has already been given.</summary>
    public long Stamp;

    public readonly ReadOnlySpan<Vector4> Elements => Array.AsSpan(0, Count);

    /// <summary>The value for one instance: its element of an array, else the single value.</summary>
    public readonly Vector4 Element(int index) => index < Count ? Array![index] : Vector;

    public Span<Vector4> Resize(int count)
    {
        // What is longer than a matrix mostly has an element for each instance of a draw, and their number keeps changing.
        if (count > (Array?.Length ?? 0))
            Array = new Vector4[BitOperations.RoundUpToPowerOf2((uint)Math.Max(count, count > MatrixLength ? ManyInstances : 0))];

        Count = count;
        return Array.AsSpan(0, count);
    }
}
