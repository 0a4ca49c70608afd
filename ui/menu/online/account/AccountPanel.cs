using System.Collections;
using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Where the player chooses a nickname and an avatar, and is then shown the card that they make.</summary>
internal sealed class AccountPanel : MenuDialog
{
    private const float Width = 1200;
    private const float Margin = 60;
    private const float Inner = Width - 2 * Margin;
    private const float ButtonWidth = 360;
    private const float ButtonHeight = 104;
    private const float AvatarMargin = 30;
    private const float AvatarSize = 130;
    private const float PlayerTextX = 190;
    private const float PlayerTextWidth = 470;

    private readonly Action changed;
    private readonly UiRect card;
    private readonly UiRect nameStep;
    private readonly NickField nick;
    private readonly AvatarRow avatars;
    private readonly Label binding;
    private readonly Button next;
    private readonly UiRect cardStep;
    private readonly UiRect player;
    private readonly Image playerIcon;
    private readonly Label playerName;
    private readonly Label playerNote;
    private readonly UiRect close;
    private bool first;

    public AccountPanel(MenuUi menu, Action changed) : base(menu, "Account", new Color(0.02f, 0.025f, 0.03f, 0.72f))
    {
        this.changed = changed;
        card = Center(Panel(Root, "Card", "panel_solid", raycast: true).Rect, Width, 760);

        nameStep = Step("Step1", secondBar: A(Ink, 0.12f));
        Pos(Txt(nameStep, "Title", "КАК ТЕБЯ ЗВАТЬ?", 64, Ink, TextAlign.MiddleLeft, Heading, shadow: true).Rect, Margin, 84, Inner, 80);
        Note(nameStep, "Sub", "Это имя увидят все в матче, в табло и в отряде. Поменять можно потом в профиле.", 28, 164);
        nick = new NickField(nameStep, Margin, 230);
        Pos(Txt(nameStep, "IconLabel", "ЗНАЧОК", 22, Muted, TextAlign.MiddleLeft, Bold).Rect, Margin, 384, Inner, 32);
        avatars = new AvatarRow(Pos(Rect(nameStep, "Icons"), Margin, 424, Inner, 96), menu.Heroes);
        string device = Device.IsMobile ? "телефону" : "этому компьютеру";
        binding = Note(nameStep, "Bind", $"Аккаунт привязан к {device}.", 24, 616);
        next = GreenButton(nameStep, "Next", "ДАЛЬШЕ", 36, () => Routines.Start(menu, SaveAccount()));
        Pos(next.Rect, Width - Margin - ButtonWidth, 588, ButtonWidth, ButtonHeight);

        cardStep = Step("Step2", secondBar: Gold2);
        Pos(Txt(cardStep, "Cap", "КАРТОЧКА ИГРОКА", 22, Muted, font: Bold).Rect, 0, 110, Width, 32);
        player = At(Panel(cardStep, "Player").Rect, Anchor.TL, Width / 2, 265, 680, AvatarSize + 2 * AvatarMargin);
        playerIcon = Img(player, "Avatar");
        Pos(playerIcon.Rect, AvatarMargin, AvatarMargin, AvatarSize, AvatarSize);
        playerName = FormWidgets.Plain(Txt(player, "Name", "", 52, Ink, TextAlign.MiddleLeft, Heading, shadow: true));
        Pos(playerName.Rect, PlayerTextX, 36, PlayerTextWidth, 70);
        playerNote = FormWidgets.Plain(Txt(player, "Since", "", 24, Muted, TextAlign.UpperLeft, Regular));
        Pos(playerNote.Rect, PlayerTextX, 110, PlayerTextWidth, 66);
        Note(cardStep, "Note", "Ник и значок видят все в матче и в отряде.", 28, 410).Align = TextAlign.MiddleCenter;
        Pos(GreenButton(cardStep, "Done", "ГОТОВО", 36, CloseAccount).Rect, (Width - ButtonWidth) / 2, 520, ButtonWidth, ButtonHeight);

        close = Pin(RingButton(card, "Close", CloseSize, "ico_close", CloseAccount), Anchor.TR, CloseSize, CloseSize, -28, -28);
    }

