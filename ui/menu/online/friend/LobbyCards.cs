using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The two cards beside the seats of a private lobby: its code to pass on, and the mode that its seating makes.</summary>
internal sealed class LobbyCards
{
    public const float Width = 620;
    public const float Margin = 70;

    private const float Padding = 32;
    private const float Inner = Width - 2 * Padding;
    private const float ButtonWidth = 268;

    private static readonly Color RulesInk = Color.Hex(0xc9d0d6);

    private readonly Action<string> confirm;
    private readonly Label code;
    private readonly Label modeName;
    private readonly Label modeSub;
    private readonly Label rules;

    /// <param name="page">The cards stand at its right edge.</param>
    /// <param name="confirm">Tells the player that something was copied.</param>
    public LobbyCards(UiRect page, Action<string> confirm)
    {
        this.confirm = confirm;
        var codeCard = Card(page, "Code", "Код лобби", 36, 352);
        code = Txt(codeCard, "Letters", "", 128, Gold2, font: Heading, shadow: true);
        code.Wrap = false;
        Pos(code.Rect, 0, 22, Inner, 140);
        Pos(Txt(codeCard, "How", "Друг: «Позвать друга» → «Войти по коду»", 21, Muted, font: Semi).Rect, 0, 160, Inner, 32);
        Pos(PillButton(codeCard, "Copy", "СКОПИРОВАТЬ", 24, FriendCopy).Rect, 0, 212, ButtonWidth, 76);
        Pos(PillButton(codeCard, "Share", "ПОДЕЛИТЬСЯ", 24, FriendShare).Rect, Inner - ButtonWidth, 212, ButtonWidth, 76);

        var modeCard = Card(page, "Mode", "Режим — по рассадке", 400, 380);
        modeName = FormWidgets.Plain(Txt(modeCard, "Name", "", 44, Gold2, TextAlign.MiddleLeft, Heading, shadow: true));
        Pos(modeName.Rect, 0, 28, Inner, 58);
        modeSub = Txt(modeCard, "Sub", "", 21, Muted, TextAlign.MiddleLeft, Semi);
        Pos(modeSub.Rect, 0, 86, Inner, 30);
        rules = Txt(modeCard, "Rules", "", 19, RulesInk, TextAlign.UpperLeft, Regular);
        rules.LineSpacing = 1.1f;
        Pos(rules.Rect, 0, 126, Inner, 190);
    }

    private static string Code => NetSession.Instance?.Lobby.Code ?? "";

    public void Show(LobbyState lobby, LobbySeating.ModeTexts mode)
    {
        code.Text = string.Join("<size=44> </size>", (lobby.Code ?? "").AsEnumerable());
        modeName.Text = mode.Name;
        modeSub.Text = mode.Sub;
        rules.Text = string.Join('\n', mode.Rules.Select(line => $"{Colored("•", Gold2)}  {line}"));
    }

    private static UiRect Card(UiRect page, string name, string title, float y, float height)
    {
        var card = Pin(Panel(page, name).Rect, Anchor.TR, Width, height, -Margin, -y);
        var inner = Fill(Rect(card, "Inner"), Padding, Padding, Padding, Padding);
        Pos(GroupTitle(inner, title).Rect, 0, 0, Inner, 28);
        return inner;
    }

    private void FriendCopy()
    {
        if (Code != "" && Input.SetClipboard(Code))
            confirm($"Код {Code} скопирован");
    }

    private void FriendShare()
    {
        string invitation = $"Заходи ко мне в лобби Marvessa: «Позвать друга» → «Войти по коду» → {Code}";
        if (Code == "" || (AndroidExitInfo.CanShare && AndroidExitInfo.Share("Поделиться кодом лобби", invitation)))
            return;

        if (Input.SetClipboard(invitation))
            confirm("Приглашение с кодом скопировано — отправь его другу");
    }
}
