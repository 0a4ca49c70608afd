namespace Kelvo.Sim;

/// <summary>The cells one viewer saw last, kept until it changes cell, level or radius or a tree in its reach changes.</summary>
public sealed class FowViewerCache(int words = 64)
{
    /// <summary>The visible cells as parts of a <see cref="CellSet"/>'s words.</summary>
    internal readonly List<(int Word, ulong Cells)> Seen = new(words);

    /// <summary>What <see cref="Seen"/> was solved for; null when it is out of date.</summary>
    internal (int X, int Y, int Level, float Radius)? SolvedFor;

    /// <summary>How many cells the viewer's circle reaches in each direction.</summary>
    internal int Reach;

    public void Invalidate() => SolvedFor = null;
}
