using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// The panel that says why an online match stands still: it is paused, waits for players who still load, or the connection is being made
/// again.
/// </summary>
public sealed class NetBanner
{
    private const float Width = 820;
    private const float Height = 200;
    private const float CentreY = 330;
    private const float Margin = 20;
    private const float TitleY = 16;
    private const float LineY = 74;
    private const float ButtonY = 124;
    private const float ButtonWidth = 300;
    private const float ButtonHeight = 60;
    private const int Awaiting = -1;

    private readonly UiRect panel;
    private readonly Label title;
    private readonly Label line;
    private readonly UiRect resume;
    private readonly UiRect leave;

    /// <summary>The pause's version, none without one, and the seconds on show or <see cref="Awaiting"/>.</summary>
    private (int? Pause, int Seconds)? shown;

    public NetBanner(UiRect parent, Action leaveMatch)
    {
        panel = At(Panel(parent, nameof(NetBanner), raycast: true).Rect, Anchor.TC, W / 2, CentreY, Width, Height).Batched();
        title = Txt(panel, "Title", "", 40, Ink, TextAlign.MiddleCenter, Heading);
        TopStrip(title.Rect, TitleY, 56, Margin);
        line = Txt(panel, "Line", "", 26, Muted, TextAlign.MiddleCenter, Semi);
        TopStrip(line.Rect, LineY, 36, Margin);
        resume = Pill("Resume", GameData.Localize("KELVO_Continue", "Продолжить"), static () => GameClient.Send(GameCommand.Resume()));
        leave = Pill("Leave", GameData.Localize("kelvo_disconnect", "Отключиться"), leaveMatch);
        Hide();
    }

    /// <summary>Moves down from its own place as far as is needed to stay under a line, and aside from what is there already.</summary>
    public void KeepClear(float line, Rect taken)
    {
        float down = MathF.Max(CentreY, line + Height / 2);
        var screen = panel.Parent!.Area;
        var place = new Rect(screen.Center.X - Width / 2, screen.YMax - down - Height / 2, Width, Height);
        float aside = place.Overlaps(taken) ? taken.XMax + Margin - place.X : 0;
        panel.Position = new Vector2(aside, -down);
    }

    /// <summary>Follows the session; <paramref name="withPause"/> is false where there is no match on the screen to resume.</summary>
    public void Show(bool withPause = true, bool awaitsOthers = false)
    {
        var session = NetSession.Instance;
        if (session is { Reconnecting: true })
            ShowReconnecting((int)session.ReconnectTime);
        else if (withPause && session?.Pipeline is { Pause.Paused: true } pipeline)
            ShowPause(pipeline);
        else if (awaitsOthers)
            ShowAwaiting();
        else
            shown = null;
        panel.SetActive(shown is not null);
    }

    public void Hide() => panel.SetActive(false);

    private static string PauseTitle(int byPlayer)
    {
        string pause = GameData.Localize("KELVO_Pause", "Пауза");
        return GameClient.Players.Find(player => player.Player == byPlayer) is { } pauser
            ? $"{pause} — {ChatText.HeroLabel(pauser.Hero, pauser.Npc, pauser.Team)}"
            : pause;
    }

    private UiRect Pill(string name, string text, Action clicked)
    {
        var pill = Pos(Panel(panel, name, "pill", raycast: true).Rect, (Width - ButtonWidth) / 2, ButtonY, ButtonWidth, ButtonHeight);
        Fill(Txt(pill, "T", text, 28, Ink, TextAlign.MiddleCenter, Bold).Rect);
        MenuPress.On(OnClick(pill, clicked));
        return pill;
    }

    private void ShowReconnecting(int seconds)
    {
        if (shown == (null, seconds))
            return;

        shown = (null, seconds);
        title.Text = "Переподключение…";
        line.Text = $"{seconds} с — герой ждёт на месте (до {NetConfig.ReconnectWindow / 60:0} мин)";
        resume.SetActive(false);
        leave.SetActive(true);
    }

    private void ShowAwaiting()
    {
        if (shown == (null, Awaiting))
            return;

        shown = (null, Awaiting);
        title.Text = "Ждём игроков";
        line.Text = $"Матч начнётся, когда загрузятся все (до {NetConfig.LoadTimeout / 60:0} мин)";
        resume.SetActive(false);
        leave.SetActive(true);
    }

    private void ShowPause(ClientPipeline pipeline)
    {
        int seconds = (int)Math.Ceiling(Math.Max(0, pipeline.Pause.ResumeIn - (NetTime.Now - pipeline.PauseAt)));
        if (shown == (pipeline.PauseVersion, seconds))
            return;

        shown = (pipeline.PauseVersion, seconds);
        title.Text = PauseTitle(pipeline.Pause.ByPlayer);
        string countdown = GameData.Localize("KELVO_Chat_UnpauseCountdown", "Возобновление игры через %s1...");
        line.Text = seconds > 0
            ? ChatText.Chat(countdown, $"{seconds}").ToString()
            : GameData.Localize("KELVO_Hud_Paused", "Игра приостановлена");
        resume.SetActive(seconds == 0);
        leave.SetActive(false);
    }
}
