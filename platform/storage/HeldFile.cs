namespace Kelvo.Platform;

/// <summary>Repeats what fails while another program holds the file: virus scanners, backups and editors do, for a moment.</summary>
internal static class HeldFile
{
    private const int RetryMilliseconds = 2;

    public static T Await<T>(string path, double patienceSeconds, Func<T> attempt)
    {
        for (double end = Clock.Seconds + patienceSeconds; ; Thread.Sleep(RetryMilliseconds))
        {
            try
            {
                return attempt();
            }
            catch (Exception failure) when (MayPass(failure) && File.Exists(path) && Clock.Seconds < end)
            {
                // Somebody else has it.
            }
        }
    }

    // Windows refuses to replace an open file in the same words as one without the right to.
    private static bool MayPass(Exception failure) =>
        failure is IOException || (failure is UnauthorizedAccessException && OperatingSystem.IsWindows());
}
