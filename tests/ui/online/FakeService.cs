using System.Collections.Concurrent;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Hosting;

namespace Kelvo.Ui.Tests;

/// <summary>An online service that says what the test tells it to. While it exists, the game's settings point to it.</summary>
public sealed class FakeService : IDisposable
{
    /// <summary>The status of a route that never answers.</summary>
    public const int Silent = 0;

    public const string SignIn = "/v1/auth/device";

    private readonly WebApplication web;
    private readonly ConcurrentDictionary<string, (int Status, string Body)> answers = new();

    public FakeService()
    {
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel => kestrel.Listen(System.Net.IPAddress.Loopback, 0));
        web = builder.Build();
        web.Run(Serve);
        web.Start();
        Answer(SignIn, 200, """{"userId": 1, "token": "session-token"}""");
        Settings.SetString(OnlineService.UrlKey, web.Urls.Single() + "//");
    }

    /// <summary>Path and query, authorisation and body of everything that was asked.</summary>
    public ConcurrentQueue<(string Path, string Authorization, string Body)> Requests { get; } = new();

    /// <summary>Runs before each answer is looked up, on the service's thread.</summary>
    public Action? OnRequest { get; set; }

    public void Answer(string path, int status, string body = "") => answers[path] = (status, body);

    public int Asked(string path) => Requests.Count(request => request.Path.StartsWith(path));

    public void Dispose() => ((IDisposable)web).Dispose();

    private async Task Serve(HttpContext context)
    {
        using var reader = new StreamReader(context.Request.Body);
        var request = context.Request;
        Requests.Enqueue(($"{request.Path}{request.QueryString}", $"{request.Headers.Authorization}", await reader.ReadToEndAsync()));
        OnRequest?.Invoke();
        var (status, body) = answers.GetValueOrDefault($"{request.Path}", (404, ""));
        if (status == Silent)
            await Task.Delay(Timeout.Infinite, context.RequestAborted);
        context.Response.StatusCode = status;
        await context.Response.WriteAsync(body);
    }
}
