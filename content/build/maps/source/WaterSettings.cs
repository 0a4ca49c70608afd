namespace Kelvo.Content;

/// <summary>The water level and the profile of the river bed.</summary>
public sealed class WaterSettings(MapEntry water)
{
    private readonly double bedHeight = water["bedHeight"].Number;

    public double Surface { get; } = water["surface"].Number;

    public double BankWidth { get; } = water["bankWidth"].Number;

    public double BankHeight { get; } = water["bankHeight"].Number;

    public Sandbar[] Bars { get; } = [.. water["bars"].Items.Select(bar => new Sandbar(bar.Shape(), bar["height"].Number))];

    /// <summary>How far from the foot of the bank the bed dips under the surface.</summary>
    public double Waterline => BankWidth * (1 - Math.Sqrt(1 - (BankHeight - Surface) / (BankHeight - bedHeight)));

    /// <summary>The height of the bed at a distance from the foot of the bank.</summary>
    public double BedAt(double fromBank)
    {
        double t = Math.Clamp(fromBank / BankWidth, 0, 1);
        return BankHeight + (bedHeight - BankHeight) * t * (2 - t);
    }
}
