namespace Kelvo.Tools;

/// <summary>Tries a path from the command line before any work is done for it.</summary>
internal static class OutputPath
{
    /// <exception cref="FormatException">The file cannot be written.</exception>
    public static string File(string path) => Try(path, () =>
    {
        bool existed = System.IO.File.Exists(path);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path)) ?? path);
        new FileStream(path, FileMode.OpenOrCreate, FileAccess.Write).Dispose();
        if (!existed)
            System.IO.File.Delete(path);
    });

    /// <exception cref="FormatException">No file can be written into the folder.</exception>
    public static string Folder(string path) => Try(path, () =>
    {
        string probe = Path.Combine(Directory.CreateDirectory(path).FullName, Path.GetRandomFileName());
        System.IO.File.Create(probe, bufferSize: 1, FileOptions.DeleteOnClose).Dispose();
    });

    private static string Try(string path, Action write)
    {
        try
        {
            write();
            return path;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException)
        {
            throw new FormatException($"\"{path}\" cannot be written: {failure.Message}");
        }
    }
}
