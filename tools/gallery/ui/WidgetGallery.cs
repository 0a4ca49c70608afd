using static Kelvo.Ui.MobileUi;

namespace Kelvo.Tools;

/// <summary>A gallery page with the typefaces and every kind of widget.</summary>
internal static class WidgetGallery
{
    private const string Paragraph = "Жар клинка ранит врагов в радиусе <b>520</b>: <color=#ff5d4d>44 урона</color> в секунду. "
        + "<i>Каждый четвёртый удар</i> <size=32>ослепляет</size> цель на 1,5 с — «навсегда» ≤ × → · … ★ ✓ ♛ ▾ ▸";

    [GalleryEntry("widgets", "text, fills, masks and controls", Width = 2340, Height = 1080)]
    private static void Widgets(GalleryStage stage)
    {
        var page = KitGallery.Page(Color.Hex(0x708c4a));
        Typefaces(Sheet(page, "Шрифт", Anchor.ML, 30));
        var controls = Sheet(page, "Элементы", Anchor.MR, -30);
        Fills(controls);
        Controls(controls);
    }

    private static UiRect Sheet(UiRect page, string title, Anchor anchor, float x)
    {
        var sheet = Pin(Panel(page, title, "panel_solid").Rect, anchor, 1120, 1020, x);
        Column(sheet, 18, new Insets(34));
        Txt(sheet, "Title", title.ToUpperInvariant(), 40, Gold2, TextAlign.MiddleLeft, Heading, shadow: true);
        return sheet;
    }

    private static void Typefaces(UiRect sheet)
    {
        Txt(sheet, "Victory", "ПОБЕДА 18:42", 130, Gold2, TextAlign.MiddleLeft, Heading).Outline = new TextBacking(GoldInk, default, 4);
        Txt(sheet, "Heading", "Лавка Герои Настройки 0123456789", 50, Ink, TextAlign.MiddleLeft, Heading);
        Txt(sheet, "Black", "ИГРАТЬ", 64, Color.White, TextAlign.MiddleLeft, Black);
        Txt(sheet, "Bold", "2 485 золота · 1 194 / 1 660", 26, Gold, TextAlign.MiddleLeft);
        Txt(sheet, "Semi", "Широкий клинок, название предмета", 25, Ink, TextAlign.MiddleLeft, Semi);
        Txt(sheet, "Rich", Paragraph, 24, Ink, TextAlign.UpperLeft, Regular);
        foreach (int size in new[] { 20, 17, 14 })
            Txt(sheet, "Small", $"{size}: Съешь же ещё этих мягких французских булок, да выпей чаю", size, Muted, TextAlign.MiddleLeft,
                Regular);
        Prefer(Fitted(Txt(sheet, "Fitted", Paragraph, 60, Muted, TextAlign.MiddleCenter, Semi), 12).Rect, height: 110);
    }

    private static void Fills(UiRect sheet)
    {
        var row = Line(Rect(sheet, "Fills"), 20).Rect;
        foreach (var method in Enum.GetValues<FillMethod>())
        {
            var fill = Filled(Img(Prefer(Img(row, "Back", "white", Well).Rect, 120, 120), "Fill", "btn_gold"), method);
            fill.FillAmount = 0.65f;
            Fill(fill.Rect);
        }

        const float AbilitySize = 150;
        const float ShopSize = 112;
        var ability = Prefer(Rect(row, "Ability"), AbilitySize, AbilitySize);
        var icon = Img(ability, "Icon", SpellIcon("lina_dragon_slave"));
        var shade = Filled(Img(ability, "Shade", "circle", CdAbility), FillMethod.Radial360, clockwise: false);
        MaskRound(icon);
        shade.FillAmount = 0.4f;
        Fill(icon.Rect, 8, 8, 8, 8);
        Fill(shade.Rect, 8, 8, 8, 8);
        Fill(Img(ability, "Rim", "rim").Rect);
        Fill(Txt(ability, "Seconds", "8", 54, Color.White, font: Heading, shadow: true).Rect);
        MenuPress.On(Prefer(Ring(row, "Shop", ShopSize, "ico_shop", "Лавка", "rim_gold"), ShopSize, ShopSize));
    }

    private static void Controls(UiRect sheet)
    {
        var buttons = Line(Prefer(Rect(sheet, "Buttons"), height: 96), 18);
        buttons.ExpandWidth = buttons.ExpandHeight = true;
        MobilePanel.Capsule(buttons.Rect, "Gold", "Купить предмет", gold: true, 28);
        MobilePanel.Capsule(buttons.Rect, "Ghost", "Отмена", gold: false, 28);
        MobilePanel.SetCapsule(
            MobilePanel.Capsule(buttons.Rect, "Off", "", gold: false, 28), "Недостаточно золота", enabled: false, gold: false);

        Prefer(SliderBar(sheet, "Slider", 0, 1).Rect, height: 70).Get<Slider>()!.Value = 0.6f;
        var field = SearchField(sheet, "Search", "Поиск предметов");
        Prefer(field.Rect, height: 72);
        field.Text = "Клинок рассвета";
        field.Focus();

        var list = MobilePanel.Scroll(sheet, "List", out var scroll, 14, 8);
        Prefer(scroll.Rect, height: 400);
        for (int i = 1; i <= 12; i++)
        {
            var card = Prefer(Panel(list, "Row", i switch { 3 => "card_gold", 4 => "card_green", _ => "card" }).Rect, height: 76);
            Fill(Txt(card, "T", $"Строка списка {i}", 26, Ink, TextAlign.MiddleLeft, Semi).Rect, 24);
        }
        scroll.Offset = 50;
    }
}
