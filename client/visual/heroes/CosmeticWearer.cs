namespace Kelvo.Client;

/// <summary>On a cosmetic item's template: the attachment points that the item adds to its wearer.</summary>
public sealed class CosmeticAttachments : Component
{
    public readonly List<(string Name, string Bone, Vector3 Origin, Vector3 Angles)> Entries = [];
}

/// <summary>Grafts cosmetic items onto a hero's skeleton: bones of the same name are shared, an item's extra bones join it.</summary>
internal sealed class CosmeticWearer
{
    private readonly SceneObject body;
    private readonly KelvoAnimator? anim;
    private readonly Dictionary<string, SceneObject> bones = new(StringComparer.OrdinalIgnoreCase);

    public CosmeticWearer(SceneObject body, KelvoAnimator? anim)
    {
        this.body = body;
        this.anim = anim;
        foreach (var bone in Descendants(body).Prepend(body))
            bones.TryAdd(bone.Name, bone);
    }

    public void Wear(string? model)
    {
        if (CosmeticFigures.Load(model)?.Instantiate() is not { } item)
            return;

        foreach (var (name, bone, origin, angles) in item.Get<CosmeticAttachments>()?.Entries ?? [])
            anim?.AddWearableAttachment(name, bone, origin, angles);

        var parts = Descendants(item).ToLookup(part => part.Get<Renderer>() is not null);
        foreach (var bone in parts[false])
        {
            if (bones.TryAdd(bone.Name, bone))
                bone.SetParent(BoneFor(bone.Parent));
        }

        foreach (var part in parts[true])
            Attach(part, model!);
        item.Destroy();
    }

    private static IEnumerable<SceneObject> Descendants(SceneObject root) =>
        root.Children.SelectMany(child => Descendants(child).Prepend(child));

    private SceneObject BoneFor(SceneObject? itemBone) => itemBone is null ? body : bones.GetValueOrDefault(itemBone.Name, body);

    private void Attach(SceneObject part, string model)
    {
        part.Layer = body.Layer;
        if (part.Get<SkinnedMeshRenderer>() is not { } skin)
        {
            part.SetParent(BoneFor(part.Parent));
            return;
        }

        skin.Bones = Array.ConvertAll(skin.Bones, BoneFor);
        part.Name = model;
        part.SetParent(body);

        // A hero is only posed while it is seen, and an item may have replaced the part by which that is known.
        if (body.Get<AnimationPlayer>() is { CulledWith.Object.ActiveSelf: false } player)
            player.CulledWith = skin;
    }
}
