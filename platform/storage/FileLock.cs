namespace Kelvo.Platform;

/// <summary>Keeps other processes from changing a file between one's own reading and writing of it.</summary>
public static class FileLock
{
    private const int RetryMilliseconds = 2;

    /// <summary>Held until it is disposed or its process ends.</summary>
    /// <exception cref="IOException">Another process doesn't let go, or the folder cannot be written.</exception>
    public static IDisposable Take(string path, double patienceSeconds = 3)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        string lockFile = path + ".lock";
        for (double end = Clock.Seconds + patienceSeconds; ; Thread.Sleep(RetryMilliseconds))
        {
            try
            {
                return new FileStream(lockFile, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
            }
            catch (IOException) when (File.Exists(lockFile) && Clock.Seconds < end)
            {
                // Somebody else has it, for a moment.
            }
        }
    }
}
