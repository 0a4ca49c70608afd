using System.Runtime.CompilerServices;
using Kelvo.Client.Particles;

namespace Kelvo.Client;

/// <summary>Shows a unit's view to the particle system. Every bone counts as one hitbox, a small cube.</summary>
public sealed class ParticleEntity : IParticleEntity
{
    private const float HitboxHalfSize = 8;
    private const float HitboxRadius = 10;

    // An entry goes when its view does.
    private static readonly ConditionalWeakTable<SceneObject, ParticleEntity> cache = [];

    private readonly IAttachmentSource? animator;
    private Dictionary<string, PModel?>? bakedParts;
    private Dictionary<string, SceneObject?>? namedBones;
    private float scale;
    private SceneObject[]? bones;
    private (int Stamp, Vector3 Pos, Quaternion Rot)[]? poses;

    private ParticleEntity(SceneObject view, IAttachmentSource? animator)
    {
        View = view;
        this.animator = animator;
    }

    public SceneObject View { get; }
    public bool IsValid => Exists(View) && View.ActiveInHierarchy;
    public SceneObject[] Bones => bones ??= [.. View.GetInChildren<SkinnedMeshRenderer>(includeInactive: true)?.Bones ?? []];
    public int BoneCount => Bones.Length;
    public int HitboxCount => BoneCount;
    public float ModelScale => scale > 0 ? scale : ViewScale;

    private float ViewScale => Exists(View) ? View.LocalScale.Y : 1;

    /// <summary>The one entity of a view. A model scale of 0 keeps the one it has.</summary>
    public static ParticleEntity? Of(SceneObject? view, IAttachmentSource? anim = null, float modelScale = 0)
    {
        if (!Exists(view))
            return null;

        if (!cache.TryGetValue(view, out var entity))
        {
            entity = new ParticleEntity(view, anim ?? view.GetInChildren<IAttachmentSource>());
            cache.Add(view, entity);
        }
        if (modelScale > 0)
            entity.scale = modelScale;
        return entity;
    }

    public static Quaternion SourceRotation(Quaternion rotation) => default(ControlPoint).TurnedLike(rotation).Rotation;

    public SceneObject? Bone(string? name)
    {
        if (!Exists(View) || string.IsNullOrEmpty(name))
            return null;

        namedBones ??= [];
        if (!namedBones.TryGetValue(name, out var bone) || !Exists(bone))
            namedBones[name] = bone = View.FindDeep(name);
        return bone;
    }

    /// <summary>A rigid model of one part of the unit, centred, as it stood when first asked for; null without such a part.</summary>
    public PModel? BakePart(string name)
    {
        bakedParts ??= [];
        if (!bakedParts.TryGetValue(name, out var model))
            bakedParts[name] = model = Bake(name);
        return model;
    }

    /// <summary>Bones that the unit lacks are left out, and the others share their weight.</summary>
    public bool SnapshotPoint(PSnapshot? snapshot, int index, out Vector3 world)
    {
        world = Vector3.Zero;
        if (snapshot is not { Skin: { } skin, Bones: { } names } || (uint)index >= snapshot.Count)
            return false;

        var sum = Vector3.Zero;
        float total = 0;
        foreach (var (bone, weight, local) in skin[index])
        {
            if ((uint)bone < names.Length && Bone(names[bone]) is { } joint)
            {
                sum += PMath.ToSource(joint.TransformPoint((local with { X = -local.X }) * PMath.UnitToMeter)) * weight;
                total += weight;
            }
        }

        world = total > 0 ? sum / total : Vector3.Zero;
        return total > 0;
    }

    /// <summary>An unknown name gives the frame of the unit's root.</summary>
    public bool GetAttachment(string name, out Vector3 pos, out Vector3 fwd, out Vector3 left, out Vector3 up)
    {
        var anchor = (Exists(animator) ? animator.Attachment(name) : null) ?? View;
        var frame = Exists(anchor)
            ? new ControlPoint { Pos = PMath.ToSource(anchor.Position) }.TurnedLike(anchor.Rotation)
            : default;
        pos = frame.Pos;
        fwd = frame.Fwd;
        left = frame.Left;
        up = frame.Up;
        return Exists(anchor);
    }

    /// <summary>Functions ask this for every particle, so during the world's tick each bone is read once.</summary>
    public bool GetBone(int index, out Vector3 pos, out Quaternion rot)
    {
        pos = Vector3.Zero;
        rot = Quaternion.Identity;
        if ((uint)index >= BoneCount || !Exists(Bones[index]))
            return false;

        poses ??= new (int, Vector3, Quaternion)[BoneCount];
        if (!ParticleWorld.InTick || !ParticleWorld.BoneCache || poses[index].Stamp != ParticleWorld.TickStamp)
            poses[index] = (ParticleWorld.TickStamp, PMath.ToSource(Bones[index].Position), SourceRotation(Bones[index].Rotation));
        (_, pos, rot) = poses[index];
        return true;
    }

    public bool GetHitbox(int index, out int bone, out Vector3 mins, out Vector3 maxs, out float radius)
    {
        bone = index;
        maxs = new Vector3(HitboxHalfSize * ModelScale);
        mins = -maxs;
        radius = HitboxRadius * ModelScale;
        return (uint)index < BoneCount;
    }

    private PModel? Bake(string name)
    {
        var renderers = new List<Renderer>();
        if (Exists(View))
            View.GetAllInChildren(renderers, includeInactive: true);
        var part = renderers.Find(renderer =>
            renderer.Object.Name.Equals(name, StringComparison.OrdinalIgnoreCase) || renderer.Object.Name.EndsWith("." + name));
        if (part?.Mesh is null)
            return null;

        var mesh = (part as SkinnedMeshRenderer)?.BakeMesh() ?? part.Mesh;
        var toView = part.Object.LocalToWorld * View.WorldToLocal;
        var centred = toView * Matrix4x4.CreateTranslation(-Vector3.Transform(mesh.Bounds.Center, toView));
        var unturned = centred * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(View.Rotation));
        return new PModel(new PModel.Part(mesh, part.Materials, unturned));
    }
}
