namespace Kelvo.Client.Particles;

/// <summary>Work arrays that only ever grow.</summary>
internal static class Scratch
{
    /// <summary>The first <paramref name="length"/> elements, holding whatever the last user left.</summary>
    public static Span<T> Take<T>(ref T[] array, int length)
    {
        if (array.Length < length)
            Array.Resize(ref array, (int)BitOperations.RoundUpToPowerOf2((uint)length));
        return array.AsSpan(0, length);
    }
}
