namespace Kelvo.Client;

/// <summary>The effects of the trees: they tip over like a game piece, bounce once, and sink into the felt.</summary>
internal static class TreeEffects
{
    private const string ClipName = "fall";
    private const float TipOverShare = 0.68f;
    private const float LyingAngle = 68;
    private const float BounceAngle = 9;
    private const float HingeHeight = 0.45f;

    private static readonly AnimationClip Clip = new(ClipName, 0.95f, new PoseFrames(1, 28, (_, phase) => PoseAt(phase)));

    public static KelvoTreeFxDef? Define(string path)
    {
        string model = Path.GetFileName(path);
        if (!path.StartsWith(KelvoTreeFxDef.Folder) || !WorldProps.Models.ContainsKey(model))
            return null;

        string side = model.Contains("thorn") ? "burnt" : "living";
        return new KelvoTreeFxDef
        {
            Stump = WorldProps.MeshOf(side + "_stump"),
            Fall = new Template(model, root => BuildFall(model, root)),
            FallClip = ClipName,
            FallLife = 2.4f,
            FallRadius = 1.08f,
            Phases = [new(Gravity: -420, Drag: 0.02f, FadeStart: 1, FadeEnd: 1.4f)],
            CutParticles = [$"particles/world_destruction_fx/tree_{side}.qpcf"],
            GrowStartScale = 0.2f,
        };
    }

    private static void BuildFall(string model, SceneObject root)
    {
        var hinge = new SceneObject("Hinge", root) { LocalPosition = Vector3.UnitY * HingeHeight };
        WorldProps.Show(model, new SceneObject("Tree", hinge) { LocalPosition = Vector3.UnitY * -HingeHeight });
        root.Add(new AnimationPlayer([hinge], [Clip]));
    }

    private static BonePose PoseAt(float phase)
    {
        float angle = phase < TipOverShare
            ? LyingAngle * MathF.Pow(phase / TipOverShare, 2.2f)
            : LyingAngle - BounceAngle * MathF.Sin(MathF.PI * Maths.InverseLerp(TipOverShare, 1, phase));
        return new BonePose(Vector3.UnitY * HingeHeight, Maths.Euler(angle, 0, 0));
    }
}
