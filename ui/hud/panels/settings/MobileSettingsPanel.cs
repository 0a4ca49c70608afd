using System.Collections;
using static Kelvo.Data.GameData;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The settings sheet of a match. Each row takes effect at once, and <see cref="ApplySaved"/> carries stored values in.</summary>
public sealed partial class MobileSettingsPanel : MobilePanel
{
    private const float ConfirmSeconds = 3;

    private UiRect list = null!;
    private Routine? question;

    public static MobileSettingsPanel Build(MobileHud hud, UiRect parent)
    {
        var panel = Create<MobileSettingsPanel>(hud, parent, "Settings");
        panel.Sheet(Caps("KELVO_HUD_Settings", "Настройки"), 2226, 1036);
        panel.list = Scroll(panel.body, "List", out var scroll, 22, 10);
        Fill(scroll.Rect, bottom: 6);
        panel.BuildSection(PlayerSettings.Controls);
        panel.BuildSection(PlayerSettings.Interface);
        panel.ActionRow("Расположение элементов интерфейса", note: null, "НАСТРОИТЬ HUD").Clicked += hud.OpenLayoutEditor;
        panel.BuildSection(PlayerSettings.Graphics);
        panel.BuildLeave();
        return panel;
    }

    /// <summary>Gives every stored setting its effect.</summary>
    public void ApplySaved()
    {
        PlayerSettings.ApplyAll();
        ApplyToHud();
    }

    private void ApplyToHud()
    {
        hud.Joystick.Floating = PlayerSettings.Joystick.Value == 0;
        hud.CameraFollows = PlayerSettings.Camera.Value == 0;
        hud.SetScale(PlayerSettings.ButtonScale.Value);
        hud.SetHudAlpha(PlayerSettings.HudAlpha.Value);
        if (PlayerSettings.ZoomLock.Value == 1)
            hud.Rig.ResetZoom();
    }

    private void BuildSection(string title)
    {
        Section(title);
        foreach (var setting in PlayerSettings.All.Where(setting => setting.Section == title))
        {
            if (setting is ChoiceSetting choice)
                Segment(choice);
            else if (setting is RangeSetting range)
                Slider(range);
        }
    }

    /// <summary>Offline too, because a window has no home button. The first click asks, a second one soon after leaves.</summary>
    private void BuildLeave()
    {
        Section("Матч");
        string caption = Localize("kelvo_disconnect", "Отключиться");
        string title = Localize("KELVO_Tooltip_topbar_disconnect", "Отключиться");
        var button = ActionRow(title, "Чтобы выйти из матча, нажмите дважды", caption);
        button.Clicked += () =>
        {
            if (question is { IsRunning: true })
                MobileHud.OnReturnToMenu?.Invoke();
            else
                question = Routines.Start(this, Ask(button, caption));
        };
    }

    private static IEnumerator Ask(Button button, string caption)
    {
        SetCapsule(button, Localize("KELVO_Confirm_Disconnect_Title", "Отключиться?"), enabled: true, gold: true);
        yield return new WaitRealSeconds(ConfirmSeconds);
        SetCapsule(button, caption, enabled: true, gold: true);
    }
}
