using System.Net.Http.Json;
using System.Security.Cryptography;
using System.Text;
using Kelvo.Client;

namespace Kelvo.Server.Tests;

public class StandInServiceTests : ScratchTest
{
    private static readonly OnlineService.PlayReq Wish = new("A", NetConfig.Build, NetConfig.Protocol);

    private readonly StandInService service;
    private readonly HttpClient http;

    public StandInServiceTests()
    {
        service = new StandInService(Folder);
        http = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { BaseAddress = new Uri(service.Url) };
    }

    protected override bool ClockRuns => true;

    [Fact]
    public void A_device_needs_its_secret_and_a_request_its_token()
    {
        var device = NewDevice();
        string token = SignIn(device);

        Assert.Equal(403, Send("POST /v1/auth/device", null, device with { Secret = NewDevice().Secret }).Status);
        Assert.Equal(400, Send("POST /v1/auth/device", null, new { deviceId = device.DeviceId }).Status);
        Assert.Equal(401, Send("GET /v1/me", token + "x").Status);
        Assert.Equal(200, Send("PUT /v1/me/name", token, new { name = "Аня" }).Status);
        Assert.Equal("Аня", Send("GET /v1/me", SignIn(device)).Body.Str("name"));
        Assert.Equal("Ник занят", Send("PUT /v1/me/name", SignIn(NewDevice()), new { name = "АНЯ" }).Body.Str("title"));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(service.KeyPath));
    }

    [Fact]
    public void A_report_counts_once_and_only_with_a_fresh_signature_of_the_services_key()
    {
        string token = SignIn(NewDevice());
        byte[] key = File.ReadAllBytes(service.KeyPath);
        const string Won = """{"matchId":"match-0001","endedAt":1,"winner":2,"players":[{"userId":1,"hero":"h","team":2,"kills":4}]}""";

        Assert.Equal(401, Report(Won, Key));
        Assert.Equal(401, Report(Won, key, secondsOld: 400));
        Assert.Equal(400, Report("{}", key));
        Assert.Equal([200, 200], new[] { Report(Won, key), Report(Won, key) });
        Assert.Equal(409, Report(Won.Replace("\"winner\":2", "\"winner\":3"), key));
        var profile = Send("GET /v1/users/me/profile", token).Body;
        Assert.Equal((1, 1, 4), (profile.Int("games"), profile.Int("wins"), profile["best"]!.Int("kills")));
    }

    [Fact]
    public void A_lobby_is_kept_for_its_creator_and_strangers_share_another_room()
    {
        var lobby = Send("POST /v1/lobbies", SignIn(NewDevice()), Wish).Body;
        int[] strangers = [.. Enumerable.Range(0, 2).Select(_ => Send("POST /v1/play", SignIn(NewDevice()), Wish).Body.Int("port"))];
        string friend = SignIn(NewDevice());
        var join = new OnlineService.JoinReq(lobby.Str("lobby", ""), "B", Wish.Version, Wish.Protocol);

        Assert.Equal(strangers[0], strangers[1]);
        Assert.NotEqual(lobby.Int("port"), strangers[0]);
        Assert.Equal(lobby.Int("port"), Send("POST /v1/lobbies/join", friend, join).Body.Int("port"));
        Assert.Equal(404, Send("POST /v1/lobbies/join", friend, join with { Code = "" }).Status);
        Assert.Equal(426, Send("POST /v1/play", friend, Wish with { Version = "0.0.1" }).Status);
        Assert.Equal([NetClientState.Connected, NetClientState.Rejected], new[] { Use(lobby), Use(lobby) });
    }

    protected override void CleanUp()
    {
        http.Dispose();
        service.Dispose();
    }

    private static OnlineService.LoginReq NewDevice() =>
        new($"{Guid.NewGuid()}", Convert.ToBase64String(RandomNumberGenerator.GetBytes(32)), "");

    private NetClientState Use(Json seat)
    {
        using var client = new BareClient(1);
        client.Connect(seat.Int("port"), null, "A", ticket: Convert.FromBase64String(seat.Str("ticket", "")));
        service.Servers[0].Child.WaitUntil(
            () =>
            {
                client.Poll(0);
                return client.Answered;
            },
            seconds: 30);
        return client.Client.State;
    }

    private string SignIn(OnlineService.LoginReq device) => Send("POST /v1/auth/device", null, device).Body.Str("token", "");

    private (int Status, Json Body) Send(string route, string? token, object? body = null)
    {
        using var request = new HttpRequestMessage(new HttpMethod(route.Split(' ')[0]), route.Split(' ')[1]);
        request.Content = body is null ? null : JsonContent.Create(body);
        request.Headers.Authorization = token is null ? null : new("Bearer", token);
        using var response = http.Send(request);
        return ((int)response.StatusCode, Json.Parse(new StreamReader(response.Content.ReadAsStream()).ReadToEnd()));
    }

    private int Report(string report, byte[] key, int secondsOld = 0)
    {
        byte[] body = Encoding.UTF8.GetBytes(report);
        long timestamp = DateTimeOffset.UtcNow.ToUnixTimeSeconds() - secondsOld;
        using var request = new HttpRequestMessage(HttpMethod.Post, "/v1/server/matches") { Content = new ByteArrayContent(body) };
        request.Headers.Add(MatchReportSignature.TimestampHeader, $"{timestamp}");
        request.Headers.Add(MatchReportSignature.SignatureHeader, MatchReportSignature.Sign(key, timestamp, body));
        using var response = http.Send(request);
        return (int)response.StatusCode;
    }
}
