using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The player's name and record: an overview, and the list of all remembered games.</summary>
public sealed class ProfilePage : MenuPage
{
    private const float Width = 2020;
    private const float Top = 36;
    private const float SideMargins = 120;
    private const float BackButtonRight = 168;
    private const float AvatarSize = 150;
    private const float AvatarRim = 4;
    private const float NameX = 184;
    private const float NameWidth = 920;
    private const float ControlsY = 30;
    private const float ControlsHeight = 84;
    private const float TabSeconds = 0.2f;

    private readonly UiRect content;
    private readonly UiRect head;
    private readonly Image avatar;
    private readonly Label name;
    private readonly Label sub;
    private readonly Label note;
    private readonly OpacityGroup body;
    private readonly ProfileOverview overview;
    private readonly UiRect matches;
    private readonly UiRect matchList;
    private Routine? load;

    internal ProfilePage(MenuUi menu) : base(menu, "Profile")
    {
        content = MobileUi.Rect(Root, "Content");
        head = MobileUi.Rect(content, "Head");
        const float RimSize = AvatarSize + 2 * AvatarRim;
        Pos(Img(head, "AvatarRim", "white", A(Gold2, 0.55f)).Rect, -AvatarRim, -AvatarRim, RimSize, RimSize);
        avatar = Img(head, "Avatar");
        Pos(avatar.Rect, 0, 0, AvatarSize, AvatarSize);
        name = Fitted(Txt(head, "Name", "", 60, Ink, TextAlign.MiddleLeft, Heading, shadow: true), 36);
        name.Rich = false;
        Pos(name.Rect, NameX, 4, NameWidth, 76);
        sub = Txt(head, "Sub", "", 26, Muted, TextAlign.MiddleLeft, Regular);
        Pos(sub.Rect, NameX + 2, 80, NameWidth, 40);
        note = Txt(head, "Note", "", 22, Muted, TextAlign.MiddleLeft, Regular);
        Pos(note.Rect, NameX + 2, 118, NameWidth, 32);
        Pos(Seg(content, "Tabs", ["Обзор", "Матчи"], 0, SetProfileTab, 24), 1256, ControlsY, 440, ControlsHeight);
        Pos(PillButton(content, "Edit", "ИЗМЕНИТЬ", 26, () => menu.Online.OpenAccount()).Rect, 1720, ControlsY, 300, ControlsHeight);

        body = Fill(MobileUi.Rect(content, "Body"), top: 190).Add<OpacityGroup>();
        overview = new ProfileOverview(body.Rect, OpenGame);
        matches = Fill(MobileUi.Rect(body.Rect, "Matches"), right: -ScrollBarRoom, bottom: 24);
        matchList = Scroll(matches, spacing: 8, ScrollBarRoom);
        matches.SetActive(false);
        WhenResized(Root, FitProfile);
        menu.Online.AccountChanged += RefillWhenShown;
    }

    public override bool HasBackButton => true;

    /// <summary>The profile that is on the screen.</summary>
    public ProfileView? Shown { get; private set; }

    public override void Enter(bool animate)
    {
        var (playerName, hero) = Menu.Online.Identity;
        ShowProfile(LocalProfile.From(MatchLog.All, playerName, hero), animate: true);
        load?.Stop();
        load = Routines.Start(Menu, ServerProfile.Load(Menu.Choices.Hero, ShowFromService));
    }

    public override void Leave(MenuUi.Page next) => load?.Stop();

    public void ShowProfile(ProfileView view, bool animate)
    {
        Shown = view;
        name.Text = view.Name;
        sub.Text = view.Sub;
        note.Text = view.Note;
        avatar.Sprite = HeroIcon(view.Avatar) ?? S("slot");
        overview.Show(view, animate);

        Clear(matchList);
        foreach (var game in view.Matches)
            GameRows.AddWide(matchList, game, OpenGame);
        if (view.Matches.Count == 0)
            Prefer(Txt(matchList, "Empty", "Сыграй матч — здесь появится история", 30, Muted, font: Semi).Rect, height: 200);
    }

    private void RefillWhenShown()
    {
        if (Menu.Current == MenuUi.Page.Profile)
            Enter(animate: true);
    }

    // An account without online games does not hide the games that this device remembers.
    private void ShowFromService(ProfileView view) => ShowProfile(
        view.Games == 0 && Shown is { Games: > 0 } local ? local with { Name = view.Name, Sub = view.Sub, Avatar = view.Avatar } : view,
        animate: false);

    private void OpenGame(int index) => Menu.OpenPostGame(index);

    private void SetProfileTab(int tab)
    {
        overview.Root.SetActive(tab == 0);
        matches.SetActive(tab == 1);
        body.Alpha = 0;
        MenuTween.Fade(body, 1, TabSeconds, Curve.EaseOut);
    }

    private void FitProfile()
    {
        float scale = Math.Min(1, (Root.Width - SideMargins) / Width);
        Pin(content, Anchor.TC, Width, (Root.Height - Top) / scale, 0, -Top).SetScale(scale);
        float margin = (Root.Width - Width * scale) / 2;
        Pos(head, Math.Max(0, (BackButtonRight - margin) / scale), 0, 1100, AvatarSize);
    }
}
