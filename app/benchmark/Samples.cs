namespace Marvessa;

/// <summary>One figure, in milliseconds, of each recorded frame. Every statistic of no frames is 0.</summary>
public sealed class Samples
{
    private const int UsualFrames = 4096;

    private readonly List<float> values = new(UsualFrames);

    public int Count => values.Count;

    public double Avg => Count == 0 ? 0 : values.Sum(value => (double)value) / Count;

    public void Add(double milliseconds) => values.Add((float)milliseconds);

    /// <summary>For a figure that the machine may not tell.</summary>
    public void AddIfKnown(double milliseconds)
    {
        if (milliseconds > 0)
            Add(milliseconds);
    }

    public float Pct(double fraction) => Count == 0 ? 0 : values.Order().ElementAt((int)Math.Round((Count - 1) * fraction));

    /// <summary>The per cent of the frames above a limit.</summary>
    public double Over(double limit) => Count == 0 ? 0 : 100.0 * values.Count(value => value > limit) / Count;
}