    /// <param name="firstRun">The panel can then only be left with a saved nickname, unless the service fails to save one.</param>
    public void Open(bool firstRun)
    {
        first = firstRun;
        close.SetActive(!first);
        binding.SetActive(OnlineMenu.HasService);
        nameStep.SetActive(true);
        cardStep.SetActive(false);
        Open();
        nick.Show(OnlineMenu.AccountName.StartsWith(Nickname.Nobody) ? "" : OnlineMenu.AccountName);
        avatars.Show(Menu.Online.Identity.Avatar);
        Grow(card, from: 0.86f, seconds: 0.28f);
    }

    public override void Back()
    {
        if (close.ActiveSelf)
            CloseAccount();
    }

    private static Label Note(UiRect step, string name, string text, float size, float y)
    {
        var note = FormWidgets.Plain(Txt(step, name, text, size, Muted, TextAlign.MiddleLeft, Regular));
        Pos(note.Rect, Margin, y, Inner, 44);
        return note;
    }

    private static void Grow(UiRect element, float from, float seconds)
    {
        element.SetScale(from);
        MenuTween.Scale(element, 1, seconds, Curve.EaseOut);
    }

    private UiRect Step(string name, Color secondBar)
    {
        const float BarWidth = 470;
        var step = Fill(Rect(card, name));
        Pos(Img(step, "Bar1", "white", Gold2).Rect, Margin, 52, BarWidth, 6);
        Pos(Img(step, "Bar2", "white", secondBar).Rect, Margin + BarWidth + 20, 52, BarWidth, 6);
        return step;
    }

    private void CloseAccount()
    {
        OnlineMenu.NicknamePutOff |= first && nameStep.ActiveSelf;
        Close();
    }

    private IEnumerator SaveAccount()
    {
        string? name = nick.Nick;
        string avatar = avatars.Chosen;
        string? error = Nickname.Problem(name);
        SetGreen(next, false);
        bool renames = error is null && (first || name != OnlineMenu.AccountName);
        if (renames && OnlineMenu.HasService)
        {
            yield return OnlineService.SetName(name, (stored, failure, anotherMayDo) =>
            {
                (name, error) = (stored, failure);
                if (failure is not null && !anotherMayDo)
                    close.SetActive(true);
            });
        }
        else if (renames)
        {
            Settings.SetString(NetSession.NameKey, name);
        }

        if (error is not null || name is null)
        {
            nick.Refuse(error ?? "Не сохранилось");
        }
        else
        {
            Settings.SetString(OnlineMenu.AccountNameKey, name);
            if (avatar != OnlineMenu.AccountAvatar && OnlineMenu.HasService)
                yield return OnlineService.SetAvatar(avatar, failure => error = failure);
            if (error is null)
                Settings.SetString(OnlineMenu.AccountAvatarKey, avatar);
            Settings.Save();
            ShowCard(avatarError: error);
            changed();
        }
        SetGreen(next, true);
    }

    /// <summary>The card shows what is really stored.</summary>
    private void ShowCard(string? avatarError)
    {
        var (name, avatar) = Menu.Online.Identity;
        playerName.Text = name;
        playerIcon.Sprite = HeroIcon(avatar);
        string success = first ? "В игре с сегодняшнего дня" : "Ник и значок сохранены";
        playerNote.Text = avatarError is null ? success : $"Ник сохранён, значок — нет: {avatarError}";
        playerNote.Color = avatarError is null ? Muted : Danger;
        nameStep.SetActive(false);
        cardStep.SetActive(true);
        Grow(player, from: 0.9f, seconds: 0.3f);
    }
}
