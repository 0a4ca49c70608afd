using Kelvo.Client.Particles;

namespace Kelvo.Client;

/// <summary>The damaged form of a building as an animated model: it shudders as it appears, and stones break off and tumble down.</summary>
internal static class Crumbling
{
    private const string ClipName = "crumble";
    private const float Seconds = 1.6f;
    private const int Poses = 64;
    private const int Stones = 7;
    private const float ShudderMetres = 0.2f;
    private const float Shudders = 9;
    private const float Gone = 0.001f;

    public static PAnimatedModel.Seq[] Sequences { get; } = [new(ClipName, Activities.Spawn)];

    public static Template TemplateOf(string model)
    {
        var size = WorldProps.MeshOf(model).Bounds.Size;
        var clip = new AnimationClip(
            ClipName, Seconds, new PoseFrames(1 + Stones, Poses, (bone, phase) => bone == 0 ? Shudder(phase) : Fall(bone, phase, size)));
        string name = Path.GetFileNameWithoutExtension(model);
        string stoneModel = name.Split('_')[0] + "_block";
        return new Template(name, root =>
        {
            // The body is not below the player, or the map would leave it out of the shadows that it bakes.
            var body = WorldProps.Show(model, new SceneObject("Body", root)).Object;
            var rubble = new SceneObject("Stones", root);
            var stones = Enumerable.Range(0, Stones)
                .Select(_ => WorldProps.Show(stoneModel, new SceneObject("Stone", rubble) { LocalScale = new Vector3(Gone) }).Object);
            rubble.Add(new AnimationPlayer([body, .. stones], [clip]));
            root.Add(new PAnimatedModel { Seqs = Sequences });
        });
    }

    private static BonePose Shudder(float phase) =>
        new(Vector3.UnitX * (ShudderMetres * MathF.Pow(1 - phase, 4) * MathF.Sin(phase * Shudders * MathF.Tau)), Quaternion.Identity);

    /// <summary>Each stone leaves a little after the last, from another side and height, and dwindles where it lands.</summary>
    private static BonePose Fall(int stone, float phase, Vector3 size)
    {
        const float GoldenAngle = 137.5f;
        const float Delay = 0.035f;
        const float Flight = 0.45f;
        const float DwindlesFrom = 0.8f;

        float flown = Maths.Clamp01((phase - stone * Delay) / Flight);
        float from = size.Y * (0.75f - 0.05f * stone);
        var place = Vector3.UnitZ.RotatedY(stone * GoldenAngle) * (size.X * (0.25f + 0.4f * flown));
        place.Y = from * (1 - flown * flown);
        float scale = Math.Min(flown * 8, 1) * Maths.InverseLerp(1, DwindlesFrom, phase);
        return new BonePose(place, Maths.Euler(flown * 250, stone * GoldenAngle, 0), Math.Max(scale, Gone));
    }
}
