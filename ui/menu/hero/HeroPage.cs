using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>One hero before its place, with tabs for what it can do, who it is and how it has changed.</summary>
public sealed class HeroPage : MenuPage
{
    internal const float LeftMargin = 76;
    internal const float RightMargin = 70;

    /// <summary>What the try-out button and the gap over it take of the page's height.</summary>
    internal const float FootHeight = 202;

    internal static readonly Color Lightest = Color.Hex(0xdae2e5);
    internal static readonly Color Lighter = Color.Hex(0xb0bcc2);
    internal static readonly Color Light = Color.Hex(0x8b989e);

    private const float SwitchSeconds = 0.28f;
    private const float SwitchDelay = 0.12f;
    private const float SwitchSlide = 20;
    private const float SlideSeconds = 0.4f;
    private const float Slide = 48;

    private static readonly Curve Expo = new(0, 1, 0, 1);

    private readonly OpacityGroup body;
    private readonly HeroTabBar tabBar;
    private readonly Button tryOut;
    private HeroDef? hero;
    private HeroTab tab;
    private Vector2 builtFor;
    private int? selectedAbility;

    internal HeroPage(MenuUi menu) : base(menu, "Hero")
    {
        body = Fill(MobileUi.Rect(Root, "Tab")).Add<OpacityGroup>();
        tryOut = PillButton(Root, "Demo", L("KELVO_HeroDemo_Button_Hero", "ОПРОБОВАТЬ"), 40, menu.PlaySandbox);
        tabBar = new HeroTabBar(Root, menu, SwitchTo);
    }

    public override bool HasBackButton => true;

    public override bool HasStage => true;

    /// <summary>In line with the tabs.</summary>
    internal override float BackButtonY => MenuUi.Bar + HeroTabBar.Height / 2;

    public override void Enter(bool animate)
    {
        var wanted = GameData.Hero(Menu.Choices.Hero);
        if (wanted != hero)
            selectedAbility = null;
        hero = wanted;

        Menu.ShowHero(Menu.Choices.Hero);
        Menu.Background.Settle(Expo);
        tabBar.ShowHero(Menu.Choices.Hero);
        BuildTab();
        SlideIn(body.Rect.Find("Left"), -Slide);
        SlideIn(body.Rect.Find("Right"), Slide);
    }

    public override void Tick()
    {
        tryOut.SetActive(!Menu.Online.Waiting);
        if (Vector2.Distance(Root.Size, builtFor) > 1)
            BuildTab();
    }

    private static void SlideIn(UiRect? column, float from)
    {
        if (!Exists(column))
            return;

        var place = column.Position;
        column.Position += Vector2.UnitX * from;
        MenuTween.Move(column, place, SlideSeconds, Expo);
        MenuTween.Fade(column.Object.Add(new OpacityGroup { Alpha = 0 }), 1, SlideSeconds, Expo);
    }

    private void SwitchTo(HeroTab wanted)
    {
        if (wanted == tab)
            return;

        body.Rect.Position = Vector2.UnitX * (wanted > tab ? SwitchSlide : -SwitchSlide);
        body.Alpha = 0;
        MenuTween.Move(body.Rect, Vector2.Zero, SwitchSeconds, Curve.Ease, SwitchDelay);
        MenuTween.Fade(body, 1, SwitchSeconds, Curve.Ease, SwitchDelay);
        tab = wanted;
        BuildTab();
    }

    private void BuildTab()
    {
        builtFor = Root.Size;
        Clear(body.Rect);
        tabBar.ShowTab(tab);
        Menu.Stage.SetVisible(tab != HeroTab.Changes);
        Menu.Background.Darken(tab == HeroTab.Loadout ? 0 : 0.5f);
        float room = Maths.InverseLerp(MenuUi.NarrowestWidth, W, Root.Width);
        float buttonWidth = CosmeticsDef.Enabled ? Wardrobe.WidthOn(Root.Width) : Maths.Lerp(400, 620, room);
        Pin(tryOut.Rect, Anchor.BR, buttonWidth, 132, -RightMargin, 46);
        if (hero is null)
            return;

        if (tab == HeroTab.Loadout)
            LoadoutTab.Build(body.Rect, Menu, hero, selectedAbility, index => selectedAbility = index);
        else if (tab == HeroTab.About)
            AboutTab.Build(body.Rect, Menu, hero);
        else
            ChangesTab.Build(body.Rect, hero);
    }
}
