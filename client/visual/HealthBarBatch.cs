namespace Kelvo.Client;

/// <summary>Health bars that are drawn with one call.</summary>
internal sealed class HealthBarBatch(Mesh quad, Material material)
{
    public static readonly Vector2 UnitBarSize = new Vector2(80, 10) * KelvoUnits.ToOstra;
    public static readonly Vector2 HeroBarSize = new Vector2(112, 14) * KelvoUnits.ToOstra;

    private const int MaxBars = 256;
    private const float NoHealTrail = 2;

    /// <summary>A unit with no more health than this lives on its barrier, and its bar shows that.</summary>
    private const float BarrierOnlyHealth = 1.5f;

    /// <summary>So does the bar of any unit while this share of its own barrier is left, or blows would seem to do nothing.</summary>
    private const float BarrierShownFrom = 0.1f;

    private static readonly Color Ally = Color.Hex(0x3dbd29);
    private static readonly Color Enemy = Color.Hex(0xd4291f);
    private static readonly Color Barrier = Color.Hex(0x8cbff2);
    private static readonly Color HealEnemy = new Color32(255, 99, 99);
    private static readonly PropertyId FillId = "_Fill";
    private static readonly PropertyId ColorId = "_BarColor";
    private static readonly PropertyId TrailId = "_Trail";
    private static readonly PropertyId HealColorId = "_HealColor";
    private static readonly PropertyId MinorAlphaId = "_MinorAlpha";
    private static readonly PropertyId BorderId = "_Border";

    private readonly MaterialBlock block = new();
    private readonly Matrix4x4[] matrices = new Matrix4x4[MaxBars];
    private readonly float[] fills = new float[MaxBars];
    private readonly Vector4[] colors = new Vector4[MaxBars];
    private readonly Vector4[] trails = new Vector4[MaxBars];
    private readonly Vector4[] healColors = new Vector4[MaxBars];
    private readonly float[] minorAlphas = new float[MaxBars];

    private int count;

    public void Clear() => count = 0;

    public void Add(ClientEntity unit, in Matrix4x4 pose)
    {
        if (count == MaxBars)
            return;

        int i = count++;
        bool ally = unit.Team == ClientWorld.LocalTeam;
        float max = MathF.Max(unit.MaxHealth, 1);
        matrices[i] = Matrix4x4.CreateScale(new Vector3(unit.LooksLikeHero ? HeroBarSize : UnitBarSize, 1)) * pose;
        healColors[i] = (ally ? KelvoHealthBars.HealAlly : HealEnemy).WithAlpha(HealthTrail.MajorAlpha(max));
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

    public void Draw(Camera camera)
    {
        const float BorderShare = 0.12f;
        const float ReferenceHeight = 1080;
        if (count == 0)
            return;

        float markerPixels = Screen.Height * HealthTrail.MarkerWidth / ReferenceHeight;
        material.SetVector(BorderId, new Vector4(BorderShare, UnitBarSize.Y / UnitBarSize.X, markerPixels, 0));
        block.SetFloatArray(FillId, fills.AsSpan(0, count));
        block.SetVectorArray(ColorId, colors.AsSpan(0, count));
        block.SetVectorArray(TrailId, trails.AsSpan(0, count));
        block.SetVectorArray(HealColorId, healColors.AsSpan(0, count));
        block.SetFloatArray(MinorAlphaId, minorAlphas.AsSpan(0, count));
        Graphics.DrawInstanced(quad, matrices.AsSpan(0, count), material, new DrawOptions { Block = block, Camera = camera });
    }
}
