/// <summary>The runtime calls this, by its name, in a server process that was started with this assembly as its start-up hook.</summary>
[System.Diagnostics.CodeAnalysis.SuppressMessage("Design", "CA1050", Justification = "The runtime looks for it outside of any namespace.")]
internal static class StartupHook
{
    public static void Initialize() => new SceneObject(nameof(Kelvo.Tools.Stagehand)).Add<Kelvo.Tools.Stagehand>();
}
