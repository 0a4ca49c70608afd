namespace Kelvo.Client;

/// <summary>Draws the health bars above all visible units but the own hero, as one instanced batch.</summary>
public sealed class KelvoHealthBars : Component
{
    public static readonly Color Ally = Color.Hex(0x3dbd29);
    public static readonly Color Enemy = Color.Hex(0xd4291f);
    public static readonly Color Barrier = Color.Hex(0x8cbff2);

    private const int MaxBars = 256;
    private const float NoHealTrail = 2;
    private const float MinClearance = 0.25f;
    private const float ClearancePerMetre = 0.7f;

    /// <summary>From the normal, steep view a bar hangs only this share of its height straight over the feet.</summary>
    private const float RiseWhenSteep = 0.5f;

    /// <summary>In metres. Between the close view's camera and the hero a bar would fill the screen, so there it shrinks.</summary>
    private const float NearestFullSize = 7.4f;

    /// <summary>A unit with no more health than this lives on its barrier, and its bar shows that.</summary>
    private const float BarrierOnlyHealth = 1.5f;

    /// <summary>So does the bar of any unit while this share of its own barrier is left, or blows would seem to do nothing.</summary>
    private const float BarrierShownFrom = 0.1f;

    public static readonly Color HealAlly = new Color32(131, 255, 131);
    private static readonly Color HealEnemy = new Color32(255, 99, 99);
    private static readonly Vector2 UnitBarSize = new Vector2(80, 10) * KelvoUnits.ToOstra;
    private static readonly Vector2 HeroBarSize = new Vector2(112, 14) * KelvoUnits.ToOstra;
    private static readonly PropertyId FillId = "_Fill";
    private static readonly PropertyId ColorId = "_BarColor";
    private static readonly PropertyId TrailId = "_Trail";
    private static readonly PropertyId HealColorId = "_HealColor";
    private static readonly PropertyId MinorAlphaId = "_MinorAlpha";
    private static readonly PropertyId BorderId = "_Border";

    /// <summary>The camera that the bars face and are drawn for; the main camera when not set.</summary>
    public Camera? Cam;

    private readonly Material? material = Resources.Load<Material>("UI/Mobile/HealthBar")?.Clone();
    private readonly Mesh quad = CreateQuad();
    private readonly HeroBarStack heroes = new(HeroBarSize);
    private readonly MaterialBlock block = new();
    private readonly Matrix4x4[] matrices = new Matrix4x4[MaxBars];
    private readonly float[] fills = new float[MaxBars];
    private readonly Vector4[] colors = new Vector4[MaxBars];
    private readonly Vector4[] trails = new Vector4[MaxBars];
    private readonly Vector4[] healColors = new Vector4[MaxBars];
    private readonly float[] minorAlphas = new float[MaxBars];

    /// <summary>How many bars the last frame drew.</summary>
    public int Count { get; private set; }

    /// <summary>
    /// The middle of a unit's bar. Seen steeply from above, a point straight over the head would cover it, and beside the middle of the
    /// screen it would lean far away from it; so the bar lies above the figure as the picture shows it.
    /// </summary>
    public static Vector3 AnchorOf(ClientEntity unit, Camera camera)
    {
        if (unit.Kind == EntityKind.Building)
            return unit.ViewPos + Vector3.UnitY * unit.BarHeight;

        float steepness = camera.Pitch / KelvoCameraRig.PitchNormal;
        float rise = unit.BarHeight * Maths.Lerp(1, RiseWhenSteep, steepness);
        float clearance = (MinClearance + unit.BarHeight * ClearancePerMetre) * steepness;
        return unit.ViewPos + Vector3.UnitY * rise + camera.Object.Up * clearance;
    }

    protected override void OnCreate()
    {
        if (material is not null)
            return;

        Log.Error("[Kelvo] нет материала Resources/UI/Mobile/HealthBar — полоски здоровья не рисуются");
        Enabled = false;
    }

