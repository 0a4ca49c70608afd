/*
 * Plays the falling copies of cut trees and reuses them. StartFall takes an idle copy from the
 * kind's stack or makes one, sets it where the tree stands and adds it to the running falls.
 * TickFalls ages and moves them, and when a fall's life is over it hides the copy and returns it
 * to its stack. Copies hang below one root object, which is made on first need and again after
 * Reset.
 */
namespace Kelvo.Client;

public static partial class KelvoTreeFx
{
    private const float DragStepsPerSecond = 30;

    private static readonly List<Fall> falls = [];
    private static readonly MaterialBlock tintBlock = new();
    private static SceneObject? root;

    /// <summary>The number of trees that are falling now.</summary>
    public static int FallCount => falls.Count;

    private static void StartFall(KelvoTrees.Tree tree, Kind kind)
    {
        // With an empty stack the definition must have a Fall, which Cut checks first. A Fall
        // without a renderer yields null, and the tree then goes down without a falling copy.
        if ((kind.IdleFalls.TryPop(out var idle) ? idle : NewFall(kind)) is not { } fall)
            return;

        // Only the rotation is kept from the matrix, because the scale of the copy comes from the
        // definition.
        Matrix4x4.Decompose(tree.Matrix, out _, out var rotation, out _);
        fall.Object.Position = tree.Position;
        fall.Object.Rotation = rotation;
        fall.Object.LocalScale = new Vector3(kind.Def.FallRadius);
        fall.Age = 0;
        fall.RiseSpeed = 0;
        // A reused copy may have stood in for a tree of another tint or material, so both are set
        // for each fall.
        tintBlock.SetVector(KelvoInstancedRenderer.ObjectTint, tree.Tint);
        tintBlock.SetFloat(KelvoInstancedRenderer.ReceiveTreeShadow, 0);
        fall.Renderer.Material = tree.Batch!.Material;
        fall.Renderer.SetBlock(tintBlock);
        fall.Object.SetActive(true);
        fall.Player?.Restart(kind.Def.FallClip, loop: false);
        falls.Add(fall);
    }

    private static Fall? NewFall(Kind kind)
    {
        var instance = kind.Def.Fall!.Instantiate(root ??= new SceneObject("TreeFx"), active: false);
        // The instance is made inactive, so the searches have to include inactive objects.
        if (instance.GetInChildren<Renderer>(includeInactive: true) is { } renderer)
            return new Fall(kind, instance, renderer, instance.GetInChildren<AnimationPlayer>(includeInactive: true));
        instance.Destroy();
        return null;
    }

    private static void TickFalls(float dt)
    {
        // Going backwards lets RemoveAt drop an entry without skipping the next one.
        for (int i = falls.Count - 1; i >= 0; i--)
        {
            var fall = falls[i];
            fall.Age += dt;
            if (Exists(fall.Object) && fall.Age < fall.Kind.Def.FallLife)
            {
                Move(fall, dt);
                continue;
            }

            falls.RemoveAt(i);
            // A copy whose object is gone leaves the list but must not return to the stack, where
            // a later fall would pick it up.
            if (!Exists(fall.Object))
                continue;
            fall.Object.SetActive(false);
            fall.Kind.IdleFalls.Push(fall);
        }
    }

    private static void Move(Fall fall, float dt)
    {
        foreach (var phase in fall.Kind.Def.Phases)
        {
            float weight = Strength(fall.Age, phase.FadeStart, phase.FadeEnd);
            // Gravity adds to an upward speed, so it takes a negative value to make the tree sink.
            fall.RiseSpeed += weight * phase.Gravity * dt;
            // Drag is the share of speed lost in a thirtieth of a second, and the power fits it to
            // the frame's length. A drag of 0.1 at full weight keeps 0.9 after 1/30 second and
            // 0.81 after 1/15. The clamp keeps the base from going negative, which would give NaN
            // for a fractional power.
            fall.RiseSpeed *= MathF.Pow(Maths.Clamp01(1 - weight * phase.Drag), dt * DragStepsPerSecond);
        }

        fall.Object.Position += Vector3.UnitY * KelvoUnits.U(fall.RiseSpeed * dt);
    }

    /// <summary>One falling tree; it waits in its kind's pool between falls.</summary>
    private sealed record Fall(Kind Kind, SceneObject Object, Renderer Renderer, AnimationPlayer? Player)
    {
        public float Age { get; set; }

        /// <summary>Game units per second.</summary>
        public float RiseSpeed { get; set; }
    }
}
