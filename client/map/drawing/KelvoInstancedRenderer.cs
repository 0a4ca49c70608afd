/*
 * Draws the instances held in Batches for each camera that sees this object's layer. While enabled
 * it listens to Graphics.CameraRendering; from there Submit picks the batches, SubmitBatch culls
 * their cells and instances, and Flush issues the draw. The matrix and tint buffers and the
 * tolerance are shared scratch that SubmitBatch fills and Flush uses up, so one batch has to be
 * flushed before the next begins.
 */
using System.Runtime.InteropServices;

namespace Kelvo.Client;

/// <summary>Draws the map's static meshes as instances, culled cell by cell for each camera.</summary>
public sealed partial class KelvoInstancedRenderer : Component
{
    /// <summary>The height above a tree's base that counts for <see cref="HideTreesNearCamera"/>.</summary>
    public const float TreeCrownHeight = 4;

    /// <summary>
    /// Also the size of the buffers below, which are flushed once full: 2500 gathered instances of
    /// a batch go out as 1023, 1023 and 454.
    /// </summary>
    public const int MaxInstancesPerDraw = 1023;

    public static readonly PropertyId ObjectTint = "_ObjectTint";
    public static readonly PropertyId InstanceTintInv = "_InstanceTintInv";
    public static readonly PropertyId ReceiveTreeShadow = "_ReceiveTreeShadow";

    public static bool DrawDecor = true;
    public static bool DrawLowQuality = true;

    /// <summary>Off while baked shadows stand in for those of the batches.</summary>
    public static bool RealtimeShadows = true;

    /// <summary>
    /// Lets the tree batches cast shadows while RealtimeShadows is off; it changes nothing while
    /// that is on.
    /// </summary>
    public static bool RealtimeTreeShadows;

    /// <summary>The radius round the camera inside which trees are not drawn.</summary>
    public static float HideTreesNearCamera;

    public readonly List<Batch> Batches = [];

    private readonly Matrix4x4[] matrices = new Matrix4x4[MaxInstancesPerDraw];
    private readonly Vector4[] inverseTints = new Vector4[MaxInstancesPerDraw];
    private readonly MaterialBlock block = new();

    /// <summary>The error of its mesh that none of the gathered instances would show.</summary>
    private float tolerance;

    /// <summary>Queues what a camera sees, and returns the number of draws.</summary>
    public int Submit(Camera camera)
    {
        var frustum = camera.Frustum;
        int draws = 0;
        foreach (var batch in Batches)
        {
            if (batch is { Mesh: not null, Material: not null } && (DrawDecor || !batch.Decor) && (DrawLowQuality || !batch.LowQuality))
                draws += SubmitBatch(batch, camera, frustum);
        }

        return draws;
    }

    protected override void OnEnable() => Graphics.CameraRendering += OnCameraRendering;

    protected override void OnDisable() => Graphics.CameraRendering -= OnCameraRendering;

    private static bool CastsShadows(Batch batch) =>
        batch.CastShadows && (RealtimeShadows || (batch.PerInstanceTint && RealtimeTreeShadows));

    private void OnCameraRendering(Camera camera)
    {
        if (camera.Sees(Object.Layer))
            Submit(camera);
    }

    private int SubmitBatch(Batch batch, Camera camera, in Frustum frustum)
    {
        // At 0 the strict comparison below hides nothing, as no squared distance is negative.
        float hiddenWithinSquared = batch.PerInstanceTint ? HideTreesNearCamera * HideTreesNearCamera : 0;
        // Lowering the camera once equals raising each tree: the distance from a tree's base to
        // this point is that from its crown to the camera.
        var hiddenRound = camera.Object.Position - Vector3.UnitY * TreeCrownHeight;
        int count = 0;
        int draws = 0;
        var detail = new DetailGauge(camera);
        var modelBounds = batch.Mesh!.Bounds;
        // Instances out of view still count when their shadows may fall into it, so they are then
        // culled only by cell.
        bool mattersOutOfSight = CastsShadows(batch) && RenderSettings.ShadowDistance > 0;
        foreach (var cell in batch.Cells)
        {
            if (cell.Matrices.Count == 0 || !frustum.Intersects(cell.Bounds))
                continue;
            // The span looks straight into the list's storage, so nothing may add to or remove
            // from the cell during the loop.
            var instances = CollectionsMarshal.AsSpan(cell.Matrices);
            for (int i = 0; i < instances.Length; i++)
            {
                if (Vector3.DistanceSquared(instances[i].Translation, hiddenRound) < hiddenWithinSquared)
                    continue;
                if (!mattersOutOfSight && !frustum.Intersects(modelBounds.Transformed(instances[i])))
                    continue;
                // An empty buffer starts a new minimum. One draw shares one mesh, so the strictest
                // instance decides: tolerances of 0.5, 0.2 and 0.3 give 0.2.
                tolerance = Math.Min(count == 0 ? float.MaxValue : tolerance, detail.Tolerance(instances[i]));
                matrices[count] = instances[i];
                // Stored inverted, so a white tint, which TintAt also gives for a missing one,
                // becomes zero.
                inverseTints[count++] = Vector4.One - cell.TintAt(i);
                if (count == MaxInstancesPerDraw)
                    draws += Flush(batch, ref count, camera);
            }
        }

        // Sends the partly filled rest; after an exact multiple of 1023 nothing is left and this
        // adds 0.
        return draws + Flush(batch, ref count, camera);
    }

    private int Flush(Batch batch, ref int count, Camera camera)
    {
        if (count == 0)
            return 0;
        block.Clear();
        if (batch.PerInstanceTint)
        {
            block.SetVector(ObjectTint, Vector4.One);
            block.SetVectorArray(InstanceTintInv, inverseTints.AsSpan(0, count));
            block.SetFloat(ReceiveTreeShadow, 0);
        }

        Graphics.DrawInstanced(batch.Mesh!.Within(tolerance), matrices.AsSpan(0, count), batch.Material!, new DrawOptions
        {
            SubMesh = batch.SubMesh,
            Block = batch.PerInstanceTint ? block : null,
            Camera = camera,
            CastShadows = CastsShadows(batch),
            ReceiveShadows = true,
            Layer = Object.Layer,
        });
        // Empties the caller's buffer through the reference, which also makes the next instance
        // restart the tolerance.
        count = 0;
        return 1;
    }
}
