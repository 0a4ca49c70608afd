using System.Buffers.Text;
using System.Collections;
using System.Net;
using System.Text.RegularExpressions;

namespace Kelvo.Client;

/// <summary>
/// The client of the online service: the device's account, and the way to a game server. Every operation is a routine that ends by
/// calling back, with failures as texts for the player; one that is stopped early calls nobody.
/// </summary>
public static partial class OnlineService
{
    /// <summary>No public service exists, and a name under ".invalid" can never be anybody's.</summary>
    public const string DefaultUrl = "https://online.marvessa.invalid";

    public const string UrlKey = "kelvo.online.url";
    public const string DeviceKey = "kelvo.online.device";
    public const string SecretKey = "kelvo.online.secret";
    public const string SessionKey = "kelvo.online.session";
    public const int LoginTimeout = 15;

    /// <summary>Longer, because the service may have to start a server first.</summary>
    public const int PlayTimeout = 40;

    public const string CodeAlphabet = RoomCode.Alphabet;
    public const int CodeLength = RoomCode.Length;
    public const string NoConnection = "Нет связи";
    public const string SigningIn = "Вход…";

    private const string CyrillicLookalikes = "АВЕКМНРСТУХ";
    private const string LatinLookalikes = "ABEKMHPCTYX";

    public static string Url => Settings.GetString(UrlKey, DefaultUrl).TrimEnd('/');

    public static IEnumerator GetMe(Action<Me?, string?> done) =>
        Send(HttpMethod.Get, "/v1/me", null, reply => done(reply.Read<Me>(), reply.Error));

    /// <summary>A service without such a check gives neither a verdict nor an error.</summary>
    public static IEnumerator CheckName(string name, Action<NameCheck?, string?> done) =>
        Send(HttpMethod.Get, $"/v1/names/check?n={WebUtility.UrlEncode(name)}", null, reply =>
            done(reply.Read<NameCheck>(), reply.Status switch
            {
                Reply.None => NoConnection,
                HttpStatusCode.NotFound => null,
                _ => reply.Error,
            }));

    /// <summary>Calls back with the name as the service stored it, or with an error and whether another name would help.</summary>
    public static IEnumerator SetName(string name, Action<string?, string?, bool> done) =>
        Send(HttpMethod.Put, "/v1/me/name", new NameReq(name), reply =>
        {
            string? stored = reply.Ok ? reply.Read<NameReq>()?.Name ?? name : null;
            if (stored is not null)
            {
                Settings.SetString(NetSession.NameKey, stored);
                Settings.Save();
            }
            done(stored, reply.Error, reply.Status is HttpStatusCode.BadRequest or HttpStatusCode.Conflict);
        });

    public static IEnumerator SetAvatar(string? npc, Action<string?> done) =>
        Send(HttpMethod.Patch, "/v1/me/profile", new AvatarReq(string.IsNullOrEmpty(npc) ? null : npc), reply => done(reply.Error));

    public static IEnumerator GetJson(string path, Action<string?, string?> done) =>
        Send(HttpMethod.Get, path, null, reply => done(reply.Ok ? reply.Body : null, reply.Error));

    /// <summary>A seat in an open room. <paramref name="status"/> hears how far the request has come.</summary>
    public static IEnumerator Play(string name, Action<string>? status, Action<Result> done) =>
        Request("/v1/play", new PlayReq(name, NetConfig.Build, NetConfig.Protocol), "Ищем комнату…", name, status, done);

    public static IEnumerator CreateLobby(string name, Action<string>? status, Action<Result> done) =>
        Request("/v1/lobbies", new PlayReq(name, NetConfig.Build, NetConfig.Protocol), "Создаём лобби…", name, status, done);

    public static IEnumerator JoinLobby(string name, string code, Action<string>? status, Action<Result> done) =>
        Request("/v1/lobbies/join", new JoinReq(code, name, NetConfig.Build, NetConfig.Protocol), "Ищем лобби…", name, status, done);

    /// <summary>The letter of a lobby code that a typed one stands for, also on a Russian keyboard; 0 when there is none.</summary>
    public static char CodeChar(char typed)
    {
        char letter = char.ToUpperInvariant(typed);
        if (CyrillicLookalikes.IndexOf(letter) is >= 0 and var index)
            letter = LatinLookalikes[index];
        return CodeAlphabet.Contains(letter) ? letter : '\0';
    }

    public static string CleanCode(string? text) =>
        string.Concat((text ?? "").Select(CodeChar).Where(letter => letter != 0).Take(CodeLength));

    /// <summary>The code in what a friend has sent: the last word that can be one, or else the first letters that can.</summary>
    public static string FindCode(string? message) => Words().Matches(message ?? "")
        .Where(word => word.Length == CodeLength)
        .Select(word => CleanCode(word.Value))
        .LastOrDefault(code => code.Length == CodeLength, CleanCode(message));

    [GeneratedRegex(@"\w+")]
    private static partial Regex Words();

    private static IEnumerator Send(HttpMethod method, string path, object? body, Action<Reply> done) =>
        Authorised(new Call(method, path, body, LoginTimeout), done, signInFailed: why => done(new Reply(Reply.None, NetworkError: why)));

    private static IEnumerator Request(
        string path, object body, string waitText, string name, Action<string>? status, Action<Result> done) =>
        Authorised(
            new Call(HttpMethod.Post, path, body, PlayTimeout) { Name = name, Status = status, WaitText = waitText },
            reply => done(ResultOf(reply)),
            signInFailed: why => done(new Result { Error = why }));

    private static Result ResultOf(Reply reply)
    {
        if (!reply.Ok)
            return new Result { Error = reply.Status == HttpStatusCode.Unauthorized ? SignInFailed : reply.Error };
        if (reply.Read<PlayResp>() is not { Host.Length: > 0, Port: > 0, Ticket: { } ticket } seat
            || !Base64.IsValid(ticket, out int ticketBytes) || ticketBytes == 0)
            return new Result { Error = "Сервер ответил непонятно — обнови игру" };

        return new Result
        {
            Host = seat.Host,
            Port = seat.Port,
            Ticket = Convert.FromBase64String(ticket),
            Lobby = seat.Lobby ?? "",
            Rejoin = seat.Rejoin,
        };
    }
}
