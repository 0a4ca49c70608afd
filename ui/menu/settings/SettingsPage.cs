using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>A row for each of the player's settings, and the program's version under them.</summary>
public sealed class SettingsPage : MenuPage
{
    private const float Width = 1300;
    private const float RowHeight = 112;
    private const float ControlHeight = 76;
    private const float ControlMargin = 24;
    private const float ButtonWidth = 420;
    private const int DevTaps = 5;
    private const float DevTapGap = 1.5f;

    private readonly UiRect list;
    private int taps;
    private float lastTap = float.NegativeInfinity;

    internal SettingsPage(MenuUi menu) : base(menu, "Settings")
    {
        list = Scroll(Upright(MobileUi.Rect(Root, "List"), Anchor.MC, Width, top: 40, bottom: 30), spacing: 14, ScrollBarRoom);
        foreach (var setting in PlayerSettings.All.Where(setting => setting.InMenu))
            AddRow(setting);
        if (BenchReport.Run is not null)
            SettingsButton(Row("Замер производительности"), "ЗАПУСТИТЬ (3–5 МИН)", static () => BenchReport.Run?.Invoke());
        AddVersionRow();
    }

    public override bool HasBackButton => true;

    private static Button SettingsButton(UiRect row, string text, Action? clicked = null)
    {
        var button = PillButton(row, "Btn", text, 26, clicked);
        Pin(button.Rect, Anchor.MR, ButtonWidth, ControlHeight, -ControlMargin);
        return button;
    }

    private static void SendLog(Label caption)
    {
        string report = KelvoCrashReport.BugReportText();
        if (AndroidExitInfo.CanShare && AndroidExitInfo.Share("Журнал Marvessa", report))
            return;

        if (Input.SetClipboard(report))
            caption.Text = "СКОПИРОВАНО";
    }

    private UiRect Row(string title)
    {
        var row = Prefer(Panel(list, title).Rect, height: RowHeight);
        Fill(Txt(row, "T", title, 29, Ink, TextAlign.MiddleLeft).Rect, left: 34, right: 680);
        return row;
    }

    private void AddRow(Setting setting)
    {
        var row = Row(setting.Title);
        if (setting is ChoiceSetting choice)
            Pin(Seg(row, "Seg", choice.Options, choice.Value, choice.Choose, 22), Anchor.MR, 620, ControlHeight, -ControlMargin);
        else if (setting is RangeSetting range)
            Pin(range.BuildSlider(row).Rect, Anchor.MR, 620, ControlHeight, -ControlMargin);
    }

    private void AddVersionRow()
    {
        var row = Row($"Версия {AppInfo.Version} · протокол {NetConfig.Protocol}");
        OnClick(Fill(TouchArea(row, "DevTap"), right: ButtonWidth + 40), CountDevTap);
        var send = SettingsButton(row, "ОТПРАВИТЬ ЖУРНАЛ");
        send.Clicked += () => SendLog(send.Object.GetInChildren<Label>()!);
    }

    // A few quick taps on the version open the way to a server of one's own.
    private void CountDevTap()
    {
        taps = Time.Unscaled - lastTap < DevTapGap ? taps + 1 : 1;
        lastTap = Time.Unscaled;
        if (taps < DevTaps)
            return;

        taps = 0;
        Menu.Online.OpenOwnServer();
    }
}
