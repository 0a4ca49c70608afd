using System.Text;

namespace Kelvo.Platform;

/// <summary>Replaces a file so that a crash at any moment leaves either the old content or the new, never half or none.</summary>
public static class AtomicFile
{
    private const string DraftExtension = ".tmp";
    private const double PatienceSeconds = 2;

    private static readonly TimeSpan AbandonedAfter = TimeSpan.FromHours(1);

    /// <summary>Null when there is no such file. A file that can't be read throws: nobody must take it for an empty one.</summary>
    public static byte[]? Read(string path) =>
        HeldFile.Await(path, PatienceSeconds, () => File.Exists(path) ? File.ReadAllBytes(path) : null);

    public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    public static void Write(string path, ReadOnlySpan<byte> bytes, bool ownerOnly = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);

        // Another process may be writing the same file.
        string draft = $"{path}.{Guid.NewGuid():N}{DraftExtension}";
        try
        {
            WriteNew(draft, bytes, ownerOnly);
            HeldFile.Await(path, PatienceSeconds, () =>
            {
                File.Move(draft, path, overwrite: true);
                return true;
            });
        }
        finally
        {
            if (File.Exists(draft))
                File.Delete(draft);
        }
    }

    /// <summary>Removes what writers left behind that were killed. Another game may be writing in the same folder now.</summary>
    public static void DeleteAbandonedDrafts(string folder)
    {
        if (!Directory.Exists(folder))
            return;

        try
        {
            foreach (var draft in new DirectoryInfo(folder).EnumerateFiles("*" + DraftExtension))
            {
                if (DateTime.UtcNow - draft.LastWriteTimeUtc > AbandonedAfter)
                    draft.Delete();
            }
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[Settings] Старые черновики в {folder} не удалены: {failure.Message}");
        }
    }

    private static void WriteNew(string path, ReadOnlySpan<byte> bytes, bool ownerOnly)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (ownerOnly && !OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;

        using var stream = new FileStream(path, options);
        stream.Write(bytes);
        stream.Flush(flushToDisk: true);
    }
}
