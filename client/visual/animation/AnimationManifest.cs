namespace Kelvo.Client;

/// <summary>Something that happens at a second of a clip.</summary>
public readonly record struct ClipEvent(float Time, string Class, Json? Keys);

/// <summary>One clip of a manifest. An empty activity marks a sequence, which is played by name only.</summary>
public sealed record ManifestClip(
    string Name, string Activity, int Weight, bool Looping, float FadeIn, float FadeOut, string[] Modifiers, ClipEvent[] Events);

/// <summary>A named place on a model: a bone, with an offset unless it is the bone itself.</summary>
public readonly record struct AttachmentPoint(string Bone, (Vector3 Position, Quaternion Rotation)? Offset)
{
    /// <summary>From game units and (pitch, yaw, roll) in degrees, both in the mirrored space of the models.</summary>
    public static AttachmentPoint FromModelSpace(string bone, Vector3 origin, Vector3 angles)
    {
        var position = origin * new Vector3(-KelvoUnits.ToOstra, KelvoUnits.ToOstra, KelvoUnits.ToOstra);
        var radians = Vector3.LessThanOrEqualAll(Vector3.Abs(angles), new Vector3(0.001f)) ? Vector3.Zero : angles * Maths.Deg2Rad;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, radians.Y)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitY, radians.X)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitX, radians.Z);
        bool isBoneItself = position.LengthSquared() < 1e-10f && turn.W > 0.999999f;
        return new AttachmentPoint(bone, isBoneItself ? null : (position, new Quaternion(turn.X, -turn.Y, -turn.Z, turn.W)));
    }
}

/// <summary>
/// Which clips of a model play which activities, their events and masks, and the model's attachments. Shared, never changed.
/// </summary>
public sealed class AnimationManifest
{
    private const float DefaultFade = 0.2f;
    private const int DefaultFps = 30;

    /// <exception cref="FormatException">The clips are missing, or a value is of the wrong type.</exception>
    public AnimationManifest(Json document)
    {
        Exact = Value(document, "modifiersExact", JsonKind.Bool)?.AsBool() ?? false;
        var animations = Value(document, "animations", JsonKind.Array) ?? throw new FormatException("The manifest has no \"animations\".");
        Clips = [.. animations.Items.Select(ReadClip).Where(clip => clip.Name.Length > 0 && !clip.Activity.EndsWith("_STATUE"))];
        foreach (var entry in document["attachments"]?.Items ?? [])
        {
            if (entry.Str("name") is { } name && entry.Str("bone") is { } bone)
                Attachments[name] = AttachmentPoint.FromModelSpace(bone, Triple(entry["origin"]), Triple(entry["angles"]));
        }

        foreach (var (clip, bones) in (document["masks"] ?? Json.NewObject()).Members.Where(mask => mask.Value.Items.Count > 0))
            Masks[clip] = [.. bones.Items.Select(bone => bone.AsString())];
    }

    public bool Exact { get; }

    public List<ManifestClip> Clips { get; }

    public Dictionary<string, AttachmentPoint> Attachments { get; } = [];

    /// <summary>By clip name, the bones that the clip is limited to.</summary>
    public Dictionary<string, string[]> Masks { get; } = [];

    private static ManifestClip ReadClip(Json entry)
    {
        int fps = Math.Max(1, Value(entry, "fps", JsonKind.Number)?.AsInt() ?? DefaultFps);
        var modifiers = Value(entry, "modifiers", JsonKind.Array)?.Items ?? [];
        var events = Value(entry, "events", JsonKind.Array)?.Items ?? [];
        return new ManifestClip(
            Value(entry, "name", JsonKind.String)?.Text ?? "",
            Value(entry, "activity", JsonKind.String)?.Text ?? "",
            Value(entry, "weight", JsonKind.Number)?.AsInt() ?? 1,
            Value(entry, "looping", JsonKind.Bool)?.AsBool() ?? false,
            Value(entry, "fadeIn", JsonKind.Number)?.AsFloat() ?? DefaultFade,
            Value(entry, "fadeOut", JsonKind.Number)?.AsFloat() ?? DefaultFade,
            [.. modifiers.Select(modifier => modifier.AsString()).Where(modifier => modifier != "anim").Distinct()],
            [.. events.Select(happening => ReadEvent(happening, fps)).OrderBy(happening => happening.Time)]);
    }

    private static ClipEvent ReadEvent(Json entry, int fps)
    {
        var frame = Value(entry, "frame", JsonKind.Number) ?? throw new FormatException("An event has no \"frame\".");
        return new ClipEvent(frame.AsFloat() / fps, entry.Str("class") ?? "", entry["keys"] is { IsObject: true } keys ? keys : null);
    }

    private static Json? Value(Json owner, string key, JsonKind kind) => owner[key] switch
    {
        null or { IsNull: true } => null,
        var value => value.Kind == kind ? value : throw new FormatException($"\"{key}\" must be of the kind {kind}."),
    };

    private static Vector3 Triple(Json? list) =>
        list?.Items is [{ IsNumber: true } x, { IsNumber: true } y, { IsNumber: true } z, ..]
            ? new(x.AsFloat(), y.AsFloat(), z.AsFloat())
            : default;
}
