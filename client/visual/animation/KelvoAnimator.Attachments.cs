namespace Kelvo.Client;

// The named places on the model, for effects, projectiles and the camera.
public sealed partial class KelvoAnimator
{
    /// <summary>So many effects can hang on an attachment without garbage.</summary>
    internal const int RoomOnAttachment = 16;

    private const string AttachmentPrefix = "attach:";

    private readonly Dictionary<string, SceneObject?> attachCache = [];

    private Dictionary<string, AttachmentPoint> attachments = [];

    /// <summary>The object that follows the named place; null when the model has no such place.</summary>
    public SceneObject? Attachment(string? name)
    {
        if (name is null || !attachments.ContainsKey(name))
            return null;

        return attachCache.TryGetValue(name, out var cached) && (cached is null || Exists(cached))
            ? cached
            : attachCache[name] = Resolve(name);
    }

    public bool IsAttachment(SceneObject? candidate) => candidate is not null && attachCache.ContainsValue(candidate);

    /// <summary>Adds a place from a cosmetic item, in game units and degrees, unless the name is taken.</summary>
    public void AddWearableAttachment(string? name, string? bone, Vector3 origin, Vector3 angles)
    {
        if (!string.IsNullOrEmpty(name) && !string.IsNullOrEmpty(bone)
            && attachments.TryAdd(name, AttachmentPoint.FromModelSpace(bone, origin, angles)))
        {
            attachCache.Remove(name);
        }
    }

    private void UseAttachments(AnimationManifest manifest)
    {
        foreach (var made in attachCache.Values.Where(cached => cached?.Name.StartsWith(AttachmentPrefix) == true))
            made!.Destroy();

        attachCache.Clear();
        attachments = new(manifest.Attachments);
        foreach (string name in attachments.Keys)
            Attachment(name)?.ReserveChildren(RoomOnAttachment);
    }

    private SceneObject? Resolve(string name)
    {
        if (!attachments.TryGetValue(name, out var point) || FindBone(point.Bone) is not { } bone)
            return null;

        return point.Offset is var (position, rotation)
            ? new SceneObject(AttachmentPrefix + name, bone) { LocalPosition = position, LocalRotation = rotation }
            : bone;
    }

    private SceneObject? FindBone(string name) => Object.FindDeep(name);
}
