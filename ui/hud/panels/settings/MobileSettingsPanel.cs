using static Kelvo.Data.GameData;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The settings sheet of a match. Each row takes effect at once, and <see cref="ApplySaved"/> carries stored values in.</summary>
public sealed partial class MobileSettingsPanel : MobilePanel
{
    private const float ConfirmSeconds = 3;

    private UiRect list = null!;
    private Action? apply;
    private float leaveArmedAt = float.NegativeInfinity;

    public static MobileSettingsPanel Build(MobileHud hud, UiRect parent)
    {
        var panel = Create<MobileSettingsPanel>(hud, parent, "Settings");
        panel.Sheet(Caps("KELVO_HUD_Settings", "Настройки"), 2226, 1036);
        panel.list = Scroll(panel.body, "List", out var scroll, 22, 10);
        Fill(scroll.Rect, bottom: 6);
        panel.BuildControls();
        panel.BuildInterface();
        panel.BuildGraphics();
        panel.BuildLeave();
        return panel;
    }

    /// <summary>Gives every stored setting its effect.</summary>
    public void ApplySaved() => apply?.Invoke();

    private void BuildControls()
    {
        Section("Управление");
        Segment(PlayerSettings.Joystick, picked => hud.Joystick.Floating = picked == 0);
        Segment(PlayerSettings.Attack, picked => GameClient.AttackPriority = (AttackPriority)picked, "Кого бьёт кнопка атаки");
        Segment(PlayerSettings.Camera, picked => hud.CameraFollows = picked == 0);
        Segment(PlayerSettings.ZoomLock, picked =>
        {
            KelvoCameraRig.ZoomDisabled = picked == 1;
            if (picked == 1)
                hud.Rig.ResetZoom();
        });
    }

    private void BuildInterface()
    {
        Section("Интерфейс");
        Slider(PlayerSettings.ButtonScale, hud.SetScale);
        Slider(PlayerSettings.HudAlpha, hud.SetHudAlpha);
        Segment(PlayerSettings.HealingTrail, picked => HealthTrail.HealingEffect = picked == 1);
        Segment(PlayerSettings.PerfOverlay, picked => KelvoPerfOverlay.Show(picked == 1));
    }

    private void BuildGraphics()
    {
        Section("Графика");
        Segment(PlayerSettings.Quality, picked => KelvoQuality.Apply((KelvoQualityLevel)picked));
        Segment(PlayerSettings.Resolution, KelvoQuality.SetResolution);
        if (PlayerSettings.FrameRate.Options.Count > 1)
            Segment(PlayerSettings.FrameRate, KelvoQuality.SetFps);
    }

    /// <summary>Offline too, because a window has no home button. The first click asks, a second one soon after leaves.</summary>
    private void BuildLeave()
    {
        Section("Матч");
        var button = ActionRow(
            Localize("KELVO_Tooltip_topbar_disconnect", "Отключиться"),
            "Чтобы выйти из матча, нажмите дважды",
            Localize("kelvo_disconnect", "Отключиться"));
        button.Clicked += () =>
        {
            if (Time.Unscaled - leaveArmedAt <= ConfirmSeconds)
            {
                MobileHud.OnReturnToMenu?.Invoke();
                return;
            }
            leaveArmedAt = Time.Unscaled;
            SetCapsule(button, Localize("KELVO_Confirm_Disconnect_Title", "Отключиться?"), enabled: true, gold: true);
        };
    }
}
