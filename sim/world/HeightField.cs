using System.Runtime.InteropServices;

namespace Kelvo.Sim;

/// <summary>A map's heights in game units: coarse cells that are either level or carry a finer grid of samples.</summary>
internal sealed class HeightField
{
    private const int HeaderSize = 36;
    private const int RecordSize = 9;
    private const int MaxLatticeSide = 8192;
    private const float JustBelowOne = 0.99999994f;

    private readonly int columns;
    private readonly int rows;
    private readonly int samplesPerSide;
    private readonly float cellSize;
    private readonly Vector2 origin;
    private Cell[] cells = [];
    private float[] samples = [];

    private HeightField(byte[] file)
    {
        columns = BitConverter.ToInt32(file, 12);
        rows = BitConverter.ToInt32(file, 16);
        samplesPerSide = BitConverter.ToInt32(file, 20);
        cellSize = BitConverter.ToSingle(file, 24);
        origin = new Vector2(BitConverter.ToSingle(file, 28), BitConverter.ToSingle(file, 32));
    }

    private int Steps => samplesPerSide - 1;

    private int LatticeWidth => columns * Steps + 1;

    private bool Plausible =>
        columns >= 1 && rows >= 1 && samplesPerSide >= 2 && cellSize > 0 && (long)Math.Max(columns, rows) * Steps < MaxLatticeSide;

    /// <summary>The field in a file, or null when the file is damaged or holds no height at all.</summary>
    public static HeightField? Read(byte[]? file)
    {
        if (file is not { Length: >= HeaderSize } || !file.AsSpan().StartsWith("vhcg"u8))
            return null;

        var heights = new HeightField(file);
        return heights.Plausible && heights.ReadCells(file, BitConverter.ToInt32(file, 8)) && heights.FillHoles() ? heights : null;
    }

    public float Ground(float x, float y)
    {
        float u = Math.Clamp((x - origin.X) / cellSize, 0, columns);
        float v = Math.Clamp((y - origin.Y) / cellSize, 0, rows);
        int column = Math.Min((int)u, columns - 1);
        int row = Math.Min((int)v, rows - 1);
        ref var cell = ref cells[column + row * columns];
        if (!cell.Detailed)
            return cell.Ground;

        float fu = MathF.Min(u - column, JustBelowOne) * Steps;
        float fv = MathF.Min(v - row, JustBelowOne) * Steps;
        int sx = (int)fu;
        int sy = (int)fv;
        int lower = cell.FirstSample + sx + sy * samplesPerSide;
        int upper = lower + samplesPerSide;
        float near = samples[lower] + (fu - sx) * (samples[lower + 1] - samples[lower]);
        float far = samples[upper] + (fu - sx) * (samples[upper + 1] - samples[upper]);
        return near + (fv - sy) * (far - near);
    }

    public float Water(float x, float y)
    {
        int column = (int)MathF.Floor((x - origin.X) / cellSize);
        int row = (int)MathF.Floor((y - origin.Y) / cellSize);
        return (uint)column < columns && (uint)row < rows ? cells[column + row * columns].Water : KelvoHeight.None;
    }

    private static bool Known(float height) => height > KelvoHeight.None;

    private bool ReadCells(byte[] file, int offset)
    {
        if (offset < 0 || file.Length - offset < RecordSize * columns * rows)
            return false;

        cells = new Cell[columns * rows];
        int sampleCount = 0;
        for (int i = 0; i < cells.Length; i++, offset += RecordSize)
        {
            bool detailed = file[offset + 8] != 0;
            cells[i] = new Cell(BitConverter.ToSingle(file, offset), BitConverter.ToSingle(file, offset + 4), detailed ? sampleCount : -1);
            if (detailed)
                sampleCount += samplesPerSide * samplesPerSide;
        }

        if (file.Length - offset < sizeof(float) * sampleCount)
            return false;

        samples = MemoryMarshal.Cast<byte, float>(file.AsSpan(offset, sizeof(float) * sampleCount)).ToArray();
        return true;
    }

    /// <summary>Gives every hole the height of the nearest known ground, found on a lattice of all the map's sample points.</summary>
    private bool FillHoles()
    {
        if (samples.All(Known) && cells.All(cell => cell.Detailed || Known(cell.Ground)))
            return true;

        float[] lattice = new float[LatticeWidth * (rows * Steps + 1)];
        Array.Fill(lattice, KelvoHeight.None);
        var front = new Queue<int>();
        foreach (var (cell, sample, vertex) in SamplePoints())
            Claim(lattice, front, vertex, cells[cell].Detailed ? samples[cells[cell].FirstSample + sample] : cells[cell].Ground);
        if (front.Count == 0)
            return false;

        Spread(lattice, front);
        int middle = Steps / 2 * (samplesPerSide + 1);
        foreach (var (cell, sample, vertex) in SamplePoints())
        {
            ref float height = ref cells[cell].Detailed ? ref samples[cells[cell].FirstSample + sample] : ref cells[cell].Ground;
            if (!Known(height) && (cells[cell].Detailed || sample == middle))
                height = lattice[vertex];
        }

        return true;
    }

    private IEnumerable<(int Cell, int Sample, int Vertex)> SamplePoints()
    {
        for (int cell = 0; cell < cells.Length; cell++)
        {
            int corner = cell % columns * Steps + cell / columns * Steps * LatticeWidth;
            for (int sample = 0; sample < samplesPerSide * samplesPerSide; sample++)
                yield return (cell, sample, corner + sample % samplesPerSide + sample / samplesPerSide * LatticeWidth);
        }
    }

    private void Spread(float[] lattice, Queue<int> front)
    {
        while (front.TryDequeue(out int vertex))
        {
            var (y, x) = Math.DivRem(vertex, LatticeWidth);
            for (int row = Math.Max(0, y - 1); row <= Math.Min(rows * Steps, y + 1); row++)
            {
                for (int column = Math.Max(0, x - 1); column <= Math.Min(columns * Steps, x + 1); column++)
                    Claim(lattice, front, column + row * LatticeWidth, lattice[vertex]);
            }
        }
    }

    private static void Claim(float[] lattice, Queue<int> front, int vertex, float height)
    {
        if (!Known(height) || Known(lattice[vertex]))
            return;

        lattice[vertex] = height;
        front.Enqueue(vertex);
    }

    private struct Cell(float ground, float water, int firstSample)
    {
        public readonly float Water = water;
        public readonly int FirstSample = firstSample;
        public float Ground = ground;

        public readonly bool Detailed => FirstSample >= 0;
    }
}
