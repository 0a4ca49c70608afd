using System.Collections.Concurrent;
using System.Globalization;
using System.Net;
using System.Net.Http.Headers;
using System.Text;
using System.Text.RegularExpressions;

namespace Kelvo.Server;

/// <summary>
/// Delivers match reports even when the service is down or this process dies: each is a file in a folder until the service has
/// answered for good. Several servers may share the folder, because a file is claimed by renaming it before it is sent. A report for which
/// the disk has no room is sent from memory.
/// </summary>
public sealed partial class MatchReportQueue : IDisposable
{
    public const string Ext = ".json";
    public const string ClaimExt = ".sending";

    public static readonly IReadOnlyList<TimeSpan> RetryDelays =
        [TimeSpan.FromSeconds(5), TimeSpan.FromSeconds(15), TimeSpan.FromMinutes(1), TimeSpan.FromMinutes(5)];

    public static readonly TimeSpan MaxAge = TimeSpan.FromDays(7);

    /// <summary>A claim this old belongs to a process that died.</summary>
    public static readonly TimeSpan StaleClaim = TimeSpan.FromMinutes(10);

    public static readonly TimeSpan RequestTimeout = TimeSpan.FromSeconds(10);

    private const int FlushPollMs = 20;
    private const int MaxReasonLength = 300;

    private static readonly TimeSpan ShortestWait = TimeSpan.FromMilliseconds(100);
    private static readonly TimeSpan LongestWait = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan WaitAfterFailure = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan StopWait = TimeSpan.FromSeconds(3);
    private static readonly string OwnClaim = $".{Environment.ProcessId}{ClaimExt}";

    private readonly byte[] key;
    private readonly HttpClient http;
    private readonly Action<string>? log;
    private readonly AutoResetEvent wake = new(false);
    private readonly CancellationTokenSource stop = new();

    /// <summary>Held while a report changes its name, or a look into the folder could find it under neither.</summary>
    private readonly Lock renaming = new();

    /// <summary>By file name. Only the queue's thread uses it.</summary>
    private readonly Dictionary<string, Retry> retry = [];

    /// <summary>By the file name that they would have.</summary>
    private readonly ConcurrentDictionary<string, byte[]> unstored = [];

    private Thread? thread;
    private int delivered;
    private int rejected;
    private int attempts;

    /// <exception cref="ArgumentException">The key is missing or too short.</exception>
    public MatchReportQueue(string dir, string url, byte[]? key, HttpMessageHandler? transport = null, Action<string>? log = null)
    {
        ConnectTicket.CheckMaster(key, nameof(key));
        Directory.CreateDirectory(dir);
        AtomicFile.DeleteAbandonedDrafts(dir);
        Dir = dir;
        Url = url;
        this.key = key;
        this.log = log;
        bool onThisMachine = Uri.TryCreate(url, UriKind.Absolute, out var address) && address.IsLoopback;
        http = new HttpClient(transport ?? new SocketsHttpHandler { UseProxy = !onThisMachine }) { Timeout = Timeout.InfiniteTimeSpan };
    }

    private enum Outcome
    {
        Accepted,
        TryAgain,
        Refused,
    }

    public string Dir { get; }

    public string Url { get; }

    public string RejectedDir => Path.Combine(Dir, "rejected");

    public int Pending => Files(Ext).Length;

    public int Delivered => delivered;

    public int Rejected => rejected;

    public int Attempts => attempts;

    /// <summary>Nothing is left that this process has to send. Fresh claims of other processes are theirs.</summary>
    public bool Idle
    {
        get
        {
            if (!unstored.IsEmpty)
                return false;
            lock (renaming)
                return !Files("").Any(file => file.EndsWith(Ext) || file.EndsWith(OwnClaim) || IsStaleClaim(file));
        }
    }

    internal Func<DateTimeOffset> Now { get; init; } = static () => DateTimeOffset.UtcNow;

    public static bool ValidId(string? matchId) => matchId is not null && IdText().IsMatch(matchId);

    public void Start()
    {
        if (thread is not null)
            return;

        thread = new Thread(Run) { Name = nameof(MatchReportQueue), IsBackground = true };
        thread.Start();
    }

