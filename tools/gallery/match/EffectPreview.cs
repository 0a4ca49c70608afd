using Kelvo.Client.Particles;

namespace Kelvo.Tools;

/// <summary>Plays an effect without a match, with the control points and the release that its script gives for a preview.</summary>
public sealed class EffectPreview
{
    private readonly (int Cp, Vector3 Vector, bool IsValue)[] points;

    public EffectPreview(string path)
    {
        Path = path;
        var root = Kv.Parse(Resources.Bytes(PDef.Folder + PDef.Key(path)));
        var settings = root["m_controlPointConfigurations"].Elements()
            .FirstOrDefault(entry => entry.String("m_name") == "preview", Kv.Null);
        points =
            [.. settings["m_drivers"].Elements().Select(kv => (kv.Int("m_iControlPoint"), kv.Vec3("m_vecOffset"), kv.Bool("m_bValue")))];
        ReleaseTime = settings.Has("m_flReleaseTime") ? settings.Float("m_flReleaseTime") : null;
    }

    /// <summary>The paths of all effects.</summary>
    public static IEnumerable<string> Paths => PTextures.Manifest["roots"].Elements().Select(root => root.Str!);

    public string Path { get; }

    /// <summary>Seconds after which its caller would release it, if the script says so.</summary>
    public float? ReleaseTime { get; }

    /// <summary>
    /// Starts the effect looking east. Preview places are counted from <paramref name="origin"/>; preview values stand as they are.
    /// </summary>
    public FxHandle Play(Vector3 origin)
    {
        var fx = KelvoFx.Create(Path, PDef.Load(Path) is { ScreenSpace: true } ? Vector3.Zero : origin, Maths.YawRotation(90));
        foreach (var (cp, vector, isValue) in points)
        {
            if (isValue)
            {
                KelvoFx.SetControlPointValue(fx, cp, vector);
            }
            else
            {
                KelvoFx.SetControlPoint(fx, cp, origin + PMath.ToOstra(vector));
            }
        }
        return fx;
    }
}
