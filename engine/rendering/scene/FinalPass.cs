namespace Kelvo.Engine;

/// <summary>
/// Brings a scene that was not drawn straight onto the screen there: scaled, resolved, and graded while the own hero is dead.
/// </summary>
internal static class FinalPass
{
    private const string ShaderName = "Hidden/FinalPass";
    private const string DeathKeyword = "DEATH_LOOK";

    private static readonly PropertyId DeathFxId = "_KelvoDeathFx";
    private static readonly CommandList commands = new();

    private static RenderTarget? scene;
    private static Material? material;

    private static bool ShowsDeath => Shader.Globals.GetFloat(DeathFxId) > 0;

    /// <summary>The target for the main camera; null when the screen itself will do.</summary>
    public static RenderTarget? SceneTarget()
    {
        int width = Math.Max(1, (int)MathF.Round(Screen.Width * RenderSettings.RenderScale));
        int height = Math.Max(1, (int)MathF.Round(Screen.Height * RenderSettings.RenderScale));
        int samples = Math.Max(1, RenderSettings.Samples);
        if (width == Screen.Width && height == Screen.Height && samples == 1 && !ShowsDeath)
            return null;

        if (scene is null || (scene.Width, scene.Height, scene.Samples) != (width, height, samples))
        {
            scene?.Dispose();
            scene = new RenderTarget(width, height, TextureFormat.Rgba8, depthBuffer: true, samples) { Name = "Scene" };
        }

        return scene;
    }

    public static void CompileDeathLook() => Shader.Find(ShaderName)?.Compile(skinned: false, DeathKeyword);

    public static void Present(RenderTarget? sceneTarget)
    {
        if (sceneTarget is null)
            return;

        material ??= new Material(ShaderName);
        material.SetKeyword(DeathKeyword, ShowsDeath);
        Viewport.SetTarget(null);
        commands.Reset();
        commands.Blit(sceneTarget, null, material);
        commands.Execute();
    }
}
