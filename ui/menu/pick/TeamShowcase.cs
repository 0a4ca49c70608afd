using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>Both teams' heroes, each before its side's stronghold, in the last moments before the match.</summary>
internal sealed class TeamShowcase
{
    private const float CardGap = 22;
    private const float TitleHeight = 46;

    private static readonly Vector2 CardSize = new(250, 312);
    private static readonly Vector2 GroundSize = new(2600, 930);

    private readonly TextureImage ground;
    private readonly UiRect teams;

    public TeamShowcase(UiRect page)
    {
        Root = Fill(Img(page, "Showcase", "white", new Color(0.02f, 0.025f, 0.03f), raycast: true).Rect, top: PickTopBar.Height);
        Root.Add<ClipRect>();
        ground = MenuWidgets.Picture(Root, "Bg");
        teams = Fill(MobileUi.Rect(Root, "Teams"));
        MenuWidgets.WhenResized(Root, () => ground.Rect.SizeDelta = MenuWidgets.Covering(GroundSize, Root.Size));
    }

    public UiRect Root { get; }

    public void Show(RulesView view, int me)
    {
        ground.Texture = MenuPictures.Named("showcase");
        ground.SetActive(ground.Texture is not null);
        Clear(teams);
        AddTeam(view, me, Team.Radiant, centreY: 252);
        AddTeam(view, me, Team.Dire, centreY: -218);
    }

    private static UiRect HeroCard(UiRect parent, RulesRow row, bool isOwn)
    {
        var card = Img(parent, row.Hero ?? "empty", "white", Color.Hex(0x10151a)).Rect;
        card.Add<ClipRect>();
        if (row.Hero is not null)
            MenuWidgets.Cover(card, HeroWidgets.CardArt(row.Hero), CardSize);
        BottomStrip(Img(card, "Fade", "m_fade_v").Rect, 0, 150);
        var name = Fitted(Txt(card, "Name", KelvoText.HeroName(row.Hero), 24, Ink, TextAlign.LowerCenter, shadow: true), 14);
        BottomStrip(name.Rect, 40, 34, margin: 10);
        var who = Txt(card, "Who", isOwn ? MenuTexts.You : MenuTexts.SeatName(row), 19, isOwn ? Gold2 : Muted, TextAlign.LowerCenter, Semi);
        who.Rich = false;
        BottomStrip(who.Rect, 14, 26);
        BottomStrip(Img(card, "Edge", "white", MenuTexts.TeamColor(row.Team)).Rect, 0, 6);
        if (isOwn)
            Fill(Img(card, "Me", "m_frame_hi").Rect);
        return card;
    }

    private void AddTeam(RulesView view, int me, Team team, float centreY)
    {
        var half = Center(MobileUi.Rect(teams, team.ToString()), W, TitleHeight + 8 + CardSize.Y, 0, centreY);
        var title = Txt(half, "Title", MenuTexts.TeamName(team).ToUpperInvariant(), 30, MenuTexts.TeamColor(team), font: Heading);
        TopStrip(title.Rect, 0, TitleHeight);
        RulesRow[] rows = [.. view.Players.Where(row => row.Team == team).OrderBy(row => row.Id != me)];
        foreach (var (index, row) in rows.Index())
        {
            float x = (index - (rows.Length - 1) / 2f) * (CardSize.X + CardGap);
            Pin(HeroCard(half, row, row.Id == me), Anchor.BC, CardSize.X, CardSize.Y, x);
        }
    }
}
