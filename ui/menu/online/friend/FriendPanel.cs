using System.Collections;
using static Kelvo.Ui.FormWidgets;
using static Kelvo.Ui.MenuWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The slide panel in which a private lobby is created, or entered by its code.</summary>
internal sealed class FriendPanel
{
    private const float Left = 44;
    private const float TextLeft = 48;
    private const float Width = 816;
    private const float FeaturesTop = 400;
    private const float FeaturePitch = 120;

    private static readonly Color FeatureInk = Color.Hex(0xaeb7bf);

    private static readonly (string Badge, string Head, string Text)[] Features =
    [
        ("10", "До 10 человек, без ботов", "Играют все, кто зашёл; стороны могут быть неровными."),
        ("1×1", "Вдвоём — дуэль на миду", "Двое на разных сторонах — режим «1 на 1 · мид» включится сам."),
        ("✓", "Старт — когда все готовы", "Каждый жмёт «Готов», хозяин начинает игру."),
    ];

    private readonly MenuUi menu;
    private readonly UiRect root;
    private readonly SegmentControl tabs;
    private readonly Tab create;
    private readonly Tab join;
    private readonly CodeInput code;

    /// <summary>The tab whose request or connection is under way.</summary>
    private Tab? asking;

    private Routine? call;
    private bool connecting;

    public FriendPanel(MenuUi menu)
    {
        this.menu = menu;
        root = menu.Slides.CreatePanel("FriendPanel");
        Pos(Txt(root, "Title", "ИГРА С ДРУГОМ", 40, Gold2, TextAlign.MiddleLeft, Heading, shadow: true).Rect, Left, 48, Width, 70);
        string createTitle = Caps("KELVO_Create_Lobby", "Создать лобби");
        tabs = new SegmentControl(root, "Tabs", [createTitle, "ВОЙТИ ПО КОДУ"], 0, index => ShowTab(byCode: index == 1), 22);
        Pos(tabs.Root, Left, 140, Width, FieldHeight);

        create = new Tab(root, "Create", createTitle, FriendCreate);
        Hint(create.Root, "Desc", "Лобби только для своих: войти можно по коду, в обычный поиск «Играть» оно не попадает.", 272);
        for (int i = 0; i < Features.Length; i++)
            BuildFeature(i);

        join = new Tab(root, "Join", Caps("KELVO_Join_Lobby", "Войти в лобби"), FriendJoin);
        Pos(GroupTitle(join.Root, "Код лобби").Rect, TextLeft, 276, Width, 32);
        code = new CodeInput(join.Root, Left, 316);
        code.Field.Changed += _ => OnCodeChanged();
        code.Field.EditEnded += _ => JoinOnEnter();
        Hint(join.Root, "Hint", "4 буквы — код видно у того, кто создал лобби. Можно скопировать из сообщения и вставить.", 544);
        Pos(PillButton(join.Root, "Paste", "ВСТАВИТЬ", 26, Paste).Rect, Left, 640, 400, FieldHeight);

        ShowTab(byCode: false);
        ShowProgress(null);
    }

    private delegate IEnumerator Request(string name, Action<string> status, Action<OnlineService.Result> done);

    public bool Busy => asking is not null;

    /// <param name="byCode">The tab to show; null keeps the last one.</param>
    public void Open(bool? byCode)
    {
        ShowTab(byCode ?? join.Root.ActiveSelf);
        tabs.Show(join.Root.ActiveSelf ? 1 : 0, animate: false);
        menu.Slides.OpenSlide(root);
    }

    public void Tick()
    {
        if (code.Field.IsActiveAndEnabled)
            code.Tick();
        if (!connecting)
            return;

        var session = NetSession.Instance;
        if (session is null)
        {
            Finish(OnlineService.NoConnection);
        }
        else if (OnlineMenu.FailureOf(session) is { } failure)
        {
            Finish(failure);
        }
        else if (session.Connected)
        {
            Finish(error: null);
            code.Field.Text = "";
            menu.Go(MenuUi.Page.Friend);
        }
    }

    /// <summary>The answer, if one still comes, changes nothing any more.</summary>
    public void CallOff()
    {
        if (!Busy)
            return;

        call?.Stop();
        if (connecting)
            NetSession.Instance?.Leave();
        Finish(error: null);
    }

