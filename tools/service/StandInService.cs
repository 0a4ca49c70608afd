using System.Net;
using System.Security.Cryptography;
using System.Text.Encodings.Web;
using Kelvo.Server;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;

namespace Kelvo.Tools;

/// <summary>
/// An online service for development, as docs/online-service.md describes one. It listens on this machine only, forgets its accounts
/// and matches when it ends, and starts real server processes as players ask for them.
/// </summary>
public sealed class StandInService : IDisposable
{
    private const string ReportRoute = "/v1/server/matches";

    private readonly WebApplication web;
    private readonly Accounts accounts = new();
    private readonly MatchArchive archive;
    private readonly Matchmaker matchmaker;
    private readonly HashSet<string> heroes = [.. HeroPool.Ported()];
    private readonly string folder;
    private readonly bool staged;
    private int serversStarted;

    /// <param name="folder">Takes the key, the report queue and a folder for each server.</param>
    /// <param name="port">0 takes any free one.</param>
    /// <param name="staged">Gives each server a <see cref="Stagehand"/>.</param>
    /// <exception cref="IOException">The port is taken, or the folder cannot be written.</exception>
    public StandInService(string folder, int port = 0, bool staged = false)
    {
        this.folder = Path.GetFullPath(folder);
        this.staged = staged;
        byte[] masterKey = RandomNumberGenerator.GetBytes(ConnectTicket.KeySize);
        archive = new MatchArchive(masterKey);
        web = NewWeb(port);
        web.Use(AnswerRefusals);
        MapAccounts();
        MapMatches();
        matchmaker = new Matchmaker(masterKey, StartServer);
        web.Start();

        // Only now: a second service on the same port must not replace the key of the first.
        AtomicFile.Write(KeyPath, masterKey, ownerOnly: true);
    }

    public string Url => web.Urls.Single();

    public string KeyPath => Path.Combine(folder, "ticket.key");

    public List<ServerProcess> Servers => matchmaker.Servers;

    public int MatchesReported => archive.Count;

    public void Dispose()
    {
        matchmaker.Dispose();
        web.StopAsync().GetAwaiter().GetResult();
        ((IDisposable)web).Dispose();
        File.Delete(KeyPath);
    }

    // The empty builder reads no environment, so nothing can make it listen elsewhere or log a request's secrets.
    private static WebApplication NewWeb(int port)
    {
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(IPAddress.Loopback, port);
            kestrel.Limits.MaxRequestBodySize = MatchArchive.MaxReportBytes;
        });
        builder.Services.AddRoutingCore();
        builder.Services.AddSingleton<IHostLifetime, OwnersLifetime>();
        builder.Services.ConfigureHttpJsonOptions(json => json.SerializerOptions.Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping);
        return builder.Build();
    }

    private static async Task AnswerRefusals(HttpContext context, RequestDelegate next)
    {
        try
        {
            await next(context);
        }
        catch (RefusalException refusal)
        {
            context.Response.StatusCode = (int)refusal.Status;
            await context.Response.WriteAsJsonAsync(new OnlineService.Problem(refusal.Message, (int)refusal.Status));
        }
        catch (Exception failure) when (failure is not BadHttpRequestException)
        {
            Log.Exception(failure, $"[Service] {context.Request.Path}");
            throw;
        }
    }

    private Account Caller(HttpRequest request) => accounts.Authorise(request.Headers.Authorization);

    private void MapAccounts()
    {
        web.MapPost("/v1/auth/device", accounts.SignIn);
        web.MapGet("/v1/me", (HttpRequest request) =>
        {
            var account = Caller(request);
            return new OnlineService.Me(account.Id, account.Name, NameSet: account.Nick is not null);
        });
        web.MapGet("/v1/names/check", (HttpRequest request, string? n) => accounts.Check(Caller(request), n ?? ""));
        web.MapPut("/v1/me/name", (HttpRequest request, OnlineService.NameReq body) => accounts.Rename(Caller(request), body.Name ?? ""));
        web.MapPatch("/v1/me/profile", (HttpRequest request, OnlineService.AvatarReq body) => SetAvatar(Caller(request), body));
    }

    private void MapMatches()
    {
        web.MapPost("/v1/play", (HttpRequest request, OnlineService.PlayReq body) => matchmaker.Play(Caller(request), body));
        web.MapPost("/v1/lobbies", (HttpRequest request, OnlineService.PlayReq body) => matchmaker.CreateLobby(Caller(request), body));
        web.MapPost("/v1/lobbies/join", (HttpRequest request, OnlineService.JoinReq body) => matchmaker.JoinLobby(Caller(request), body));
        web.MapPost(ReportRoute, TakeReport);
        web.MapGet("/v1/users/me/profile", (HttpRequest request) => archive.Profile(Caller(request)));
        web.MapGet("/v1/users/me/heroes", (HttpRequest request) => archive.Heroes(Caller(request)));
        web.MapGet("/v1/matches", (HttpRequest request, int limit = 20) => archive.Matches(Caller(request), limit));
    }

    private OnlineService.AvatarReq SetAvatar(Account account, OnlineService.AvatarReq wish)
    {
        if (wish.AvatarHero is not null && !heroes.Contains(wish.AvatarHero))
            throw new RefusalException(HttpStatusCode.BadRequest, "Нет такого героя");

        account.AvatarHero = wish.AvatarHero;
        return wish;
    }

    private async Task<object> TakeReport(HttpRequest request)
    {
        using var body = new MemoryStream();
        await request.Body.CopyToAsync(body);
        return archive.Take(
            request.Headers[MatchReportSignature.TimestampHeader], request.Headers[MatchReportSignature.SignatureHeader], body.ToArray());
    }

    private ServerProcess StartServer()
    {
        string own = Path.Combine(folder, $"room-{++serversStarted}");
        Log.Info($"[Service] Starting a server in {own}");
        string reports = Path.Combine(folder, "reports");
        return new ServerProcess(own, staged, "-kelvoticketkey", KeyPath, "-kelvoreporturl", Url + ReportRoute, "-kelvoreportdir", reports);
    }

    /// <summary>Leaves Ctrl+C and the like to the program that runs the service; the usual lifetime would swallow them.</summary>
    private sealed class OwnersLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancel) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancel) => Task.CompletedTask;
    }
}