    /// <summary>An upload that is under way is broken off. What is no file in the queue is written into the log.</summary>
    public void Dispose()
    {
        stop.Cancel();
        wake.Set();
        thread?.Join(StopWait);
        foreach (var (name, body) in unstored)
            WriteOut(name, "не отправлен", body);
        http.Dispose();
    }

    /// <summary>The report is on the disk, if that takes it, when this returns its file name.</summary>
    public string Enqueue(string matchId, ReadOnlySpan<byte> body)
    {
        if (!ValidId(matchId))
            throw new ArgumentException("matchId: 8–64 символа (латиница, цифры, - _ . :)", nameof(matchId));
        if (body.IsEmpty)
            throw new ArgumentException("пустой итог", nameof(body));

        string name = $"{Now().ToUnixTimeSeconds()}_{matchId}{Ext}";
        try
        {
            AtomicFile.Write(Path.Combine(Dir, name), body);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            log?.Invoke($"[Итог] {name}: не сохранён ({failure.Message}) — отправляется из памяти");
            unstored[name] = body.ToArray();
        }

        wake.Set();
        return name;
    }

    /// <summary>Waits until the queue is <see cref="Idle"/>; false when the time ran out first.</summary>
    public bool Flush(TimeSpan timeout)
    {
        wake.Set();
        for (double end = Clock.Seconds + timeout.TotalSeconds; !Idle; Thread.Sleep(FlushPollMs))
        {
            if (Clock.Seconds >= end)
                return false;
        }
        return true;
    }

    /// <summary>Sends what is due and returns how long nothing else will be.</summary>
    internal TimeSpan Pump()
    {
        foreach (var (name, body) in unstored.Where(report => IsDue(report.Key)))
            Process(name, body);

        ReleaseStale();
        foreach (string path in Files(Ext).Order(StringComparer.Ordinal).TakeWhile(_ => !stop.IsCancellationRequested))
        {
            string name = Path.GetFileName(path);
            if (IsDue(name))
                Process(path, name);
        }

        var wait = LongestWait;
        foreach (var (name, entry) in retry)
        {
            // Another server may have taken the report; its retry time would then be due for ever.
            string path = Path.Combine(Dir, name);
            if (!File.Exists(path) && !File.Exists(path + OwnClaim) && !unstored.ContainsKey(name))
                retry.Remove(name);
            else if (entry.Next - Now() < wait)
                wait = entry.Next - Now();
        }
        return wait > ShortestWait ? wait : ShortestWait;
    }

    [GeneratedRegex(@"^[A-Za-z0-9_.:-]{8,64}\z")]
    private static partial Regex IdText();

