using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;
using HomeMode = Kelvo.Ui.MenuUi.HomeMode;

namespace Kelvo.Ui;

/// <summary>The first page: the hero of the last match in its scene, the player, the ways onward, and the play button.</summary>
public sealed class HomePage : MenuPage
{
    internal const float Margin = 40;

    private const float RingSize = 88;
    private const float RingGap = 20;
    private const float RingTop = 44;
    private const float RailTop = 184;
    private const float RailStep = 160;
    private const float RailWidth = 152;
    private const float RailIconSize = 48;
    private const float PartyWidth = 192;
    private const float PartyLeftX = -662;
    private const float PartyRightX = 370;
    private const float PartyY = 240;
    private const float PartyClearance = 24;

    private readonly PlayerChip player;
    private readonly LastGameStrip lastGame;
    private ModeChooser? modes;

    internal HomePage(MenuUi menu) : base(menu, "Home", hasTopBar: false)
    {
        At(MenuRotator.Create(Root, menu.Stage), Anchor.MC, W / 2, 500, 940, 800);
        player = new PlayerChip(Root, OpenProfile);
        Pin(RingButton(Root, "Settings", RingSize, "ico_gear", OpenSettings), Anchor.TR, RingSize, RingSize, -Margin, -RingTop);
        var friends = RingButton(Root, "Friends", RingSize, "ico_squad", OpenFriend);
        Pin(friends, Anchor.TR, RingSize, RingSize, -Margin - RingSize - RingGap, -RingTop);
        RailButton(0, "ico_sword", "ГЕРОИ", () => menu.Go(MenuUi.Page.Heroes));
        RailButton(1, "ico_showcase", "ПРОФИЛЬ", OpenProfile);
        BuildParty();
        lastGame = new LastGameStrip(Root, () => menu.OpenPostGame(0));
        PlayButton = new PlayButton(Root, PlayByMode, OpenModes, () => menu.Online.CancelSearch());
    }

    public PlayButton PlayButton { get; }

    public override bool HasStage => LastMatchBackground.HasLastMatchScene;

    public override void Enter(bool animate)
    {
        if (HasStage)
            Menu.Stage.ShowScene(LastGame.Find()!.Hero);
        FillHomeChrome();
    }

    public override void Back() => Menu.OpenQuit();

    /// <summary>Shows the player and the last game as they are now.</summary>
    public void FillHomeChrome()
    {
        var (name, avatar) = Menu.Online.Identity;
        player.Show(name, avatar);
        lastGame.Show(LastGame.Find());
    }

    public void OpenModes()
    {
        if (!Menu.Online.Searching)
            (modes ??= new ModeChooser(Menu, PlayButton.ShowHomeMode)).Open();
    }

    private void PlayByMode()
    {
        if (Menu.Online.Searching)
            return;

        switch (PlayChoices.Mode)
        {
            case HomeMode.Bots:
                Menu.OpenPick();
                break;
            case HomeMode.Custom:
                OpenFriend();
                break;
            case HomeMode.Sandbox:
                Menu.PlaySandbox();
                break;
            default:
                Menu.Online.PlayPressed();
                break;
        }
    }

    private void OpenProfile() => Menu.Go(MenuUi.Page.Profile);

    private void OpenSettings() => Menu.Go(MenuUi.Page.Settings);

    private void OpenFriend() => Menu.Online.OpenFriend();

    private void RailButton(int index, string icon, string caption, Action clicked)
    {
        var button = Pressable(Panel(Root, $"Rail{index}", raycast: true).Rect, clicked).Rect;
        Pos(button, Margin, RailTop + RailStep * index, RailWidth, 140);
        Pos(Img(button, "Icon", icon).Rect, (RailWidth - RailIconSize) / 2, 20, RailIconSize, RailIconSize);
        Pos(Txt(button, "T", caption, 22, Muted).Rect, 0, 84, RailWidth, 36);
    }

    private void BuildParty()
    {
        var party = Fill(MobileUi.Rect(Root, "Party"));
        PartySlot(party, PartyLeftX);
        var right = PartySlot(party, PartyRightX);
        WhenResized(party, () =>
            right.SetActive(party.Width / 2 - Margin - PlayButton.Width - PartyClearance >= PartyRightX + PartyWidth / 2));
    }

    private UiRect PartySlot(UiRect party, float x)
    {
        var slot = Pressable(Img(party, "Slot", "m_seg", A(Ink, 0.8f), raycast: true).Rect, OpenFriend).Rect;
        Pin(slot, Anchor.BC, PartyWidth, 300, x, PartyY);
        var plus = Center(Img(slot, "Plus", "circle", A(Color.Black, 0.45f)).Rect, 76, 76);
        Fill(Txt(plus, "T", "+", 52, Ink, shadow: true).Rect, bottom: 6);
        var caption = Txt(slot, "Cap", "ПОЗВАТЬ\nДРУГА", 22, Ink, TextAlign.UpperCenter, shadow: true);
        caption.RaycastTarget = true;
        BottomStrip(caption.Rect, -72, 60);
        return slot;
    }
}
