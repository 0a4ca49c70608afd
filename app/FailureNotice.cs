namespace Marvessa;

/// <summary>Tells a player who has no terminal why the game has ended with a failure.</summary>
internal sealed class FailureNotice : IDisposable
{
    private string? lastError;

    public FailureNotice() => Log.Written += Remember;

    public void Dispose()
    {
        Log.Written -= Remember;
        if (AppInfo.ExitCode != 0 && lastError is not null && !Terminal.IsPresent)
            MessageBox.ShowError(lastError);
    }

    private void Remember(LogLevel level, string line)
    {
        if (level == LogLevel.Error)
            lastError = line.Split('\n')[0];
    }
}