    private static void Hint(UiRect parent, string name, string text, float y) =>
        Pos(Txt(parent, name, text, 24, HintInk, TextAlign.UpperLeft, Regular).Rect, TextLeft, y, Width - 10, 70);

    private void BuildFeature(int index)
    {
        const float Size = 96;
        const float TextX = 168;
        const float TextWidth = Left + Width - TextX;
        var (badge, head, text) = Features[index];
        float y = FeaturesTop + FeaturePitch * index;
        var ring = Pos(Ring(create.Root, $"Feat{index}", Size, icon: null, rim: "rim_gold"), Left, y, Size, Size);
        Fill(Txt(ring, "Badge", badge, 32, Gold2, font: Heading, shadow: true).Rect);
        Pos(Txt(create.Root, $"Head{index}", head, 28, Ink, TextAlign.LowerLeft, Bold, shadow: true).Rect, TextX, y + 4, TextWidth, 44);
        Pos(Plain(Txt(create.Root, $"Text{index}", text, 22, FeatureInk, TextAlign.UpperLeft, Regular)).Rect, TextX, y + 52, TextWidth, 32);
    }

    private void ShowTab(bool byCode)
    {
        create.Root.SetActive(!byCode);
        join.Root.SetActive(byCode);
        create.Error.Text = "";
        OnCodeChanged();
    }

    private void OnCodeChanged()
    {
        join.Error.Text = "";
        code.Show(wrong: false);
        if (!Busy)
            ShowProgress(null);
    }

    private void ShowProgress(string? status)
    {
        create.Button.Show(!Busy, status);
        join.Button.Show(!Busy && code.Complete, status);
    }

    private void Paste() => code.Field.Text = OnlineService.FindCode(Input.Clipboard);

    // Escape and a click elsewhere end the typing too.
    private void JoinOnEnter()
    {
        if (Input.KeyDown(Key.Enter) || Input.KeyDown(Key.KeypadEnter))
            FriendJoin();
    }

    private void FriendCreate() => Ask(create, OnlineService.CreateLobby);

    private void FriendJoin()
    {
        if (code.Complete)
            Ask(join, (name, status, done) => OnlineService.JoinLobby(name, code.Field.Text, status, done));
    }

    private void Ask(Tab tab, Request request)
    {
        if (Busy)
            return;

        NetSession.Instance?.Leave();
        asking = tab;
        tab.Error.Text = "";
        code.Show(wrong: false);
        ShowProgress(OnlineService.SigningIn);
        call = Routines.Start(menu, request(OnlineMenu.NetName, ShowProgress, Join));
    }

    private void Join(OnlineService.Result seat)
    {
        if (seat.Error is not null)
        {
            Finish(seat.Error);
            return;
        }

        ShowProgress(OnlineMenu.JoiningText(seat, usually: "Подключение к лобби…"));
        connecting = true;
        NetSession.JoinTicket(seat.Host, seat.Port, seat.Ticket, OnlineMenu.NetName);
    }

    private void Finish(string? error)
    {
        asking!.Error.Text = error ?? "";
        code.Show(wrong: asking == join && error is not null);
        asking = null;
        connecting = false;
        ShowProgress(null);
    }

    /// <summary>What both tabs have: their button at the foot of the panel, and a line for errors over it.</summary>
    private sealed class Tab
    {
        private const float ButtonHeight = 120;
        private const float Foot = 40;

        public Tab(UiRect panel, string name, string title, Action clicked)
        {
            Root = Fill(Rect(panel, $"{name}Tab"));
            Button = new CaptionedButton(Root, name, title, clicked);
            Pin(Button.Rect, Anchor.BL, Width, ButtonHeight, Left, Foot);
            Error = Plain(Txt(Root, "Error", "", 24, Danger, TextAlign.MiddleLeft, Bold));
            Pin(Error.Rect, Anchor.BL, Width, 60, TextLeft, Foot + ButtonHeight + 10);
        }

        public UiRect Root { get; }

        public CaptionedButton Button { get; }

        public Label Error { get; }
    }
}
