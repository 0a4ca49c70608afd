namespace Kelvo.Client;

/// <summary>
/// File work that must never stop the game. Its failures cannot be logged either: the log is what is being written.
/// </summary>
internal static class DiagnosticFile
{
    public static void Try(Action work)
    {
        try
        {
            work();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // The line or the file is lost.
        }
    }

    /// <summary>Also a file that is still being written; empty for one that is missing or unreadable.</summary>
    public static string Read(string path)
    {
        string text = "";
        if (!File.Exists(path))
            return text;

        Try(() =>
        {
            using var reader =
                new StreamReader(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete));
            text = reader.ReadToEnd();
        });
        return text;
    }
}