    protected override void OnLateFrame()
    {
        if ((Cam ?? Camera.Main) is not { } camera)
            return;

        Count = 0;
        heroes.Clear();
        var view = camera.View;
        var frustum = camera.Frustum;
        var facing = Matrix4x4.CreateFromQuaternion(camera.Object.Rotation);
        foreach (var unit in ClientWorld.All)
        {
            if (!unit.Alive)
                unit.HpTrail.Reset();
            if (!unit.Visible || !unit.Alive || !unit.IsUnit || unit.Id == ClientWorld.LocalHero)
                continue;

            if (unit.LooksLikeHero)
                unit.HpTrail.Tick(unit.Health, unit.MaxHealth, Time.Now, Time.Delta);
            var anchor = AnchorOf(unit, camera);
            if (unit.Has(EntityFlags.NoHealthBar) || !frustum.Intersects(new Bounds(anchor, Vector3.One)))
                continue;

            if (unit.LooksLikeHero)
                heroes.Add(unit, anchor, view);
            else
                Add(unit, PoseAt(anchor, facing, camera));
        }

        heroes.Arrange(camera.Object.Up, Time.Delta);
        foreach (ref readonly var bar in heroes.Bars)
            Add(bar.Hero, PoseAt(bar.Anchor, facing, camera));

        if (Count > 0)
            Draw(camera, material!);
    }

    protected override void OnDestroy() => quad.Dispose();

    private static Matrix4x4 PoseAt(Vector3 anchor, in Matrix4x4 facing, Camera camera)
    {
        float distance = Vector3.Distance(anchor, camera.Object.Position);
        return Matrix4x4.CreateScale(MathF.Min(distance / NearestFullSize, 1)) * facing with { Translation = anchor };
    }

    private static Mesh CreateQuad()
    {
        var mesh = new Mesh("HealthBarQuad");
        mesh.SetVertices<MeshVertex>([Corner(0, 0), Corner(1, 0), Corner(1, 1), Corner(0, 1)]);
        mesh.SetIndices((ReadOnlySpan<ushort>)[0, 2, 1, 0, 3, 2]);
        mesh.Bounds = new Bounds(default, Vector3.One);
        return mesh;

        static MeshVertex Corner(float u, float v) =>
            new(new Vector3(u - 0.5f, v - 0.5f, 0), -Vector3.UnitZ, Color.White) { Uv = new(u, v) };
    }

    private void Add(ClientEntity unit, in Matrix4x4 pose)
    {
        if (Count == MaxBars)
            return;

        int i = Count++;
        bool ally = unit.Team == ClientWorld.LocalTeam;
        float max = MathF.Max(unit.MaxHealth, 1);
        matrices[i] = Matrix4x4.CreateScale(new Vector3(unit.LooksLikeHero ? HeroBarSize : UnitBarSize, 1)) * pose;
        healColors[i] = (ally ? HealAlly : HealEnemy).WithAlpha(HealthTrail.MajorAlpha(max));
        minorAlphas[i] = HealthTrail.MinorAlpha(max);
        if (unit.BarrierMax > 0 && (unit.MaxHealth <= BarrierOnlyHealth || unit.Barrier >= BarrierShownFrom * unit.BarrierMax))
        {
            fills[i] = unit.Barrier / unit.BarrierMax;
            colors[i] = Barrier;
            trails[i] = new Vector4(0, NoHealTrail, 0, 0);
            return;
        }

        fills[i] = Maths.Clamp01(unit.Health / max);
        colors[i] = ally ? Ally : Enemy;
        trails[i] = new Vector4(
            unit.LooksLikeHero ? unit.HpTrail.HurtEnd(unit.Health, max) : 0,
            HealthTrail.HealingEffect && unit.HpTrail.Heal > 0 ? unit.HpTrail.HealStart(unit.Health, max) : NoHealTrail,
            HealthTrail.HealthPerMarker / max,
            HealthTrail.MarkerCount(unit.Health));
    }

    private void Draw(Camera camera, Material bar)
    {
        const float BorderShare = 0.12f;
        const float ReferenceHeight = 1080;
        float markerPixels = Screen.Height * HealthTrail.MarkerWidth / ReferenceHeight;
        bar.SetVector(BorderId, new Vector4(BorderShare, UnitBarSize.Y / UnitBarSize.X, markerPixels, 0));
        block.SetFloatArray(FillId, fills.AsSpan(0, Count));
        block.SetVectorArray(ColorId, colors.AsSpan(0, Count));
        block.SetVectorArray(TrailId, trails.AsSpan(0, Count));
        block.SetVectorArray(HealColorId, healColors.AsSpan(0, Count));
        block.SetFloatArray(MinorAlphaId, minorAlphas.AsSpan(0, Count));
        Graphics.DrawInstanced(quad, matrices.AsSpan(0, Count), bar, new DrawOptions { Block = block, Camera = camera });
    }
}
