using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;
using Page = Kelvo.Ui.MenuUi.Page;

namespace Kelvo.Ui;

/// <summary>The bar over most pages: last match, settings, home, heroes and quit.</summary>
internal sealed class MenuTopBar
{
    /// <summary>Design units to a pixel of the artwork, in which the bar is 62 high. The buttons are placed in those pixels.</summary>
    private const float BarK = MenuUi.Bar / 62;

    private const float ArtWidth = 1920 * BarK;
    private const float ArtHeight = 164 * BarK;
    private const float ArtFadeSeconds = 0.3f;
    private const float TabSeconds = 0.2f;

    private static readonly Color TabIdleTop = Color.Hex(0x4f545a);
    private static readonly Color TabIdleBottom = Color.Hex(0x777f88);
    private static readonly Color TabGlow = Color.Hex(0x3382ff);
    private static readonly Color PostGameGlow = Color.Hex(0x95adec);
    private static readonly Color PostGameIdle = Color.Hex(0x565b65);

    private readonly UiRect bar;
    private readonly TextureImage oldArt;
    private readonly TextureImage art;
    private readonly UiRect postGameTab;
    private readonly Image postGameGlow;
    private readonly Image postGameIcon;
    private readonly Image heroesGlow;
    private readonly MenuGradient heroesInk;

    public MenuTopBar(MenuUi menu)
    {
        bar = TopStrip(MobileUi.Rect(menu.Root, "TopBar"), 0, MenuUi.Bar);
        oldArt = Picture(bar, "ArtOld");
        TopStrip(oldArt.Rect, 0, ArtHeight);
        art = Picture(bar, "Art");
        TopStrip(art.Rect, 0, ArtHeight);
        Fill(TouchArea(bar, "Hit"));
        bar.Resized += FitBarArt;

        postGameTab = Tab("PostGame", 4, 60, () => menu.OpenPostGame(0));
        postGameGlow = Img(postGameTab, "Glow", "glow");
        Fill(postGameGlow.Rect, left: -10, right: -10);
        postGameIcon = Img(postGameTab, "Icon", MenuPictures.Icon("icon_kelvo_logo"));
        Center(postGameIcon.Rect, 24 * BarK, 24 * BarK, 0, -2);

        var gear = Img(Tab("Settings", 69, 62, () => menu.Go(Page.Settings)), "Icon", MenuPictures.Icon("gear"));
        Center(gear.Rect, 27 * BarK, 27 * BarK).Add<MenuGradient>().Set(Color.Hex(0x8d959e), Color.Hex(0x50565c));

        var home = Tab("Home", 189, 200, menu.Online.GoHome);
        home.Get<Button>()!.Once = true;
        var homeGlow = Img(home, "Hover", MenuPictures.Icon("home_logo_hover"), A(Color.White, 0));
        Pos(homeGlow.Rect, 46 * BarK, 3 * BarK, 108 * BarK, 86 * BarK);
        home.Add<MenuPressHighlight>().Target = homeGlow;

        var heroes = Tab("TopBarHeroes", 388, 164, () => menu.Go(Page.Heroes));
        heroesGlow = Img(heroes, "Glow", "glow");
        Center(heroesGlow.Rect, 289, 99);
        var title = Fitted(Txt(heroes, "T", Caps("KELVO_MainMenu_Heroes", "Герои"), 30, Color.White, font: Heading), 20);
        title.Shadow = new TextBacking(Color.Black, new Vector2(-1, 1), 0);
        heroesInk = Fill(title.Rect, 6, 2, 6).Add<MenuGradient>();

        BuildQuitButton(menu);
    }

    public void ShowBarFor(Page page, bool visible, bool animate)
    {
        animate &= bar.ActiveSelf;
        bar.SetActive(visible);
        if (!visible)
            return;

        bool onHeroes = page is Page.Heroes or Page.Hero;
        bool onPostGame = page == Page.PostGame;
        float seconds = animate ? TabSeconds : 0;
        ShowArt(MenuPictures.Named(onHeroes ? "topbar_heroes" : "topbar"), animate);

        postGameTab.SetActive(MatchLog.All.Count > 0);
        MenuTween.Tint(postGameGlow, A(PostGameGlow, onPostGame ? 0.6f : 0), seconds, Curve.EaseOut);
        MenuTween.Tint(postGameIcon, onPostGame ? Color.White : PostGameIdle, seconds, Curve.EaseOut);
        heroesInk.Set(onHeroes ? Color.White : TabIdleTop, onHeroes ? Color.White : TabIdleBottom);
        MenuTween.Tint(heroesGlow, A(TabGlow, onHeroes ? 0.55f : 0), seconds, Curve.EaseInOut);
    }

    private UiRect Tab(string name, float artX, float artWidth, Action clicked) =>
        Pos(Pressable(TouchArea(bar, name), clicked).Rect, artX * BarK, 0, artWidth * BarK, MenuUi.Bar);

    private void BuildQuitButton(MenuUi menu)
    {
        var button = Pin(TouchArea(bar, "Quit"), Anchor.TR, 77 * BarK, 60 * BarK);
        OnClick(button, menu.OpenQuit);
        var highlight = button.Add<MenuPressHighlight>();
        highlight.Target = Img(button, "Hover", MenuPictures.Icon("armory_backer_exit_hover"), highlight.Off);
        Fill(highlight.Target.Rect);
        highlight.Icon = Img(button, "Icon", MenuPictures.Icon("quit"), highlight.IconIdle);
        Center(highlight.Icon.Rect, 30 * BarK, 30 * BarK, dx: 6);
    }

    private void ShowArt(Texture? texture, bool animate)
    {
        if (texture == art.Texture)
            return;

        oldArt.Texture = art.Texture;
        oldArt.SetActive(true);
        art.Texture = texture;
        art.Color = A(Color.White, 0);
        MenuTween.Tint(art, Color.White, animate ? ArtFadeSeconds : 0, Curve.Ease, done: () => oldArt.SetActive(false));
        FitBarArt();
    }

    // The artwork is cut off on the right or goes on as it ends there, so that it always lies under the buttons.
    private void FitBarArt()
    {
        art.UvRect = new Rect(0, 0, bar.Width / ArtWidth, 1);
        oldArt.UvRect = art.UvRect;
    }
}
