namespace Kelvo.Client;

public sealed partial class ClientEntity
{
    private const float RuneSpin = 60;
    private const float RuneHover = 0.12f;
    private const float RuneBob = 0.08f;

    /// <summary>In game units.</summary>
    private const float CycloneHeight = 250;

    private const float CycloneSpin = 540;
    private const float LiftRiseTime = 0.5f;
    private const float LiftFallTime = 0.3f;

    // The overhead anchor in game units, between a camera at the flat pitch and the normal, steep one.
    private const float FlatPitch = 38;
    private const float OverheadLean = 32;
    private static readonly (float Flat, float Steep) OverheadRise = (16, 48);
    private static readonly (float Flat, float Steep) HeroOverheadRise = (32, 100);

    private Vector3 previousPosition;
    private float previousYaw;
    private float previousTime;
    private float latestTime;
    private Quaternion baseRotation = Quaternion.Identity;
    private bool placed;
    private bool jumped;
    private float lift;
    private float liftSpin;

    /// <summary>Where the entity is shown this frame.</summary>
    public Vector3 ViewPos { get; private set; }

    /// <summary>Which way the view faces this frame.</summary>
    public float ShownYaw { get; private set; }

    /// <summary>In metres a second, between the last two snapshots.</summary>
    internal Vector3 Velocity => Interval > 0 ? (Position - previousPosition) / Interval : default;

    /// <summary>The fractional tick of the server that the view shows, were it not predicted.</summary>
    internal float ShownTick => ClientWorld.Tick - Interval * (1 - ShareShown) / SimTime.Dt;

    private float Interval => latestTime - previousTime;

    private float ShareShown => Interval > 0 ? Maths.InverseLerp(previousTime, latestTime, ClientWorld.RenderTime) : 1;

    /// <summary>The metres per second at which the view moves: less than the unit could while it turns or pushes through a crowd.</summary>
    private float GroundSpeed
    {
        get
        {
            if (IsPredicted)
                return GameClient.OwnMove!.Speed;
            return Interval > 0 ? Velocity.Flat().Length() : KelvoUnits.U(MoveSpeed);
        }
    }

    private void JumpToLatest(float time)
    {
        previousPosition = Position;
        previousYaw = Yaw;
        previousTime = time;
        latestTime = time;
        jumped = true;
    }

    /// <summary>
    /// Takes the view along at once: what the same snapshot lets begin at the unit begins where its view is. The own hero waits for
    /// the camera, or nobody would hear how it arrives.
    /// </summary>
    internal void FollowJump()
    {
        if (jumped && Visible && !belongsToMap && !IsOwn)
        {
            Place(0);
            PlaceOverhead();
        }

        jumped = false;
    }

    private void Place(float dt)
    {
        float t = ShareShown;
        var position = previousPosition + (Position - previousPosition) * t;
        float yaw = Maths.LerpAngle(previousYaw, Yaw, t);
        if (IsOwn)
        {
            var fromServer = new ShownPose(position, OwnTurn.Apply(this, yaw, dt));
            (position, yaw) = GameClient.OwnMove?.Apply(this, fromServer, dt) ?? fromServer;
        }

        if (Kind == EntityKind.Rune)
        {
            yaw = (ShownYaw + dt * RuneSpin) % 360;
            position.Y += RuneHover + MathF.Sin(2 * Time.Now) * RuneBob;
        }

        position.Y += Maths.SmoothStep(0, KelvoUnits.U(CycloneHeight), lift) - CorpseDepth;
        SetTransform(View!, position, yaw + liftSpin);
    }

    // Writing a transform dirties the whole skeleton below it, so a view at rest is left alone.
    private void SetTransform(SceneObject view, Vector3 position, float yaw)
    {
        if (!placed || position != ViewPos || yaw != ShownYaw)
            view.SetPose(position, Maths.YawRotation(yaw) * baseRotation);
        placed = true;
        ViewPos = position;
        ShownYaw = yaw;

        float scale = BaseScale * ModelScale;
        if (view.LocalScale.X != scale)
            view.LocalScale = new Vector3(scale);
    }

    private void SettleLift()
    {
        lift = Alive && Lifted ? 1 : 0;
        liftSpin = 0;
    }

    private void UpdateLift(float dt)
    {
        bool lifted = Alive && Lifted;
        SetFlailing(lifted);
        lift = lifted ? Maths.MoveTowards(lift, 1, dt / LiftRiseTime) : Maths.MoveTowards(lift, 0, dt / LiftFallTime);
        if (!lifted && liftSpin == 0)
            return;

        // A unit that has landed completes its last turn.
        liftSpin += dt * CycloneSpin;
        if (liftSpin >= 360)
            liftSpin = lifted ? liftSpin % 360 : 0;
    }

    /// <summary>
    /// Leans the anchor towards the middle of the screen, so that it stays above the head from a steep camera, and turns it with the
    /// camera: what is ahead of it lies further up the screen.
    /// </summary>
    private void PlaceOverhead()
    {
        if (overhead is null)
            return;

        var head = ViewPos + Vector3.UnitY * BodyHeight;
        var camera = Camera.Main;
        float steepness = camera is null ? 1 : Maths.InverseLerp(FlatPitch, KelvoCameraRig.PitchNormal, camera.Pitch);
        var heading = camera is null ? Quaternion.Identity : Maths.LookRotation(camera.Object.Forward.Flat());
        var fromCentre = camera is null ? default : OffsetFromCentre(camera.WorldToViewportPoint(head));
        var (flat, steep) = LooksLikeHero ? HeroOverheadRise : OverheadRise;
        float rise = KelvoUnits.U(Maths.Lerp(flat, steep, steepness));
        float lean = KelvoUnits.U(OverheadLean * steepness);
        overhead.SetPose(head + new Vector3(-fromCentre.X * rise, rise, -fromCentre.Y * lean), heading);
    }

    private static Vector2 OffsetFromCentre(Vector3 viewport)
    {
        const float FarOffScreen = 4;
        var offset = viewport.AsVector2() * 2 - Vector2.One;
        return viewport.Z > 0.001f && MathF.Max(MathF.Abs(offset.X), MathF.Abs(offset.Y)) <= FarOffScreen ? offset : default;
    }
}
