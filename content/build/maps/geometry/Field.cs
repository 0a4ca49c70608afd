namespace Kelvo.Content;

/// <summary>A square table of values, stored row by row. Reading outside it gives the default value.</summary>
public sealed class Field<T>(int size)
    where T : struct
{
    public int Size { get; } = size;

    public T[] Values { get; } = new T[size * size];

    /// <summary>Computes every value, rows in parallel.</summary>
    public Field(int size, Func<int, int, T> valueAt)
        : this(size)
    {
        Parallel.For(0, Size, j =>
        {
            for (int i = 0; i < Size; i++)
                Values[i + j * Size] = valueAt(i, j);
        });
    }

    public T this[int i, int j]
    {
        get => Contains(i, j) ? Values[i + j * Size] : default;
        set => Values[i + j * Size] = value;
    }

    public bool Contains(int i, int j) => (uint)i < Size && (uint)j < Size;

    /// <summary>The nearest value inside the table.</summary>
    public T Clamped(int i, int j) => Values[Math.Clamp(i, 0, Size - 1) + Math.Clamp(j, 0, Size - 1) * Size];

    /// <summary>Every position, row by row.</summary>
    public IEnumerable<(int I, int J)> Positions()
    {
        for (int j = 0; j < Size; j++)
        {
            for (int i = 0; i < Size; i++)
                yield return (i, j);
        }
    }
}

/// <summary>Operations on fields of particular kinds.</summary>
public static class Fields
{
    /// <summary>The steps to the four neighbours that share a side.</summary>
    public static readonly (int I, int J)[] Sides = [(1, 0), (-1, 0), (0, 1), (0, -1)];

    /// <summary>The open cells that can be reached from a start through cells that share a side.</summary>
    public static Field<bool> Reachable(this Field<bool> open, (int I, int J) start)
    {
        var reached = new Field<bool>(open.Size);
        var waiting = new Stack<(int I, int J)>([start]);
        while (waiting.TryPop(out var cell))
        {
            if (!open[cell.I, cell.J] || reached[cell.I, cell.J])
                continue;
            reached[cell.I, cell.J] = true;
            foreach (var (i, j) in Sides)
                waiting.Push((cell.I + i, cell.J + j));
        }

        return reached;
    }

    /// <summary>The value between the entries, blended from the four round the place.</summary>
    public static float Sample(this Field<float> field, double x, double y)
    {
        int i = (int)Math.Floor(x);
        int j = (int)Math.Floor(y);
        float lower = float.Lerp(field.Clamped(i, j), field.Clamped(i + 1, j), (float)(x - i));
        float upper = float.Lerp(field.Clamped(i, j + 1), field.Clamped(i + 1, j + 1), (float)(x - i));
        return float.Lerp(lower, upper, (float)(y - j));
    }
}
