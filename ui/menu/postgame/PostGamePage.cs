using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>One match of the history: who won, and a line for each hero.</summary>
public sealed class PostGamePage : MenuPage
{
    private const float Width = 1900;
    private const float HeaderHeight = 200;
    private const float RoomForBackButton = 2 * 170;

    private readonly UiRect header;
    private readonly UiRect table;
    private readonly Label notFound;

    internal PostGamePage(MenuUi menu) : base(menu, "PostGame")
    {
        var content = MobileUi.Rect(Root, "Content");
        header = TopStrip(MobileUi.Rect(content, "Header"), 0, HeaderHeight);
        table = Scroll(Fill(MobileUi.Rect(content, "Table"), 0, HeaderHeight + 10, -ScrollBarRoom), spacing: 8);
        table.Get<VerticalLayout>()!.Padding = new Insets(0, ScrollBarRoom, 0, 40);
        notFound = Txt(Root, "NotFound", L("kelvo_page_match_details_not_found", "Данные об игре не найдены"), 34, Muted, font: Semi);
        Fill(notFound.Rect, top: 300, bottom: 300);
        WhenResized(Root, () =>
        {
            float scale = Math.Min(1, (Root.Width - RoomForBackButton) / Width);
            Pin(content, Anchor.TC, Width, Root.Height / scale).SetScale(scale);
        });
    }

    public override bool HasBackButton => true;

    /// <summary>The match's place in the history; 0 is the latest.</summary>
    internal int MatchIndex { get; set; }

    public override void Enter(bool animate)
    {
        Clear(header);
        Clear(table);
        table.Parent!.Get<ScrollView>()!.JumpTo(0);
        var match = MatchLog.Get(MatchIndex);
        notFound.SetActive(match is null);
        if (match is null)
            return;

        PostGameHeader.Build(header, match);
        PostGameTable.AddTeam(table, match, Team.Radiant);
        PostGameTable.AddTeam(table, match, Team.Dire);
    }
}
