namespace Kelvo.Engine;

/// <summary>A malformed line of an authored text.</summary>
public sealed class LineFormatException(int line, string message) : Exception(message)
{
    /// <summary>Counted from 1.</summary>
    public int Line { get; } = line;
}

/// <summary>For formats that are read line by line.</summary>
internal static class TextLines
{
    /// <summary>Returns the number of lines. A <see cref="FormatException"/> of the reader comes out with its line number.</summary>
    public static int Read(string text, Action<string> readLine)
    {
        string[] lines = text.Split('\n');
        for (int i = 0; i < lines.Length; i++)
        {
            try
            {
                readLine(lines[i]);
            }
            catch (FormatException error)
            {
                throw new LineFormatException(i + 1, error.Message);
            }
        }

        return lines.Length;
    }
}