    /// <summary>False when another process was quicker.</summary>
    private static bool Try(Action change)
    {
        try
        {
            change();
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    private void Move(string from, string to, bool overwrite = false)
    {
        lock (renaming)
            File.Move(from, to, overwrite);
    }

    /// <summary>None when somebody has removed the folder.</summary>
    private string[] Files(string extension) => Directory.Exists(Dir) ? Directory.GetFiles(Dir, "*" + extension) : [];

    private bool IsStaleClaim(string path) =>
        path.EndsWith(ClaimExt) && new FileInfo(path) is { Exists: true } claim && Now() - claim.LastWriteTimeUtc >= StaleClaim;

    private bool IsTooOld(string name) =>
        long.TryParse(name.Split('_')[0], NumberStyles.None, CultureInfo.InvariantCulture, out long queuedAt)
        && Now().ToUnixTimeSeconds() - queuedAt > MaxAge.TotalSeconds;

    private bool IsDue(string name) => retry.GetValueOrDefault(name).Next <= Now();

    private void Run()
    {
        while (!stop.IsCancellationRequested)
        {
            var wait = WaitAfterFailure;
            try
            {
                wait = Pump();
            }
            catch (Exception failure)
            {
                log?.Invoke($"[Итог] очередь: {failure.Message}");
            }
            wake.WaitOne(wait);
        }
    }

    private void ReleaseStale()
    {
        foreach (string claim in Files(Ext + ".*" + ClaimExt).Where(IsStaleClaim))
        {
            string path = claim[..(claim.LastIndexOf(Ext) + Ext.Length)];
            if (Try(() => Move(claim, path)))
                log?.Invoke($"[Итог] {Path.GetFileName(path)}: брошен упавшим процессом — снова в очереди");
        }
    }

    private void Process(string name, byte[] body)
    {
        var (outcome, reason) = Send(body);
        if (outcome == Outcome.TryAgain)
        {
            RetryLater(name, reason);
            return;
        }

        if (outcome == Outcome.Accepted)
            Accept(name, reason);
        else
            WriteOut(name, $"отклонён — {reason}", body);
        unstored.Remove(name, out _);
    }

    /// <summary>The log is the last place that a report can be taken from.</summary>
    private void WriteOut(string name, string why, byte[] body) => log?.Invoke($"[Итог] {name}: {why}; {Encoding.UTF8.GetString(body)}");

    private void Process(string path, string name)
    {
        string claim = path + OwnClaim;
        bool claimed = Try(() =>
        {
            // Before it is a claim, or another process could take it for an abandoned one.
            File.SetLastWriteTimeUtc(path, Now().UtcDateTime);
            Move(path, claim);
        });
        if (!claimed)
            return;

        var (outcome, reason) = IsTooOld(name)
            ? (Outcome.Refused, $"старше {MaxAge.TotalDays:0} сут — бэкенд не примет")
            : Send(File.ReadAllBytes(claim));
        switch (outcome)
        {
            case Outcome.Accepted:
                Accept(name, reason);
                File.Delete(claim);
                break;
            case Outcome.TryAgain:
                Move(claim, path);
                RetryLater(name, reason);
                break;
            default:
                Reject(claim, name, reason);
                break;
        }
    }

    private void Accept(string name, string reason)
    {
        Interlocked.Increment(ref delivered);
        retry.Remove(name);
        log?.Invoke($"[Итог] {name}: принят — {reason}");
    }

    private void RetryLater(string name, string reason)
    {
        int count = retry.GetValueOrDefault(name).Count + 1;
        var delay = RetryDelays[Math.Min(count, RetryDelays.Count) - 1];
        retry[name] = new Retry(count, Now() + delay);
        log?.Invoke($"[Итог] {name}: не отправлен (попытка {count}: {reason}) — повтор через {delay.TotalSeconds:0} с");
    }

    private void Reject(string claim, string name, string reason)
    {
        Interlocked.Increment(ref rejected);
        retry.Remove(name);
        Directory.CreateDirectory(RejectedDir);
        Move(claim, Path.Combine(RejectedDir, name), overwrite: true);
        log?.Invoke($"[Итог] {name}: отклонён — {reason}; файл в {RejectedDir}");
    }

    private (Outcome Outcome, string Reason) Send(byte[] body)
    {
        Interlocked.Increment(ref attempts);
        long timestamp = Now().ToUnixTimeSeconds();
        using var request = new HttpRequestMessage(HttpMethod.Post, Url) { Content = new ByteArrayContent(body) };
        request.Content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
        request.Headers.TryAddWithoutValidation(MatchReportSignature.TimestampHeader, timestamp.ToString());
        request.Headers.TryAddWithoutValidation(MatchReportSignature.SignatureHeader, MatchReportSignature.Sign(key, timestamp, body));
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(stop.Token);
        limit.CancelAfter(RequestTimeout);
        try
        {
            using var response = http.SendAsync(request, limit.Token).GetAwaiter().GetResult();
            // Most redirects leave the report behind, and the page at their end may well answer 200.
            if (request.Method != HttpMethod.Post)
                return (Outcome.TryAgain, $"перенаправлен на {request.RequestUri}");

            string reply = response.Content.ReadAsStringAsync(limit.Token).GetAwaiter().GetResult();
            var outcome = response.StatusCode switch
            {
                HttpStatusCode.OK => Outcome.Accepted,
                HttpStatusCode.BadRequest or HttpStatusCode.Conflict or HttpStatusCode.RequestEntityTooLarge => Outcome.Refused,
                _ => Outcome.TryAgain,
            };
            return (outcome, $"{(int)response.StatusCode} {(reply.Length > MaxReasonLength ? reply[..MaxReasonLength] + "…" : reply)}");
        }
        catch (Exception failure) when (failure is HttpRequestException or OperationCanceledException or IOException or WebException)
        {
            return (Outcome.TryAgain, $"{failure.GetType().Name}: {failure.Message}");
        }
    }

    /// <summary>The failed attempts so far, and the earliest time for the next.</summary>
    private readonly record struct Retry(int Count, DateTimeOffset Next);
}
