namespace Kelvo.Client.Particles;

/// <summary>What renderers draw through: a point of view in engine space, and the buffer that gathers their quads.</summary>
public sealed class PRenderContext(bool isScreen = false)
{
    // The world culls effects itself; a batch's box only tells the engine where it sorts.
    private static readonly Vector3 NeverCulled = new(10_000);

    /// <summary>Null for the fixed view of screen effects.</summary>
    public Camera? Camera;

    public Vector3 CamPos;
    public Vector3 CamFwd;
    public Vector3 CamRight;
    public Vector3 CamUp;

    /// <summary>The tangent of half the vertical field of view.</summary>
    public float ScreenHeightTan;

    private float distance;
    private int modelDraws;

    public bool IsScreen => isScreen;
    public PMeshBuffer Buffer { get; } = new();
    public int DrawCalls => Buffer.Batches.Length + modelDraws;
    public int Vertices => Buffer.Vertices.Length;

    /// <summary>How many systems were drawn since <see cref="Clear"/>.</summary>
    public int Systems { get; private set; }

    public void Clear()
    {
        Buffer.Clear();
        Systems = 0;
        modelDraws = 0;
    }

    public void LookThrough(Camera camera)
    {
        var eye = camera.Object;
        Camera = camera;
        CamPos = eye.Position;
        CamFwd = eye.Forward;
        CamRight = eye.Right;
        CamUp = eye.Up;
        ScreenHeightTan = MathF.Tan(camera.FieldOfView * PMath.Deg2Rad / 2);
    }

    /// <summary>Runs a system's renderers. Systems come far to near; one that fails takes only its own effect with it.</summary>
    public void Draw(PSystem system, float sortDistance)
    {
        distance = sortDistance;
        Systems++;
        try
        {
            foreach (var renderer in system.Def.Renderers)
            {
                if (renderer.Strength(system) <= 0)
                    continue;

                using (PProf.For(renderer))
                    renderer.Render(system, this);
            }
        }
        catch (Exception failure) when (system.Owner is { } effect)
        {
            Buffer.Abandon();
            effect.Fail(failure);
        }
    }

    public void EndBatch(Material material) => Buffer.EndBatch(material, distance);

    /// <summary>Models are solid, so they go straight to the camera and need no place in the order of the quads.</summary>
    public void DrawModel(Mesh mesh, int subMesh, Material material, in Matrix4x4 place, MaterialBlock? block)
    {
        modelDraws++;
        var options = new DrawOptions { SubMesh = subMesh, Camera = Camera, Block = block, CastShadows = true, ReceiveShadows = true };
        Graphics.Draw(mesh, place, material, options);
    }

    /// <summary>Queues what was gathered for a camera.</summary>
    public void Submit(Camera camera)
    {
        if (Buffer.Batches.Length > 0)
            Buffer.Upload();

        for (int i = 0; i < Buffer.Batches.Length; i++)
            Queue(Buffer.Mesh, i, Buffer.Batches[i].Material, camera, Buffer.Batches[i].Distance);
    }

    /// <summary>Records what was gathered into a command list instead.</summary>
    public void Record(CommandList commands)
    {
        Buffer.Upload();
        for (int i = 0; i < Buffer.Batches.Length; i++)
            commands.Draw(Buffer.Mesh, Matrix4x4.Identity, Buffer.Batches[i].Material, i);
    }

    internal static void Queue(Mesh mesh, int subMesh, Material material, Camera camera, float sortDistance)
    {
        var bounds = new Bounds(camera.Object.Position + camera.Object.Forward * sortDistance, NeverCulled);
        Graphics.Draw(mesh, Matrix4x4.Identity, material, new DrawOptions { SubMesh = subMesh, Camera = camera, Bounds = bounds });
    }
}
