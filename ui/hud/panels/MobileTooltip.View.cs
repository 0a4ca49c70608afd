using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// The tooltip's elements, and how they are filled.
public sealed partial class MobileTooltip
{
    private const int SortOrder = 100;
    private const float SideMargin = 20;
    private const float IconHeight = 84;
    private const float TitleSize = 34;
    private const float HintSize = 28;

    private UiRect panel = null!;
    private Image icon = null!;
    private Label title = null!;
    private Label meta = null!;
    private UiRect rule = null!;
    private Label body = null!;
    private UiRect attributes = null!;
    private UiRect foot = null!;
    private Label cooldown = null!;
    private Label mana = null!;
    private Label lore = null!;

    public static MobileTooltip Build(UiRect parent)
    {
        var root = Fill(MobileUi.Rect(parent, "Tooltip"));
        root.SetActive(false);
        var canvas = root.Add<Canvas>();
        canvas.OverrideSorting = true;
        canvas.SortOrder = SortOrder;
        canvas.TakesPointers = false;
        instance = root.Add<MobileTooltip>();
        instance.BuildPanel();
        return instance;
    }

    private static Label CostRow(UiRect parent, string name, string iconName)
    {
        var row = Line(MobileUi.Rect(parent, name), 8).Rect;
        if (Resources.Load<Sprite>("StatusIcons/" + iconName) is { } sprite)
            Prefer(Img(row, "Icon", sprite).Rect, 28, 28);
        return Txt(row, "Value", "", 22, Lumaro.AbilityCost, TextAlign.MiddleLeft, Semi);
    }

    /// <summary>Sets a text and shows the block it lies in only when there is something to read.</summary>
    private static void SetBlock(Label label, string text)
    {
        label.Text = text;
        label.Rect.Parent!.SetActive(text.Length > 0);
    }

    private void BuildPanel()
    {
        panel = Pos(Panel(Rect, "Panel", "panel_solid").Rect, 0, 0, FullWidth, 100);
        Column(panel);
        panel.Add<SizeFitter>().FitHeight = true;

        var head = Line(MobileUi.Rect(panel, "Head"), 16, new Insets(SideMargin, SideMargin, 14, 14)).Rect;
        icon = Img(head, "Icon");
        var names = Prefer(Column(MobileUi.Rect(head, "Names")).Rect, width: 0, flexibleWidth: 1);
        title = Txt(names, "Title", "", TitleSize, Ink, TextAlign.MiddleLeft, Heading, shadow: true);
        meta = Txt(names, "Meta", "", 20, Muted, TextAlign.MiddleLeft, Regular);
        rule = Prefer(Img(panel, "Line", "white", A(Gold2, 0.2f)).Rect, height: 2);

        body = Txt(Block("Body", 14, 12), "T", "", 24, Ink, TextAlign.UpperLeft, Regular);
        attributes = Block("Attrs", 4, 14);
        foot = Line(MobileUi.Rect(panel, "Foot"), 30, new Insets(SideMargin, SideMargin, 6, 14)).Rect;
        cooldown = CostRow(foot, "Cooldown", "ability_cooldown_icon_psd");
        mana = CostRow(foot, "Mana", "ability_manacost_icon_psd");
        lore = Txt(Block("Lore", 2, 16), "T", "", 20, Muted, TextAlign.UpperLeft, Regular);
        lore.Italic = true;
    }

    private UiRect Block(string name, float top, float bottom) =>
        Column(MobileUi.Rect(panel, name), 0, new Insets(SideMargin, SideMargin, top, bottom)).Rect;

    private void Show(UiRect anchor, Content content)
    {
        icon.Sprite = content.Icon;
        icon.SetActive(content.Icon is not null);
        if (content.Icon is not null)
            Prefer(icon.Rect, IconHeight * content.Icon.Size.X / content.Icon.Size.Y, IconHeight);
        title.Text = content.Title;
        title.Font = content.HeadOnly ? Semi : Heading;
        title.Size = content.HeadOnly ? HintSize : TitleSize;
        meta.Text = content.Meta;
        meta.Size = content.HeadOnly ? 24 : 21;
        meta.SetActive(content.Meta.Length > 0);
        rule.SetActive(!content.HeadOnly);
        SetBlock(body, content.Body);
        FillAttributes(content.Attributes);
        SetBlock(cooldown, content.Cooldown);
        SetBlock(mana, content.Mana);
        foot.SetActive(content.Cooldown.Length + content.Mana.Length > 0);
        SetBlock(lore, content.Lore);
        panel.SetLength(0, content.HeadOnly ? Math.Min(Math.Max(title.PreferredWidth, meta.PreferredWidth) + 42, FullWidth) : FullWidth);
        SetActive(true);
        Place(anchor);
    }

    /// <summary>A row for each line, so that a label that wraps cannot shift the values below it.</summary>
    private void FillAttributes(string lines)
    {
        Clear(attributes);
        attributes.SetActive(lines.Length > 0);
        foreach (string line in lines.Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            int labelEnd = line.IndexOf(':') is > 0 and var colon ? colon + 1 : line.Length;
            var row = Line(MobileUi.Rect(attributes, "Row"), 16, align: TextAlign.UpperLeft).Rect;
            Prefer(Txt(row, "Label", line[..labelEnd], 22, Muted, TextAlign.UpperLeft, Regular).Rect, width: 0, flexibleWidth: 1);
            Txt(row, "Value", line[labelEnd..].Trim(), 22, Dim, TextAlign.UpperRight, Regular);
        }
    }
}
