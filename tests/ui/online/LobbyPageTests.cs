namespace Kelvo.Ui.Tests;

public class LobbyPageTests : OnlineTest
{
    private const string JoinRoute = "/v1/lobbies/join";

    [Theory]
    [InlineData("кмн4", "KMH")]
    [InlineData("ab-cd ef", "ABCD")]
    [InlineData("ОИoi", "")]
    public void A_pasted_code_keeps_what_can_be_a_code(string pasted, string code) => Assert.Equal(code, OnlineService.CleanCode(pasted));

    [Theory]
    [InlineData("Заходи ко мне в лобби Marvessa: «Позвать друга» → «Войти по коду» → WXYZ", "WXYZ")]
    [InlineData("код HJKL, жду тебя", "HJKL")]
    [InlineData("w x-y z", "WXYZ")]
    [InlineData("", "")]
    public void The_code_is_found_in_an_invitation(string message, string code) => Assert.Equal(code, OnlineService.FindCode(message));

    [Theory]
    [InlineData("Friends")]
    [InlineData("Play")]
    public void Without_a_service_friends_meet_on_a_server_of_their_own(string button)
    {
        Settings.Delete(OnlineService.UrlKey);
        PlayChoices.Mode = MenuUi.HomeMode.Online;
        OpenMenu();

        Tap(button);

        Assert.Equal(MenuUi.Page.Online, Menu.Current);
        Assert.True(Find("Own/Address").ActiveSelf);
        Assert.Throws<ArgumentException>(() => Find("Online/Quick"));
    }

    [Fact]
    public void A_lobby_that_was_asked_for_is_called_off_by_starting_something_else()
    {
        Service.Answer("/v1/lobbies", FakeService.Silent);
        OpenMenu();
        Tap("Friends");
        Tap("CreateTab/Create");
        Until(() => Service.Asked("/v1/lobbies") == 1);
        PressEscape();

        Menu.Online.PlayPressed();
        Assert.True(Menu.Online.Searching);
    }

    [Fact]
    public void A_player_stays_in_the_lobby_while_looking_at_settings_and_heroes()
    {
        OpenMenu();
        var room = new SceneObject("Room").Add<LocalRoom>();
        var host = room.Invite("Борис", "WXYZ");
        Until(() => host.Connected);
        SendTo(room, JoinRoute, "WXYZ");
        Menu.Online.OpenFriend(byCode: true);
        Run(0.6f);
        Input.SetClipboard("Мой код — wxyz");
        Tap("FriendPanel/Paste");
        Tap("JoinTab/Join");
        Until(() => Menu.Current == MenuUi.Page.Friend && host.Lobby.Members.Count == 2);
        Run(0.6f);

        Tap("Friend/Start");
        Until(() => TextOf("Friend/Start") == "✓ ВЫ ГОТОВЫ");
        Tap("TopBar/Settings");
        Tap("TopBarHeroes");
        PressEscape();
        PressEscape();
        Assert.Equal((MenuUi.Page.Friend, "✓ ВЫ ГОТОВЫ"), (Menu.Current, TextOf("Friend/Start")));

        Tap("TopBar/Settings");
        host.Send(LobbyCmdKind.Start);
        Until(() => room.Lobby.StatusPhase == "Rules");
        room.Lobby.Tick(0.1f);
        Until(() => Menu.Current == MenuUi.Page.Pick);
    }

    [Fact]
    public void No_hero_can_be_tried_out_while_friends_are_awaited()
    {
        OpenMenu();
        var room = new SceneObject("Room").Add<LocalRoom>();
        var session = room.Enter("Аня", "WXYZ");
        Until(() => session.LobbyVersion > 0);
        Menu.OpenHero(Axe);
        Run(0.6f);
        Assert.Throws<ArgumentException>(() => Find("Hero/Demo"));

        session.Leave();
        Run(0.1f);
        Assert.True(Find("Hero/Demo").ActiveSelf);
    }

    [Fact]
    public void A_wrong_code_is_shown_in_red_until_it_is_changed()
    {
        Service.Answer(JoinRoute, 404, """{"title": "Лобби не найдено"}""");
        OpenMenu();
        Menu.Online.OpenFriend(byCode: true);
        Run(0.6f);
        Type("FriendPanel/Input", "мохab");
        Input.PostKey(Key.Enter);
        Until(() => TextOf("FriendPanel/Error") != "");

        Assert.Equal("MXAB", Json.Parse(Service.Requests.Last(request => request.Path == JoinRoute).Body).Str("code"));
        Assert.Equal(("Лобби не найдено", MobileUi.Danger), (TextOf("FriendPanel/Error"), Find("Cell0/Letter").Get<Label>()!.Color));
        Tap("FriendPanel/Paste");
        Assert.Equal("", TextOf("FriendPanel/Error"));
    }

