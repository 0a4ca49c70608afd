using Kelvo.Client.Particles;
using Kelvo.Content;

namespace Kelvo.Client.Tests;

/// <summary>An empty particle world with a camera, definitions written in the test, and what was logged.</summary>
public abstract class ParticleTest : IDisposable
{
    protected const float Frame = 1f / 30;

    protected const string Burst = """ "m_Emitters": [{"_class": "C_OP_InstantaneousEmitter", "m_nParticlesToEmit": 3}] """;
    protected const string Endless = """ "m_Emitters": [{"_class": "C_OP_ContinuousEmitter", "m_flEmitRate": 90}] """;
    protected const string Decay = """ "m_Operators": [{"_class": "C_OP_Decay"}] """;
    protected const string Sprites = """ "m_Renderers": [{"_class": "C_OP_RenderSprites"}] """;

    private static int defined;

    protected ParticleTest()
    {
        Scenes.Clear(includeKept: true);
        ParticleWorld.Tick(0);
        ParticleWorld.Ground = null;
        ParticleWorld.DetailLevel = 2;
        new SceneObject("Camera").Add<Camera>().Orbit(Vector3.Zero, 30, 60);
        Log.Written += Remember;
    }

    /// <summary>Warnings and errors.</summary>
    protected List<string> Logged { get; } = [];

    public void Dispose()
    {
        Log.Written -= Remember;
        ParticleWorld.Ground = null;
        Scenes.Clear(includeKept: true);
        Resources.ClearOverrides();
        GC.SuppressFinalize(this);
    }

    protected static byte[] Pack(string json) => KvWriter.Pack(Json.Parse(json));

    /// <summary>Definitions are cached for good, so each gets a path of its own.</summary>
    protected static string Define(byte[] file)
    {
        string key = $"particles/test/effect_{defined++}";
        Resources.Override(PDef.Folder + key, file);
        return key + PDef.Extension;
    }

    protected static string Define(params string[] members) => Define(Pack($"{{{string.Join(',', members)}}}"));

    protected static FxHandle Play(string path) => KelvoFx.Create(path, Vector3.Zero);

    protected static void Run(float seconds)
    {
        for (int i = 0; i < MathF.Round(seconds / Frame); i++)
            FrameLoop.Run(Frame);
    }

    private void Remember(LogLevel level, string message)
    {
        if (level != LogLevel.Info)
            Logged.Add(message);
    }
}
