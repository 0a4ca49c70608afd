using System.Text;

namespace Kelvo.Data.Tests;

/// <summary>Gives each test an unloaded store whose documents it may replace.</summary>
public abstract class DataTest : IDisposable
{
    protected DataTest() => GameData.Unload();

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        Resources.ClearOverrides();
        GameData.Unload();
    }

    /// <summary>Replaces a document of definitions; null removes it.</summary>
    protected static void Write(string document, string? json) =>
        Resources.Override(GameData.Folder + document, json is null ? null : Encoding.UTF8.GetBytes(json));
}
