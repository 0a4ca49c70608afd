using System.Collections;
using System.Net;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Kelvo.Client;

// One exchange with the service. It runs on the thread pool; the routine only looks, once a frame, whether it is over.
public static partial class OnlineService
{
    private const int MaxReplyBytes = 1 << 20;

    private static readonly JsonSerializerOptions JsonOptions =
        new(JsonSerializerDefaults.Web) { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private static readonly Lazy<HttpClient> remote = new(() => NewClient(useProxy: true));

    /// <summary>Plain http is allowed only because it stays on this machine, so it must not go through a proxy.</summary>
    private static readonly Lazy<HttpClient> local = new(() => NewClient(useProxy: false));

    /// <summary>Null for a body that is empty or no such record.</summary>
    public static T? Parse<T>(string? body)
        where T : class
    {
        try
        {
            return string.IsNullOrEmpty(body) ? null : JsonSerializer.Deserialize<T>(body, JsonOptions);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    // A redirect could lead the device's secret anywhere.
    private static HttpClient NewClient(bool useProxy) => new(new SocketsHttpHandler { AllowAutoRedirect = false, UseProxy = useProxy })
    {
        Timeout = Timeout.InfiniteTimeSpan,
        MaxResponseContentBufferSize = MaxReplyBytes,
    };

    private static string? WhyUnusable(string url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Host.EndsWith(".invalid"))
            return "адрес не задан";

        bool safe = address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && address.IsLoopback);
        return safe ? null : "нужен адрес https";
    }

    private static IEnumerator Http(Call call, string? token, Action<Reply> done)
    {
        using var limit = new CancellationTokenSource();
        float giveUpAt = Time.Unscaled + call.TimeoutSeconds;
        string address = Url + call.Path;
        var cancel = limit.Token;
        var exchange = Task.Run(() => Exchange(address, call, token, cancel));
        try
        {
            do
                yield return null;
            while (!exchange.IsCompleted && Time.Unscaled < giveUpAt);
            done(exchange.IsCompleted ? exchange.Result : new Reply(Reply.None, NetworkError: "время вышло"));
        }
        finally
        {
            limit.Cancel();
        }
    }

    private static async Task<Reply> Exchange(string address, Call call, string? token, CancellationToken cancel)
    {
        try
        {
            using var request = new HttpRequestMessage(call.Method, address);
            if (call.Body is not null)
            {
                request.Content = new ByteArrayContent(JsonSerializer.SerializeToUtf8Bytes(call.Body, JsonOptions));
                request.Content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
            }
            if (token is not null)
                request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", token);

            using var response = await (request.RequestUri!.IsLoopback ? local : remote).Value.SendAsync(request, cancel);
            return new Reply(response.StatusCode, Encoding.UTF8.GetString(await response.Content.ReadAsByteArrayAsync(cancel)));
        }
        catch (Exception failure) when (failure is HttpRequestException or IOException or UriFormatException or OperationCanceledException)
        {
            Log.Warning($"[Online] {address}: {failure.GetBaseException().Message}");
            return new Reply(Reply.None, NetworkError: ReasonOf(failure));
        }
    }

    private static string ReasonOf(Exception failure) => (failure as HttpRequestException)?.HttpRequestError switch
    {
        HttpRequestError.NameResolutionError => "адрес не найден",
        HttpRequestError.ConnectionError => "сервис не отвечает",
        HttpRequestError.SecureConnectionError => "сертификат не принят",
        _ => "связь оборвалась",
    };

    private sealed record Call(HttpMethod Method, string Path, object? Body, int TimeoutSeconds)
    {
        /// <summary>The name for a sign-in that the call needs.</summary>
        public string Name { get; init; } = "";

        public Action<string>? Status { get; init; }

        public string WaitText { get; init; } = "";
    }

    private sealed record Reply(HttpStatusCode Status, string? Body = null, string? NetworkError = null)
    {
        /// <summary>The status when nothing came back.</summary>
        public const HttpStatusCode None = 0;

        public bool Ok => Status == HttpStatusCode.OK;

        /// <summary>What to tell the player; null for a success.</summary>
        public string? Error => Status switch
        {
            HttpStatusCode.OK => null,
            None => "Нет связи с сервером" + (string.IsNullOrEmpty(NetworkError) ? "" : $" ({NetworkError})"),
            _ when Parse<Problem>(Body) is { Title: { Length: > 0 } title } => title,
            HttpStatusCode.TooManyRequests => "Слишком часто — подожди минуту",
            _ => $"Ошибка сервера ({(int)Status})",
        };

        /// <summary>Null unless the request succeeded and the body is such a record.</summary>
        public T? Read<T>()
            where T : class => Ok ? Parse<T>(Body) : null;
    }
}
