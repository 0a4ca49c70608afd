using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The third tab of the hero page: every patch that has changed the hero, newest first.</summary>
internal static class ChangesTab
{
    private const float IconSize = 80;
    private const float BadgeSize = 46;

    private static readonly Lazy<Json?> notes = new(static () => Resources.Json("GameData/patchnotes"));

    /// <summary>Without patch notes there is no such tab.</summary>
    public static bool HasNotes => notes.Value is not null;

    public static void Build(UiRect body, HeroDef hero)
    {
        var area = Fill(MobileUi.Rect(body, "Left"), 120, 118, 120, HeroPage.FootHeight);
        var list = Scroll(area, spacing: 24, rightPadding: 16);
        foreach (var patch in ItemsOf(notes.Value, "patches").Reverse())
        {
            foreach (var changes in ItemsOf(patch, "heroes").Where(entry => entry.Str("hero") == hero.Name))
                AddPatch(list, patch, changes);
        }

        if (list.Children.Count == 0)
            Fill(Txt(area, "None", Caps("KELVO_PatchNotes_None", "Нет изменений"), 26, Color.Hex(0x666666), font: Semi).Rect);
    }

    private static IReadOnlyList<Json> ItemsOf(Json? node, string key) => node?[key]?.Items ?? [];

    private static string DateText(long unixSeconds)
    {
        if (unixSeconds < 1)
            return "";

        var date = DateTimeOffset.FromUnixTimeSeconds(unixSeconds);
        return L("KELVO_Date_Format_Day_Month_Year", "%s1 %s2 %s3")
            .Replace("%s1", $"{date.Day}")
            .Replace("%s2", L($"UI_month_{date.Month - 1}", $"{date.Month}"))
            .Replace("%s3", $"{date.Year}");
    }

    private static void AddPatch(UiRect list, Json patch, Json changes)
    {
        string version = patch.Str("version", "");
        var row = MobileUi.Rect(list, version);
        Line(row, padding: new Insets(0, 0, 0, 24), align: TextAlign.UpperLeft);
        var label = Column(Prefer(MobileUi.Rect(row, "NotesLabel"), width: 300, flexibleWidth: 0)).Rect;
        Paragraph(label, version, 50, HeroPage.Light, Heading);
        Paragraph(label, DateText((long)(patch["date"]?.AsDouble() ?? 0)), 22, HeroPage.Light, Regular);

        var details = RestOfLine(row, "NotesDetails", spacing: 6);
        AddNotes(details, ItemsOf(changes, "notes"));
        foreach (var entry in ItemsOf(changes, "abilities"))
        {
            string name = entry.Str("ability", "");
            string title = GameData.Abilities!.Has(name)
                ? KelvoText.AbilityName(GameData.Ability(name)!)
                : L("KELVO_Tooltip_ability_" + name, name);
            AddGroup(details, SpellIcon(entry.Str("texture", name)), entry.Bool("innate"), title, ItemsOf(entry, "notes"));
        }

        if (ItemsOf(changes, "talents") is { Count: > 0 } talents)
            AddGroup(details, MenuPictures.Icon("statbranch"), innate: false, L("KELVO_AbilityBuild_Talent_Title", "Таланты"), talents);
        Prefer(Img(list, "Line", "white", A(Color.White, 0.04f)).Rect, height: 2);
    }

    private static void AddGroup(UiRect details, Sprite? icon, bool innate, string title, IReadOnlyList<Json> groupNotes)
    {
        var row = MobileUi.Rect(details, title);
        Line(row, spacing: 14, new Insets(0, 0, 6, innate ? 24 : 6), TextAlign.UpperLeft);
        var picture = Prefer(Img(row, "AbilityImage", icon ?? S("slot")).Rect, IconSize, IconSize);
        if (innate)
        {
            var badge = Img(picture, "InnateFrame", "circle", Color.Hex(0x090b0e, 0.97f)).Rect;
            Pin(badge, Anchor.BC, BadgeSize, BadgeSize, 0, -18);
            Fill(Img(badge, "Icon", MenuPictures.Icon("innate_icon_large")).Rect, 4, 4, 4, 4);
        }

        var contents = RestOfLine(row, "NotesContents", spacing: 4);
        Paragraph(contents, title.ToUpperInvariant(), 26, HeroPage.Lightest, Heading);
        AddNotes(contents, groupNotes);
    }

    private static void AddNotes(UiRect parent, IReadOnlyList<Json> lines)
    {
        foreach (var note in lines)
        {
            string text = KelvoText.Html(note.Str("t")).Trim();
            if (text.Length == 0)
                continue;

            if (KelvoText.Html(note.Str("i")).Trim() is { Length: > 0 } addition)
                text += " " + Colored($"({addition})", HeroPage.Light);
            var row = MobileUi.Rect(parent, "Line");
            Line(row, spacing: 12, align: TextAlign.UpperLeft);
            Center(Img(Prefer(MobileUi.Rect(row, "DotBox"), 18, 28), "Dot", "circle", A(HeroPage.Lighter, 0.4f)).Rect, 9, 9);
            Prefer(Paragraph(row, text, 22, A(HeroPage.Lighter, 0.8f), Regular).Rect, width: 1, flexibleWidth: 1);
        }
    }
}
