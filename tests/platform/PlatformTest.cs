namespace Kelvo.Platform.Tests;

/// <summary>Gives a test an empty scene, a folder of its own and the errors that were logged.</summary>
public abstract class PlatformTest : IDisposable
{
    protected PlatformTest()
    {
        Log.Written += Remember;
        AppInfo.DataFolder = Folder;
    }

    protected string Folder { get; } = Directory.CreateTempSubdirectory("kelvo-test").FullName;

    protected List<string> Errors { get; } = [];

    public void Dispose()
    {
        Scenes.Clear(includeKept: true);
        Settings.Open(null);
        JsonFile.SetAside.Clear();
        Time.Scale = 1f;
        Log.Written -= Remember;
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    protected static void RunFrames(int count = 1)
    {
        for (int i = 0; i < count; i++)
            FrameLoop.Run(0.1f);
    }

    private void Remember(LogLevel level, string message)
    {
        if (level == LogLevel.Error)
            Errors.Add(message);
    }
}
