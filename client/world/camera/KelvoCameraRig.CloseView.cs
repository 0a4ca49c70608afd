namespace Kelvo.Client;

/// <summary>What came of a request to switch the close view.</summary>
public enum ShowcaseResult
{
    Entered,
    Exited,
    NoTarget,
    Dead,
}

public sealed partial class KelvoCameraRig
{
    public const string ZoomPref = "kelvo.ui.zoom";

    // Distances in game units, angles in degrees, rates per second.
    private const float DistanceClose = 291.66669f;
    private const float FovClose = 75;
    private const float CloseZFar = 4000;
    private const float CloseGround = 10;
    private const float DefaultHeadHeight = 100;
    private const float ZoomRate = 1.5f;
    private const float ZoomSnap = 0.0005f;
    private const float CloseDragDegrees = 300;
    private const float CloseDragRate = 25;
    private const float ClosePitchMin = -60;
    private const float ClosePitchMax = 89;

    private readonly WheelZoom wheel = new();
    private float close;

    /// <summary>The yaw and the pitch of the close view.</summary>
    private Vector2 orbit;

    private Vector2 orbitTarget;
    private bool orbitUsed;
    private bool grounded;
    private SceneObject? measuredView;
    private float headHeight;

    public static bool ZoomDisabled
    {
        get => Settings.GetInt(ZoomPref) == 1;
        set => Settings.SetInt(ZoomPref, value ? 1 : 0);
    }

    /// <summary>How close the player wants to be, from 0 (normal view) to 1.</summary>
    public float ZoomAmount { get; private set; }

    /// <summary>How close the camera was at its last placement.</summary>
    public float CloseBlend { get; private set; }

    public bool IsZoomed => ZoomAmount > 0.001f;

    /// <summary>Set in each frame in which a stick leads the hero. The close view then stays: another would turn him round.</summary>
    public bool Steered { get; set; }

    public bool IsShowcase => Locked && close > 0.6f && ZoomAmount > 0.5f;

    private static ClientEntity? LivingHero => ClientWorld.Me is { View: not null, Alive: true } hero ? hero : null;

    /// <summary>Zooming in leads back to the hero, and is refused while there is no living one to look at.</summary>
    public void SetZoomAmount(float amount, bool immediate = false)
    {
        amount = ZoomDisabled ? 0 : Maths.Clamp01(amount);
        if (amount > 0 && ZoomAmount <= 0 && !BeginCloseView())
            return;

        Locked |= amount > 0 && amount >= ZoomAmount;
        ZoomAmount = amount;
        if (immediate)
            close = amount;
    }

    public void ResetZoom() => ZoomAmount = 0;

    public ShowcaseResult ToggleShowcase()
    {
        if (Locked && ZoomAmount > 0.5f)
        {
            ResetZoom();
            return ShowcaseResult.Exited;
        }

        if (ClientWorld.Me is not { View: not null } hero)
            return ShowcaseResult.NoTarget;
        if (!hero.Alive)
            return ShowcaseResult.Dead;

        SetZoomAmount(1);
        if (!IsZoomed)
            return ShowcaseResult.NoTarget;

        KelvoSound.Play("InspectorCam.Activate", hero.ViewPos, hero.View, false);
        return ShowcaseResult.Entered;
    }

    /// <summary>Orbits the hero. A camera that sits on the ground can only rise.</summary>
    public void ShowcaseDrag(Vector2 screenDelta)
    {
        if (!IsShowcase)
            return;

        var turn = screenDelta * CloseDragDegrees / new Vector2(Math.Max(Screen.Width, 1), Math.Max(Screen.Height, 1));
        orbitTarget.X += turn.X;
        orbitTarget.Y = Maths.Clamp(orbitTarget.Y - turn.Y, grounded ? orbitTarget.Y : ClosePitchMin, ClosePitchMax);
    }

    private static float MeasureHead(ClientEntity hero)
    {
        if ((hero.View?.FindDeep("head") ?? hero.BodyAnim?.Attachment(Attachments.HitLocation)) is { } head)
            return head.Position.Y - hero.ViewPos.Y;
        return hero.OverheadModelHeight > 0 ? hero.OverheadModelHeight / 2 : KelvoUnits.U(DefaultHeadHeight);
    }

    private bool BeginCloseView()
    {
        if (LivingHero is not { } hero)
            return false;

        if (!orbitUsed)
            orbit = orbitTarget = new Vector2(hero.Yaw, 0);
        orbitUsed = true;
        return true;
    }

    private void ReadDesktopInput()
    {
        if (Input.KeyDown(Key.Escape))
            ResetZoom();
        if (Device.IsMobile)
            return;

        if (Input.Wheel != 0)
            wheel.Notch(Input.Wheel, Time.Unscaled);
        if (Input.KeyDown(Key.I) && !Input.WantsText)
            ToggleShowcase();
    }

    private void UpdateCloseView(float dt)
    {
        if (wheel.Rate(Time.Unscaled) is not 0 and var rate)
            SetZoomAmount(ZoomAmount + rate * dt);
        if (ZoomAmount > 0 && (ZoomDisabled || LivingHero is null))
            ResetZoom();

        close = Maths.Lerp(close, ZoomAmount, dt * ZoomRate);
        if (MathF.Abs(close - ZoomAmount) < ZoomSnap)
            close = ZoomAmount;
        orbit.X = Maths.LerpAngle(orbit.X, orbitTarget.X, dt * CloseDragRate);
        orbit.Y = Maths.Lerp(orbit.Y, orbitTarget.Y, dt * CloseDragRate);
    }

    private Vector3 KeepAboveGround(Vector3 position)
    {
        float floor = KelvoHeight.Sample(position, float.MinValue) + KelvoUnits.U(CloseGround);
        grounded = CloseBlend > 0 && floor >= position.Y;
        return grounded ? position with { Y = floor } : position;
    }

    private Vector3 HeadOf(ClientEntity hero)
    {
        if (measuredView != hero.View)
        {
            measuredView = hero.View;
            headHeight = MeasureHead(hero);
        }

        return hero.ViewPos + Vector3.UnitY * headHeight;
    }
}
