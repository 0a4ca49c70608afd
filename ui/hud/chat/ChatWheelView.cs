using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The opened chat wheel: its slices and phrases, and when it was opened by a tap, its two tabs and the taunt.</summary>
internal sealed class ChatWheelView : UiComponent, IPointerClick
{
    /// <summary>Nearer than this to the middle nothing is chosen.</summary>
    public const float DeadZone = 46f;

    private const string TabPref = "kelvo.chatwheel.tab";
    private const int HeroTab = 1;
    private const int SortOrder = 50;
    private const float ClickReach = 480f;
    private const float WheelRise = 40f;
    private const float TabsRise = 470f;
    private const float TabPitch = 390f;
    private const float SelectedScale = 1.3f;

    /// <summary>A label further to the side than this cosine begins or ends at the wheel instead of being centred on it.</summary>
    private const float SideCosine = 0.35f;
    private const float SideLabelDistance = 324f;
    private const float EndLabelDistance = 340f;

    private static readonly Vector2 TabSize = new(370f, 64f);
    private static readonly Vector2 LabelSize = new(420f, 84f);

    private readonly HeroMirror hero;
    private readonly Image backdrop;
    private readonly UiRect wheel;
    private readonly UiRect labelLayer;
    private readonly ChatWheelGraphic slices;
    private readonly Image portrait;
    private readonly Image[] tabs;
    private readonly ChatWheelTauntRow tauntRow;
    private readonly List<ChatPhrase> phrases = [];
    private readonly List<Label> labels = [];
    private int tab = Settings.GetInt(TabPref) > 0 ? HeroTab : 0;

    public ChatWheelView(UiRect root, HeroMirror hero)
    {
        this.hero = hero;
        backdrop = Img(root, "ChatWheel", "white", Scrim.WithAlpha(0.25f));
        backdrop.SetActive(false);
        var overlay = Fill(backdrop.Rect);
        overlay.Object.Add(new Canvas { OverrideSorting = true, SortOrder = SortOrder });
        overlay.Object.Add(this);

        wheel = Center(MobileUi.Rect(overlay, "Wheel"), 2 * ChatWheelGraphic.Outer, 2 * ChatWheelGraphic.Outer, dy: WheelRise);
        slices = Fill(MobileUi.Rect(wheel, "Slices")).Add<ChatWheelGraphic>();
        HudWidgets.Disc(wheel, "CenterBg", "circle", size: 140, Glass2);
        portrait = Img(wheel, "Center");
        portrait.KeepAspect = true;
        Center(portrait.Rect, width: 118, height: 118);
        labelLayer = Fill(MobileUi.Rect(wheel, "Labels"));
        tabs =
        [
            BuildTab(0, GameData.Localize("kelvo_settings_chatwheel_show", "Колесо чата")),
            BuildTab(HeroTab, GameData.Localize("kelvo_settings_herochatwheel_show", "Геройское колесо чата")),
        ];
        tauntRow = new ChatWheelTauntRow(overlay, hero, sent: Close);
    }

    public bool IsOpen => Object.ActiveSelf;

    /// <summary>Opened by a tap: it stays open and takes clicks.</summary>
    public bool Sticky { get; private set; }

    public void Open(bool sticky)
    {
        Sticky = sticky;
        backdrop.RaycastTarget = sticky;
        foreach (var pill in tabs)
            pill.SetActive(sticky);
        SetActive(true);
        FillWheel();
        tauntRow.Show(sticky);
    }

    public void Close()
    {
        Sticky = false;
        SetActive(false);
    }

    /// <summary>Lights the slice in a direction, which is measured in canvas units.</summary>
    public void Select(Vector2 direction) => Highlight(direction.Length() < DeadZone ? -1 : slices.SlotAt(direction));

    public void SendSelected()
    {
        if (slices.Selected >= 0 && slices.Selected < phrases.Count)
            GameClient.Send(GameCommand.ChatWheel(phrases[slices.Selected].Id));
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
        {
            SelectAt(pointer.Position);
            SendSelected();
        }
        Close();
    }

    protected override void OnFrame() => tauntRow.Show(Sticky);

    private Image BuildTab(int index, string title)
    {
        var pill = Panel(Rect, $"Tab{index}", "pill_dark", raycast: true);
        Center(pill.Rect, TabSize.X, TabSize.Y, (index - 0.5f) * TabPitch, TabsRise);
        Fill(Txt(pill.Rect, "T", title, 26, Ink, shadow: true).Rect);
        OnClick(pill.Rect, () =>
        {
            tab = index;
            Settings.SetInt(TabPref, index);
            FillWheel();
        });
        return pill;
    }

    private void FillWheel()
    {
        phrases.Clear();
        if (tab == HeroTab)
            phrases.AddRange(ChatWheelDef.ForHero(hero.Npc));
        if (phrases.Count == 0)
            phrases.AddRange(ChatWheelDef.DefaultWheel.Select(ChatWheelDef.Get).OfType<ChatPhrase>());

        slices.Count = phrases.Count;
        for (int i = 0; i < tabs.Length; i++)
            tabs[i].Sprite = S(i == tab ? "m_chip_on" : "pill_dark");
        portrait.Sprite = tab == HeroTab ? HeroPortrait(hero.Npc) : null;
        portrait.Enabled = portrait.Sprite is not null;

        Clear(labelLayer);
        labels.Clear();
        labels.AddRange(phrases.Select(BuildLabel));
        Highlight(-1);
    }

    private Label BuildLabel(ChatPhrase phrase, int slice)
    {
        var outward = Maths.Heading(slices.SlotAngle(slice));
        (var align, float pivot) = outward.X switch
        {
            > SideCosine => (TextAlign.MiddleLeft, 0f),
            < -SideCosine => (TextAlign.MiddleRight, 1f),
            _ => (TextAlign.MiddleCenter, 0.5f),
        };
        string audience = phrase.All ? GameData.Localize("kelvo_all_chat_label_prefix", "[ВСЕМ] ") : "";
        var label = Txt(labelLayer, $"L{slice}", audience + phrase.Label, 30, Color.White, align, shadow: true);
        var place = outward * (align == TextAlign.MiddleCenter ? EndLabelDistance : SideLabelDistance);

        // The pivot lies at the wheel, so that a chosen label grows away from it.
        Center(label.Rect, LabelSize.X, LabelSize.Y, place.X, place.Y).Pivot = new Vector2(pivot, 0.5f);

        // No wider than its words, which take clicks.
        label.Rect.SetLength(0, label.DrawnSize.X + 1);
        return label;
    }

    private void SelectAt(Vector2 screen)
    {
        var point = wheel.ScreenToLocal(screen);
        int words = labels.FindIndex(label => label.Rect.ScreenArea.Contains(screen));
        if (words >= 0)
            Highlight(words);
        else if (point.Length() <= ClickReach)
            Select(point);
    }

    private void Highlight(int selected)
    {
        slices.Selected = selected;
        for (int i = 0; i < labels.Count; i++)
        {
            labels[i].Color = selected < 0 || i == selected ? Color.White : Muted;
            labels[i].Rect.SetScale(i == selected ? SelectedScale : 1f);
        }
    }
}
