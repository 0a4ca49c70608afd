using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>A game of the profile as a row. One that this device remembers opens its post-game page.</summary>
internal static class GameRows
{
    public const float Height = 72;

    private const float ItemStep = 42;
    private const float TextX = 86;

    /// <summary>Around a row in the full list.</summary>
    private const float Margin = 12;

    public static UiRect Add(UiRect parent, string name, ProfileGame game, Action<int> open)
    {
        var row = MobileUi.Rect(parent, name);
        AddSummary(row, game);
        MakeOpener(row, game, open);
        return row;
    }

    /// <summary>A line of the full list, which has room for more.</summary>
    public static void AddWide(UiRect list, ProfileGame game, Action<int> open)
    {
        var line = Prefer(Panel(list, "Line").Rect, height: Height + 2 * Margin);
        AddSummary(Pos(MobileUi.Rect(line, "Game"), Margin, Margin, 720, Height), game);
        Pos(Txt(line, "Hero", KelvoText.HeroName(game.Hero), 26, Ink, TextAlign.MiddleLeft, Semi).Rect, 760, Margin, 360, Height);
        Pos(Txt(line, "Lh", $"ДК {game.LastHits}", 24, Muted, TextAlign.MiddleLeft, Regular).Rect, 1130, Margin, 180, Height);
        Pos(Txt(line, "Nw", Num(game.NetWorth), 26, Gold, TextAlign.MiddleLeft).Rect, 1320, Margin, 200, Height);
        Pos(Txt(line, "When", $"{game.When:dd.MM.yyyy HH:mm}", 22, Muted, TextAlign.MiddleRight, Regular).Rect, 1676, Margin, 320, Height);
        MakeOpener(line, game, open);
    }

    public static string Ago(DateTime when, DateTime now) => (now - when) switch
    {
        { TotalHours: < 1 } span => $"{Math.Max(1, (int)span.TotalMinutes)} мин назад",
        { Days: < 1 } span => $"{span.Hours} ч назад",
        { Days: < 7 } span => $"{span.Days} {MenuTexts.Plural(span.Days, "день", "дня", "дней")} назад",
        _ => $"{when:dd.MM}",
    };

    private static void MakeOpener(UiRect row, ProfileGame game, Action<int> open)
    {
        if (game.Local is not { } index)
            return;

        var face = row.Get<Image>() ?? row.Object.Add(new Image { Color = Color.Clear });
        face.RaycastTarget = true;
        MenuWidgets.Pressable(row, () => open(index), pressedScale: 0.98f);
    }

    private static void AddSummary(UiRect row, ProfileGame game)
    {
        string result = game switch
        {
            { Abandon: true } => "Покинута",
            { Won: true } => "Победа",
            _ => "Поражение",
        };
        string details = $"{game.Mode} · {Ago(game.When, DateTime.Now)} · {MenuTexts.Duration(game.Seconds)}";
        Pos(Img(row, "Hero", HeroIcon(game.Hero) ?? S("slot")).Rect, 16, 8, 56, 56);
        Pos(Txt(row, "Result", result, 24, game.Won ? Radiant : Danger, TextAlign.MiddleLeft).Rect, TextX, 6, 190, 32);
        Pos(Fitted(Txt(row, "Sub", details, 18, Muted, TextAlign.MiddleLeft, Regular), 14).Rect, TextX, 38, 348, 26);
        Pos(Txt(row, "Kda", $"{game.Kills} / {game.Deaths} / {game.Assists}", 24, Ink).Rect, 270, 6, 164, 32);
        for (int slot = 0; slot < HeroState.BagSlots; slot++)
        {
            var icon = MenuWidgets.ItemIcon(game.Items, slot);
            Pos(Img(row, $"Item{slot}", icon, icon is null ? A(Ink, 0.06f) : Color.White).Rect, 440 + ItemStep * slot, 22, 38, 28);
        }
    }
}
