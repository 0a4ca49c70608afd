namespace Kelvo.Platform;

/// <summary>Keeps other processes from changing a file between one's own reading and writing of it.</summary>
public static class FileLock
{
    /// <summary>Held until it is disposed or its process ends.</summary>
    /// <exception cref="IOException">Another process doesn't let go, or the folder cannot be written.</exception>
    public static IDisposable Take(string path, double patienceSeconds = 3)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        string lockFile = path + ".lock";
        return HeldFile.Await(lockFile, patienceSeconds,
            () => new FileStream(lockFile, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None));
    }
}
