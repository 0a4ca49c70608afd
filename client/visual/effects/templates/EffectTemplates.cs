/*
 * Keeps the table from effect paths to the builders that assemble their parts in code. KelvoFxPool
 * registers Define with Resources, so loading a "Particles/" resource can end in a lookup here.
 * The returned template carries the path and its builder, which adds emitters, lines and controls
 * to a root object.
 */
using Kelvo.Client.Particles;

namespace Kelvo.Client;

/// <summary>The effects that are made of parts in code and not written as a script.</summary>
public static class EffectTemplates
{
    /// <summary>A creep turns to gold: from control point 0 a thread is drawn to point 1, and its worth flies along it.</summary>
    public const string GoldenThread = "particles/items2_fx/hand_of_midas.qpcf";

    private const float Flight = 0.5f;

    private static readonly Color Gold = Color.Hex(0xFFC21E);
    private static readonly Color PaleGold = Color.Hex(0xFFF0B0);

    private static readonly Dictionary<string, Action<SceneObject>> Builders = new()
    {
        [GoldenThread] = BuildGoldenThread,
    };

    public static bool Has(string path) => Builders.ContainsKey(path);

    internal static Template? Define(string resource)
    {
        // Both sides go through PDef.Key, as in the pool's own lookup. A miss yields a default
        // pair, so a null builder means no match.
        var (path, build) = Builders.FirstOrDefault(entry => resource == "Particles/" + PDef.Key(entry.Key));
        return build is null ? null : new Template(path, build);
    }

    private static void BuildGoldenThread(SceneObject root)
    {
        var purse = new SceneObject("purse", root);
        purse.Add(new KelvoFxEmitter
        {
            Duration = Flight,
            ParticleLifetime = 0.45f,
            PerSecond = 70,
            StartSize = 0.42f,
            ShapeRadius = 0.25f,
            Spin = 5,
            Color = Gold,
        });
        root.Add(new KelvoFxEmitter
        {
            Duration = Flight,
            ParticleLifetime = 0.6f,
            PerSecond = 40,
            StartSize = 0.18f,
            RiseSpeed = 1.2f,
            Color = PaleGold,
        });
        // The line lives 2 × 0.5 = 1 s and its alpha starts falling at 0.4 s. The root emitter
        // plays 0.5 + 0.6 = 1.1 s, so the instance outlasts the line.
        root.Add(new KelvoParticleControl
        {
            EndControlPoint = 1,
            Line = root.Add(new KelvoFxLine { Width = 0.14f, Color = PaleGold }),
            LineFade = new LineFade { Life = 2 * Flight, ParticleLife = 2 * Flight, AlphaOut = 0.6f, WidthOverLife = share => 1 - share },
            SpreadAlongPath = true,
            Driver = new PathDriver { Travel = Flight },
            Carrier = purse,
        });
    }
}
