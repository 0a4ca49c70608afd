using static Kelvo.Ui.MobileUi;

namespace Marvessa;

/// <summary>Covers a change of scene with a tip and the line-up, if any, until the new scene is up and its effects are warm.</summary>
public sealed class LoadingScreen : UiComponent
{
    private const float CardW = 300f;
    private const float CardH = 380f;
    private const float CardGap = 22f;
    private const float RowMargin = 70f;
    private const float EdgeHeight = 6f;
    private const int FramesToSettle = 1;
    private const float FastestBar = 1.5f;

    private static LoadingScreen? current;

    private readonly List<(Image Fill, float Start, float End)> botBars = [];
    private readonly HashSet<string> shownHeroes = [];
    private SceneLoad op = null!;
    private Image? humanBar;
    private int framesInNewScene;

    public static bool Visible => Exists(current);

    public static void Show(SceneLoad load, MatchSetup? setup)
    {
        if (Visible)
        {
            current!.op = load;
            return;
        }

        var canvas = RootCanvas("Loading", sortOrder: 1000);
        canvas.Object.KeepAcrossScenes();
        current = canvas.Object.Add(new LoadingScreen { op = load });
        current.Build(setup?.Lineup ?? []);
    }

    protected override void OnFrame()
    {
        // Five cards side by side need more width than a narrow window has at full height.
        Object.Get<Canvas>()!.Match = Screen.Width * H >= Screen.Height * 1700f ? CanvasMatch.Height : CanvasMatch.Width;

        float warmUp = KelvoWarmup.LoadingBusy ? KelvoWarmup.Progress : 1f;
        float warmed = op.IsDone ? warmUp : 0f;
        humanBar?.FillAmount = Maths.MoveTowards(humanBar.FillAmount, (op.Progress + warmed) / 2f, FastestBar * Time.UnscaledDelta);
        foreach (var (fill, start, end) in botBars)
            fill.FillAmount = Maths.InverseLerp(start, end, Time.Unscaled);

        // The scene's first frames, which compile its shaders and upload its meshes, are still drawn behind the screen.
        Graphics.SceneCovered = !op.IsDone || KelvoWarmup.LoadingBusy;
        if (!Graphics.SceneCovered && ++framesInNewScene > FramesToSettle)
            Object.Destroy();
    }

    protected override void OnDestroy()
    {
        if (current == this)
            current = null;
        Graphics.SceneCovered = false;
        if (Exists(GameBootstrap.Instance))
        {
            foreach (string hero in shownHeroes)
                HeroWidgets.UnloadCardArt(hero);
        }

        // The last scene, this screen and the scraps of loading go back to the system while a pause is not yet felt.
        Graphics.BeforeNextFrame(KelvoMemory.FreeUnused);
    }

    private static string RoleName(BotRole role) => role switch
    {
        BotRole.SafeLane => GameData.Localize("KELVO_LaneSelectionSafelane", "Лёгкая"),
        BotRole.OffLane => GameData.Localize("KELVO_LaneSelectionOfflane", "Сложная"),
        BotRole.MidLane => GameData.Localize("KELVO_LaneSelectionMidlane", "Центр"),
        BotRole.Support => GameData.Localize("KELVO_LaneSelectionSupport", "Поддержка"),
        BotRole.HardSupport => GameData.Localize("KELVO_LaneSelectionHardSupport", "Полная поддержка"),
        _ => "",
    };

    private static void Line(UiRect element, float y, float height) => BottomStrip(element, y, height, margin: 18f);

    private void Build(List<BotLineup.Slot> lineup)
    {
        Fill(Img(Rect, "Bg", "white", new Color(0.02f, 0.025f, 0.03f), raycast: true).Rect);
        var logo = Img(Rect, "Logo", Resources.Load<Sprite>("Menu/kelvo_logo"));
        logo.KeepAspect = true;
        float logoSize = lineup.Count > 0 ? 140f : 300f;
        Center(logo.Rect, logoSize, logoSize);

        BuildRow(lineup, Team.Radiant, Anchor.TC, RowMargin + CardH / 2f);
        BuildRow(lineup, Team.Dire, Anchor.BC, H - RowMargin - CardH / 2f);
        AddTip(lineup);
    }

    private void BuildRow(List<BotLineup.Slot> lineup, Team team, Anchor anchor, float y)
    {
        BotLineup.Slot[] slots = [.. lineup.Where(slot => slot.Team == team).OrderBy(slot => !slot.Human)];
        foreach (var (i, slot) in slots.Index())
            At(Card(slot), anchor, W / 2f + (i - (slots.Length - 1) / 2f) * (CardW + CardGap), y, CardW, CardH);
    }

    private UiRect Card(BotLineup.Slot slot)
    {
        bool radiant = slot.Team == Team.Radiant;
        float bottom = radiant ? 0f : EdgeHeight;
        var card = Img(Rect, slot.Hero, "white", Color.Hex(0x10151a)).Rect;
        card.Add<ClipRect>();

        shownHeroes.Add(slot.Hero);
        MenuWidgets.Cover(card, HeroWidgets.CardArt(slot.Hero), new Vector2(CardW, CardH));
        BottomStrip(Img(card, "Fade", "m_fade_v").Rect, bottom, 180f);

        string name = KelvoText.HeroName(slot.Hero);
        string subtitle = string.Join(" · ", ((string[])[slot.Human ? name : "", RoleName(slot.Role)]).Where(part => part.Length > 0));
        string title = slot.Human ? MenuTexts.You : name;
        Line(Txt(card, "Name", title, 24, slot.Human ? Gold : Ink, TextAlign.LowerLeft, shadow: true).Rect, bottom + 62f, 30f);
        var sub = Txt(card, "Sub", subtitle, 18, Muted, TextAlign.LowerLeft, Regular);
        sub.BestFit(13, 18);
        Line(sub.Rect, bottom + 36f, 24f);
        AddBar(card, slot.Human, bottom + 18f);

        var edge = Img(card, "Edge", "white", radiant ? Radiant : Dire).Rect;
        BottomStrip(edge, radiant ? CardH - EdgeHeight : 0f, EdgeHeight);
        return card;
    }

    private void AddBar(UiRect card, bool human, float y)
    {
        var bar = Img(card, "Bar", "white", Color.Black).Rect;
        Line(bar, y, 8f);
        var fill = Filled(Img(bar, "Fill", "white", Gold2), FillMethod.Horizontal);
        fill.FillAmount = 0f;
        Fill(fill.Rect);

        float start = Time.Unscaled + Dice.Range(0.05f, 0.45f);
        if (human)
            humanBar = fill;
        else
            botBars.Add((fill, start, start + Dice.Range(0.25f, 0.55f)));
    }

    private void AddTip(List<BotLineup.Slot> lineup)
    {
        var document = Resources.Json("GameData/loading_tips");
        Json[] tips = [.. document?["general"]?.Items ?? [], .. lineup.SelectMany(slot => document?["heroes"]?[slot.Hero]?.Items ?? [])];
        if (tips.Length == 0)
            return;

        string text = tips[Dice.Range(0, tips.Length)].AsString();
        var tip = Txt(Rect, "Tip", text, 26, Color.White, TextAlign.MiddleCenter, Regular, shadow: true);
        tip.BestFit(18, 26);
        BottomStrip(tip.Rect, 12f, 48f, margin: 64f);
    }
}
