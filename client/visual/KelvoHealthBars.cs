namespace Kelvo.Client;

/// <summary>
/// Draws the health bars above all visible units but the own hero until the match is over. The own hero's bar covers them, except those
/// of the units that it can hit.
/// </summary>
public sealed class KelvoHealthBars : Component
{
    public static readonly Color HealAlly = new Color32(131, 255, 131);

    private const float MinClearance = 0.25f;
    private const float ClearancePerMetre = 0.7f;

    /// <summary>From the normal, steep view a bar hangs only this share of its height straight over the feet.</summary>
    private const float RiseWhenSteep = 0.5f;

    /// <summary>In metres. Between the close view's camera and the hero a bar would fill the screen, so there it shrinks.</summary>
    private const float NearestFullSize = 7.4f;

    /// <summary>In game units beyond the hero's reach, because a blow is decided on while walking up.</summary>
    private const float WalkUp = 100;

    private const int OverOwnBarQueue = RenderQueue.Transparent + 12;

    /// <summary>The camera that the bars face and are drawn for; the main camera when not set.</summary>
    public Camera? Cam;

    private readonly Mesh quad = CreateQuad();
    private readonly HeroBarStack heroes = new(HealthBarBatch.HeroBarSize);
    private HealthBarBatch underOwnBar = null!;
    private HealthBarBatch overOwnBar = null!;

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
        if (Resources.Load<Material>("UI/Mobile/HealthBar") is not { } material)
        {
            Log.Error("[Kelvo] нет материала Resources/UI/Mobile/HealthBar — полоски здоровья не рисуются");
            Enabled = false;
            return;
        }

        underOwnBar = new HealthBarBatch(quad, material.Clone());
        var overMaterial = material.Clone();
        overMaterial.Queue = OverOwnBarQueue;
        overOwnBar = new HealthBarBatch(quad, overMaterial);
    }

    protected override void OnEnable() => GameClient.MatchEvent += OnMatchEvent;

    protected override void OnDisable() => GameClient.MatchEvent -= OnMatchEvent;

    protected override void OnLateFrame()
    {
        if ((Cam ?? Camera.Main) is not { } camera)
            return;

        underOwnBar.Clear();
        overOwnBar.Clear();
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
                BatchOf(unit).Add(unit, PoseAt(anchor, facing, camera));
        }

        heroes.Arrange(camera.Object.Up, Time.Delta);
        foreach (ref readonly var bar in heroes.Bars)
            BatchOf(bar.Hero).Add(bar.Hero, PoseAt(bar.Anchor, facing, camera));

        underOwnBar.Draw(camera);
        overOwnBar.Draw(camera);
    }

    protected override void OnDestroy() => quad.Dispose();

    private static bool OwnHeroCanHit(ClientEntity unit)
    {
        if (ClientWorld.Me is not { } me || !ClientWorld.CanAttack(me, unit))
            return false;

        float gap = KelvoUnits.Flat(me.ViewPos, unit.ViewPos) - me.HullRadius - unit.HullRadius;
        return gap <= GameClient.Hero.AttackRange + WalkUp;
    }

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

    private HealthBarBatch BatchOf(ClientEntity unit) => OwnHeroCanHit(unit) ? overOwnBar : underOwnBar;

    private void OnMatchEvent(GameEvent happened)
    {
        if (happened.Kind == GameEventKind.GameOver)
            Enabled = false;
    }
}
