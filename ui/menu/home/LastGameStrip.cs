using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The result of the last match in the corner of the home page.</summary>
internal sealed class LastGameStrip
{
    private const float Height = 100;
    private const float HeroMargin = 12;
    private const float HeroSize = Height - 2 * HeroMargin;
    private const float TextX = 104;
    private const float ItemStep = 58;

    private readonly UiRect strip;
    private readonly Image hero;
    private readonly Label result;
    private readonly Label kda;
    private readonly Image[] items = new Image[HeroState.BagSlots];

    public LastGameStrip(UiRect parent, Action clicked)
    {
        strip = MenuWidgets.Pressable(Panel(parent, "LastGame", raycast: true).Rect, clicked).Rect;
        Pin(strip, Anchor.BL, 524, Height, HomePage.Margin, HomePage.Margin);
        hero = Img(strip, "Hero");
        Pos(hero.Rect, HeroMargin, HeroMargin, HeroSize, HeroSize);
        result = Txt(strip, "Result", "", 26, Ink, TextAlign.MiddleLeft);
        Pos(result.Rect, TextX, 10, 200, 36);
        kda = Txt(strip, "Kda", "", 26, A(Ink, 0.8f), TextAlign.MiddleLeft);
        Pos(kda.Rect, 296, 10, 210, 36);
        for (int slot = 0; slot < items.Length; slot++)
        {
            items[slot] = Img(strip, $"Item{slot}");
            Pos(items[slot].Rect, TextX + ItemStep * slot, 54, 52, 38);
        }
    }

    public void Show(LastGame? game)
    {
        strip.SetActive(game is not null);
        if (game is null)
            return;

        hero.Sprite = HeroIcon(game.Hero);
        result.Text = game.Won ? "Победа" : "Поражение";
        result.Color = game.Won ? Radiant : Danger;
        kda.Text = $"{game.Kills} / {game.Deaths} / {game.Assists}";
        foreach (var (slot, icon) in items.Index())
        {
            icon.Sprite = MenuWidgets.ItemIcon(game.Items, slot);
            icon.SetActive(icon.Sprite is not null);
        }
    }
}
