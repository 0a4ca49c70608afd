namespace Kelvo.Net;

/// <summary>The bit masks that say which fields of a record follow, and flags packed into a byte.</summary>
internal static class Mask
{
    public static int If(bool present, int bit) => present ? bit : 0;

    public static bool Has(this int mask, int bit) => (mask & bit) != 0;

    /// <summary>The first flag goes into bit 0.</summary>
    public static int Bits(params ReadOnlySpan<bool> flags)
    {
        int bits = 0;
        for (int i = 0; i < flags.Length; i++)
            bits |= If(flags[i], 1 << i);
        return bits;
    }

    public static bool Bit(this int bits, int index) => bits.Has(1 << index);
}
