namespace Kelvo.Net.Tests;

/// <summary>Damages packets, the same way in every run.</summary>
internal sealed class Vandal
{
    private readonly Random dice = new(1);

    /// <summary>A copy with one to three bytes changed, and now and then cut short.</summary>
    public byte[] Damaged(byte[] packet)
    {
        byte[] copy = packet[..(dice.Next(8) == 0 ? dice.Next(packet.Length) + 1 : packet.Length)];
        for (int wounds = dice.Next(1, 4); wounds > 0; wounds--)
            copy[dice.Next(copy.Length)] = (byte)(dice.Next(4) == 0 ? 0xFF : dice.Next(256));
        return copy;
    }
}