    [Fact]
    public void The_host_of_a_private_lobby_can_start_only_with_both_sides_manned_and_ready()
    {
        OpenMenu();
        var room = new SceneObject("Room").Add<LocalRoom>();
        SendTo(room, "/v1/lobbies", "WXYZ");
        Tap("Friends");
        Tap("CreateTab/Create");
        Until(() => Menu.Current == MenuUi.Page.Friend && TextOf("Friend/Start/Sub") == "Нужен игрок на каждой стороне");

        var guest = room.Invite("Борис", "WXYZ");
        Until(() => guest.Connected && TextOf("Friend/Start/Sub") == "Ждём готовности: Борис");
        Assert.Equal(("1 на 1 · мид", "Готовы: 1 / 2"), (TextOf("Friend/ModeChip"), TextOf("ReadyChip")));
        Run(0.6f);
        Tap("Slot6");
        Until(() => TextOf("Friend/ModeChip") == "Ждём игроков");
        Tap("Slot2");
        Until(() => TextOf("Slot2/Name") == "Аня");

        Tap("Share");
        Assert.EndsWith("«Войти по коду» → WXYZ", Input.Clipboard);
        Run(3);
        Assert.Equal("Вы хозяин лобби", TextOf("Friend/Status"));
        guest.Send(LobbyCmdKind.SetReady, 1);
        Until(() => TextOf("Friend/Start/Sub") == "");
        Tap("Friend/Start");
        Until(() => room.Lobby.StatusPhase == "Rules");
    }

    [Fact]
    public void A_search_may_end_in_an_open_lobby_and_going_back_leaves_it()
    {
        OpenMenu();
        var room = new SceneObject("Room").Add<LocalRoom>();
        var host = room.Invite("Борис", lobbyCode: null);
        Until(() => host.Connected);
        SendTo(room, "/v1/play");
        Tap("Play");
        Until(() => Menu.Current == MenuUi.Page.Online);
        Run(0.6f);

        Tap("Ready");
        Until(() => TextOf("Ready") == "НЕ ГОТОВ");
        Assert.Equal(["★ Борис", "Аня  ✓", "Бот"], Enumerable.Range(0, 3).Select(slot => TextOf($"Slot{slot}")));
        Assert.Throws<ArgumentException>(() => Find("Online/Start"));

        Tap("TopBarHeroes");
        Input.PostClick(Reach.PointOn(Find("TopBar/Home")));
        Tap("TopBar/Home");
        Assert.Equal((MenuUi.Page.Online, "НЕ ГОТОВ"), (Menu.Current, TextOf("Ready")));

        PressEscape();
        Until(() => host.Lobby.Members.Count == 1);
        Assert.Equal(MenuUi.Page.Home, Menu.Current);
    }

    [Fact]
    public void Who_comes_back_to_a_lobby_that_has_ended_reads_why()
    {
        OpenMenu();
        var room = new SceneObject("Room").Add<LocalRoom>();
        var session = room.Enter("Аня", "WXYZ");
        Until(() => session.LobbyVersion > 0);
        Menu.Go(MenuUi.Page.Heroes);
        room.Object.Destroy();
        Until(() => !session.Connected);

        Tap("TopBar/Home");
        Assert.Equal("Сервер остановлен", TextOf("Friend/Status"));
    }

    [Fact]
    public void Without_a_lobby_one_goes_back_to_where_one_came_from()
    {
        OpenMenu();
        Menu.Go(MenuUi.Page.Settings);
        Menu.Online.OpenOwnServer();
        PressEscape();
        Assert.Equal(MenuUi.Page.Settings, Menu.Current);
    }

    [Fact]
    public void Who_clicks_on_until_the_lobby_opens_keeps_the_seat_he_was_given()
    {
        OpenMenu();
        var room = new SceneObject("Room").Add<LocalRoom>();
        Menu.Online.OpenOwnServer();
        Run(0.6f);
        var join = Reach.PointOn(Find("Own/Join"));
        var session = room.Enter("Аня", lobbyCode: null);
        Until(() => session.LobbyVersion > 0);

        Input.PostClick(join);
        Run(0.6f);
        Assert.Equal(("★ Аня", "Бот"), (TextOf("Slot0"), TextOf("Slot9")));
        Input.PostClick(join);
        Until(() => TextOf("Slot9") == "★ Аня");
    }

    [Fact]
    public void The_address_of_last_time_is_shown_from_its_beginning()
    {
        Settings.SetString(NetSession.HostKey, "127.0.0.1:27015");
        OpenMenu();
        Menu.Online.OpenOwnServer();
        Run(0.6f);

        var text = Find("Own/Address/Area/Text");
        Assert.Equal(text.Parent!.ScreenArea.Min.X, text.ScreenArea.Min.X);
    }

    [Fact]
    public void The_own_server_box_needs_an_address_and_shows_a_refusal()
    {
        OpenMenu();
        var room = new SceneObject("Room").Add<LocalRoom>();
        Menu.Online.OpenOwnServer();
        Run(0.6f);
        Tap("Own/Join");
        Assert.Equal("Введите адрес сервера", TextOf("Online/Status"));

        Type("Own/Address", new string('x', 300));
        Tap("Own/Join");
        Until(() => TextOf("Online/Status") == "Адрес сервера не найден");
        Find("Own/Address").Get<TextField>()!.Text = "";

        Type("Own/Address", $"127.0.0.1:{room.Port}");
        Type("Own/Code", "ab-1");
        Tap("Own/Join");

        Until(() => TextOf("Online/Status").StartsWith("Билет недействителен"));
        Assert.Equal("AB1", Settings.GetString(NetSession.CodeKey));
        Assert.True(Find("Own/Join").Get<Button>()!.Interactable);
    }
}
