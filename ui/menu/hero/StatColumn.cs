using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Fills a column with a hero's statistics from top to bottom.</summary>
internal sealed class StatColumn(UiRect column)
{
    private static readonly Color HeaderInk = Color.Hex(0x8a9cc4);

    private float y;

    public void Header(string key, string fallback)
    {
        if (y > 0)
            Center(Img(Next("Divider", 14), "Line", "white", A(Color.White, 0.06f)).Rect, column.Width, 2);
        string text = Caps("KELVO_HeroStats_Castegory_" + key, fallback);
        Fill(Txt(Next(key, 34), "T", text, 22, HeaderInk, TextAlign.MiddleLeft, Semi).Rect);
    }

    public void Attribute(HeroStats.Attribute attribute)
    {
        var row = Next(attribute.Key, 50);
        Line(row, spacing: 12);
        Prefer(HeroWidgets.AttrBadge(row, attribute.Kind, 34).Rect, 34, 34);
        Txt(row, "Base", attribute.BaseText, 30, HeroPage.Lightest, TextAlign.MiddleLeft, Heading);
        Txt(row, "Gain", attribute.GainText, 22, HeroPage.Light, TextAlign.MiddleLeft, Regular);
    }

    public void Row(string title, string icon, string value)
    {
        var row = Titled(title, 62);
        Pos(Img(row, "Icon", MenuPictures.Icon(icon), HeroPage.Lightest).Rect, 0, 28, 28, 28);
        Fill(Txt(row, "Value", value, 28, HeroPage.Lightest, TextAlign.MiddleLeft, Semi).Rect, left: 40, top: 24, bottom: 2);
    }

    /// <summary>Health or mana as a full bar.</summary>
    public void Pool(string title, string most, string regeneration, (Color Top, Color Bottom) ink)
    {
        var bar = TopStrip(MenuWidgets.Gradient(Titled(title, 70), "Bar", ink.Top, ink.Bottom).Rect, 28, 36);
        Fill(Txt(bar, "Max", most, 26, Color.White, font: Semi, shadow: true).Rect);
        Fill(Txt(bar, "Regen", "+" + regeneration, 20, A(Color.White, 0.8f), TextAlign.MiddleRight, Semi, shadow: true).Rect, right: 12);
    }

    private UiRect Titled(string title, float height)
    {
        var row = Next(title, height);
        TopStrip(Txt(row, "Title", title, 20, HeroPage.Light, TextAlign.MiddleLeft, Semi).Rect, 0, 24);
        return row;
    }

    private UiRect Next(string name, float height)
    {
        var row = TopStrip(MobileUi.Rect(column, name), y, height);
        y += height;
        return row;
    }
}
