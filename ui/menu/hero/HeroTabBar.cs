using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The tabs of the hero page.</summary>
internal enum HeroTab
{
    Loadout,
    About,
    Changes,
}

/// <summary>The bar over the hero page: its tabs, between links to the heroes before and after this one.</summary>
internal sealed class HeroTabBar
{
    public const float Height = 88;

    private const float TintSeconds = 0.2f;
    private const float LogoClearance = 60;
    private const float ShadeEnd = 0.8f;

    private static readonly Color TabInk = Color.Hex(0x768e8d);
    private static readonly Color TabOn = Color.Hex(0xf5f5f5);

    private readonly List<Label> titles = [];
    private readonly List<string> heroes;
    private readonly Image icon;
    private readonly Label previous;
    private readonly Label next;
    private int index;

    public HeroTabBar(UiRect page, MenuUi menu, Action<HeroTab> switchTo)
    {
        heroes = [.. menu.Heroes.OrderBy(KelvoText.HeroName, StringComparer.OrdinalIgnoreCase)];
        var bar = TopStrip(Picture(page, "HeroTabs", Shade).Rect, 0, Height);
        var tabs = Center(MobileUi.Rect(bar, "Tabs"), 0, Height, dx: LogoClearance);
        Line(tabs, align: TextAlign.MiddleCenter);
        tabs.Add<SizeFitter>().FitWidth = true;
        icon = Img(tabs, "HeroImage");
        Prefer(icon.Rect, 46, 46);
        Prefer(MobileUi.Rect(tabs, "Gap"), 20);

        AddTab(tabs, Caps("KELVO_HeroLoadout_Loadout", "Снаряжение"), switchTo);
        AddTab(tabs, Caps("KELVO_HeroLoadout_About", "О герое"), switchTo);
        if (ChangesTab.HasNotes)
            AddTab(tabs, Caps("KELVO_HeroLoadout_Changes", "Изменения"), switchTo);
        previous = AddLink(bar, isNext: false, () => menu.OpenHero(Neighbour(-1)));
        next = AddLink(bar, isNext: true, () => menu.OpenHero(Neighbour(1)));
    }

    private static Texture Shade => field ??= HudTextures.Make("HeroTabsShade", 64, 1, static (u, _) =>
        Color.Black.WithAlpha(Maths.InverseLerp(1, ShadeEnd, u) * 2 / 3));

    public void ShowHero(string hero)
    {
        icon.Sprite = HeroIcon(hero);
        index = heroes.IndexOf(hero);
        bool hasNeighbours = index >= 0 && heroes.Count > 1;
        previous.Rect.Parent!.SetActive(hasNeighbours);
        next.Rect.Parent!.SetActive(hasNeighbours);
        if (!hasNeighbours)
            return;

        previous.Text = KelvoText.HeroName(Neighbour(-1));
        next.Text = KelvoText.HeroName(Neighbour(1));
    }

    public void ShowTab(HeroTab current)
    {
        foreach (var (tab, title) in titles.Index())
            MenuTween.Tint(title, tab == (int)current ? TabOn : TabInk, TintSeconds, Curve.EaseInOut);
    }

    private static Label AddLink(UiRect bar, bool isNext, Action open)
    {
        var side = isNext ? Anchor.MR : Anchor.ML;
        var link = Pressable(TouchArea(bar, isNext ? "NextHero" : "PreviousHero"), open).Rect;
        Pin(link, side, 330, Height, isNext ? -HeroPage.RightMargin : 176).Add<OpacityGroup>().Alpha = 0.6f;
        var arrow = Pin(Img(link, "Arrow", "ico_back", HeroPage.Lighter).Rect, side, 30, 30, isNext ? -30 : 0);
        arrow.Scale = new Vector2(isNext ? -1 : 1, 1);
        var name = Txt(link, "Name", "", 24, HeroPage.Lighter, isNext ? TextAlign.MiddleRight : TextAlign.MiddleLeft, Semi);
        Fill(name.Rect, left: 44, right: 44);
        return name;
    }

    private string Neighbour(int step) => heroes[(index + step + heroes.Count) % heroes.Count];

    private void AddTab(UiRect tabs, string text, Action<HeroTab> switchTo)
    {
        var tab = (HeroTab)titles.Count;
        if (titles.Count > 0)
            Prefer(Txt(tabs, "Sep", "/", 27, TabInk, font: Semi).Rect, 64);
        var title = Txt(tabs, $"Tab{titles.Count}", text, 27, TabInk, font: Semi, shadow: true);
        title.RaycastTarget = true;
        OnClick(Prefer(title.Rect, title.PreferredWidth + 8, Height), () => switchTo(tab));
        titles.Add(title);
    }
}
