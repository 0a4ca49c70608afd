namespace Kelvo.Ui.Tests;

public class MatchSearchTests : OnlineTest
{
    private const string Route = "/v1/play";
    private const string Nonsense = "Сервер ответил непонятно — обнови игру";

    private string Status => Menu.Home.PlayButton.Status.Text;

    [Theory]
    [InlineData(Route, 200, "<html>", Nonsense)]
    [InlineData(Route, 200, """{"host": "h", "port": 0, "ticket": "AAAA"}""", Nonsense)]
    [InlineData(Route, 200, """{"host": "h", "port": 1, "ticket": "?"}""", Nonsense)]
    [InlineData(Route, 401, "", "Не удалось войти")]
    [InlineData(Route, 429, "", "Слишком часто — подожди минуту")]
    [InlineData(Route, 500, "[1]", "Ошибка сервера (500)")]
    [InlineData(Route, 503, """{"title": "Нет свободных серверов"}""", "Нет свободных серверов")]
    [InlineData(FakeService.SignIn, 403, "", "Ошибка сервера (403)")]
    [InlineData(FakeService.SignIn, 200, """{"token": "a\r\nb"}""", "Не удалось войти")]
    public void A_search_that_fails_says_why_for_a_while(string route, int status, string body, string message)
    {
        Service.Answer(route, status, body);

        Search();

        Assert.Equal(message, Status);
        Assert.Equal(route == Route ? (status == 401 ? 2 : 1) : 0, Service.Asked(Route));
        Run(5.1f);
        Assert.Equal("", Status);
    }

    [Theory]
    [InlineData("nonsense", "Нет связи с сервером (адрес не задан)")]
    [InlineData("http://192.0.2.1", "Нет связи с сервером (нужен адрес https)")]
    [InlineData("http://127.0.0.1:1", "Нет связи с сервером (сервис не отвечает)")]
    public void Without_a_usable_service_a_search_ends_at_once(string url, string message)
    {
        Settings.SetString(OnlineService.UrlKey, url);

        Search();

        Assert.Equal(message, Status);
    }

    [Fact]
    public void A_silent_service_can_be_cancelled_and_is_given_up_after_forty_seconds()
    {
        Service.Answer(Route, FakeService.Silent);
        OpenMenu();
        Tap("Play");
        Until(() => Service.Asked(Route) == 1);
        Run(2);
        Assert.Matches(@"^0:0\d · Ищем комнату…$", Status);

        Tap("Play/Cancel");
        Assert.Equal((false, ""), (Menu.Online.Searching, Status));

        Tap("Play");
        Until(() => Service.Asked(Route) == 2);
        Run(38);
        Assert.True(Menu.Online.Searching);
        Run(2);
        Assert.Equal("Нет связи с сервером (время вышло)", Status);
    }

    [Fact]
    public void The_device_keeps_its_identity_and_no_credential_stays_in_plain_text()
    {
        Settings.SetString(OnlineService.SessionKey, "from-an-earlier-version");
        Service.Answer(Route, 401);

        Search();
        Search();

        var signIns = Service.Requests.Where(request => request.Path == FakeService.SignIn).Select(request => Json.Parse(request.Body));
        var (device, secret) = signIns.Select(body => (body.Str("deviceId", ""), body.Str("secret", ""))).Distinct().Single();
        Assert.Equal((36, 44), (device.Length, secret.Length));
        Assert.Equal("Bearer from-an-earlier-version", Service.Requests.First().Authorization);
        Assert.False(Settings.Has(OnlineService.SessionKey) || Settings.Has(OnlineService.SecretKey));
    }

    [Fact]
    public void A_room_that_has_started_is_tried_three_times()
    {
        OpenMenu();
        var room = new SceneObject("Room").Add<LocalRoom>();
        var host = room.Invite("Борис", lobbyCode: null);
        Until(() => host.Connected);
        host.Send(LobbyCmdKind.Start);
        Until(() => room.Lobby.StatusPhase == "Rules");
        Service.OnRequest = () => SendTo(room, Route);

        Menu.Online.PlayPressed();
        Until(() => !Menu.Online.Searching);

        Assert.Equal(("Матч уже идёт", 3), (Status, Service.Asked(Route)));
    }

    [Fact]
    public void Leaving_the_room_on_another_page_ends_the_search()
    {
        Service.Answer(Route, 200, """{"host": "127.0.0.1", "port": 1, "ticket": "AAAA"}""");
        OpenMenu();
        Tap("Play");
        Until(() => NetSession.Instance is not null);
        Menu.Online.OpenOwnServer();
        Run(0.6f);

        PressEscape();
        Run(0.1f);

        Assert.Equal((MenuUi.Page.Home, false, ""), (Menu.Current, Menu.Online.Searching, Status));
    }

    private void Search()
    {
        OpenMenu();
        Menu.Online.PlayPressed();
        Until(() => !Menu.Online.Searching);
    }
}
