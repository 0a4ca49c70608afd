using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Kelvo.Server.Tests;

public class ReportQueueTests : ScratchTest
{
    private static readonly byte[] Body = "{}"u8.ToArray();

    private readonly Service service = new();
    private readonly MatchReportQueue queue;
    private DateTimeOffset now = DateTimeOffset.UtcNow;

    public ReportQueueTests() => queue = new MatchReportQueue(Folder, "http://localhost/reports", Key, service) { Now = () => now };

    [Fact]
    public void A_signature_holds_for_its_key_timestamp_and_body_only()
    {
        string signature = MatchReportSignature.Sign(Key, 123, Body);

        Assert.True(MatchReportSignature.Verify(Key, "123", Body, "v1=" + signature[3..].ToUpperInvariant()));
        Assert.False(MatchReportSignature.Verify(new byte[32], "123", Body, signature));
        Assert.False(MatchReportSignature.Verify(Key, "123", [], signature));
        foreach (string? timestamp in new[] { "0123", "+123", "", null, new('1', 20) })
            Assert.False(MatchReportSignature.Verify(Key, timestamp, Body, signature));
        foreach (string? forged in new[] { signature + "0", signature[..^1] + "g", "v2=" + signature[3..], null })
            Assert.False(MatchReportSignature.Verify(Key, "123", Body, forged));
    }

    [Theory]
    [InlineData(200, 1, 0, 0)]
    [InlineData(400, 0, 1, 0)]
    [InlineData(409, 0, 1, 0)]
    [InlineData(413, 0, 1, 0)]
    [InlineData(204, 0, 0, 1)]
    [InlineData(401, 0, 0, 1)]
    [InlineData(500, 0, 0, 1)]
    public void The_answer_decides_what_becomes_of_a_report(int status, int delivered, int rejected, int pending)
    {
        service.Status = (HttpStatusCode)status;
        string name = queue.Enqueue("match-0001", Body);

        queue.Pump();

        Assert.Equal((delivered, rejected, pending), (queue.Delivered, queue.Rejected, queue.Pending));
        Assert.Equal(rejected == 1, File.Exists(Path.Combine(queue.RejectedDir, name)));
        Assert.True(MatchReportSignature.Verify(Key, service.Timestamp, Body, service.Signature));
    }

    [Fact]
    public void A_service_that_is_down_is_asked_ever_more_rarely_and_for_a_week()
    {
        queue.Enqueue("match-0001", Body);
        queue.Pump();
        foreach (int delay in new[] { 5, 15, 60, 300, 300 })
        {
            int attempts = queue.Attempts;
            now += TimeSpan.FromSeconds(delay - 2);
            Assert.Equal((TimeSpan.FromSeconds(2), attempts), (queue.Pump(), queue.Attempts));
            now += TimeSpan.FromSeconds(2);
            queue.Pump();
        }

        now += MatchReportQueue.MaxAge;
        queue.Pump();
        Assert.Equal((6, 1, 0), (queue.Attempts, queue.Rejected, queue.Pending));
    }

    [Fact]
    public void A_report_that_another_server_took_does_not_make_the_queue_spin()
    {
        string name = queue.Enqueue("match-0001", Body);
        queue.Pump();
        File.Delete(In(name));
        now += TimeSpan.FromSeconds(10);

        Assert.Equal(TimeSpan.FromMinutes(1), queue.Pump());
    }

    [Fact]
    public void The_claim_of_a_dead_process_is_released_after_ten_minutes()
    {
        service.Status = HttpStatusCode.OK;
        File.WriteAllBytes(In("unnumbered.json.0.sending"), Body);
        now += TimeSpan.FromMinutes(9);
        queue.Pump();
        Assert.Equal((true, 0), (queue.Idle, queue.Attempts));

        now += TimeSpan.FromMinutes(2);
        Assert.False(queue.Idle);
        queue.Start();
        Assert.True(queue.Flush(TimeSpan.FromSeconds(30)));
        Assert.Equal(1, queue.Delivered);
    }

    [Theory]
    [InlineData(200, 1, "принят")]
    [InlineData(400, 0, "отклонён — 400 ; {}")]
    [InlineData(500, 0, "не отправлен; {}")]
    public void A_report_that_the_disk_does_not_take_is_sent_from_memory_or_stands_in_the_log(int status, int delivered, string last)
    {
        List<string> log = [];
        service.Status = (HttpStatusCode)status;
        var full = new MatchReportQueue(Folder, "http://localhost/reports", Key, service, log.Add) { Now = () => now };
        Directory.CreateDirectory(In($"{now.ToUnixTimeSeconds()}_match-0001.json"));

        full.Enqueue("match-0001", Body);
        Assert.False(full.Idle);
        full.Pump();
        full.Dispose();

        Assert.Equal(delivered, full.Delivered);
        Assert.Contains(last, log[^1]);
    }

    [Fact]
    public void A_report_is_sent_from_memory_when_the_folder_is_gone_and_cannot_be_made_again()
    {
        string folder = In("reports");
        service.Status = HttpStatusCode.OK;
        using var homeless = new MatchReportQueue(folder, "http://localhost/reports", Key, service) { Now = () => now };
        Directory.Delete(folder);
        File.WriteAllText(folder, "");

        homeless.Enqueue("match-0001", Body);
        homeless.Start();

        Assert.True(homeless.Flush(TimeSpan.FromSeconds(30)));
        Assert.Equal(1, homeless.Delivered);
    }

    [Theory]
    [InlineData("302 Found", 0, 1)]
    [InlineData("308 Permanent Redirect", 1, 0)]
    public void A_report_is_delivered_only_by_a_redirect_that_takes_it_along(string redirect, int delivered, int pending)
    {
        using var proxy = new TcpListener(IPAddress.Loopback, 0);
        proxy.Start();
        _ = Task.Run(() =>
        {
            foreach (string answer in (string[])[$"{redirect}\r\nLocation: /elsewhere", "200 OK"])
            {
                using var client = proxy.AcceptTcpClient();
                using var request = new StreamReader(client.GetStream());
                while (request.ReadLine() is not (null or "")) { }
                client.Client.Send(Encoding.ASCII.GetBytes($"HTTP/1.1 {answer}\r\nContent-Length: 0\r\nConnection: close\r\n\r\n"));
                client.Client.Shutdown(SocketShutdown.Send);
                request.ReadToEnd();
            }
        });
        using var redirected = new MatchReportQueue(Folder, $"http://{proxy.LocalEndpoint}/reports", Key);

        redirected.Enqueue("match-0001", Body);
        redirected.Pump();

        Assert.Equal((delivered, pending), (redirected.Delivered, redirected.Pending));
    }

    [Theory]
    [InlineData("short")]
    [InlineData("../../match-1")]
    [InlineData("match-0001\n")]
    public void An_id_that_is_no_safe_file_name_is_refused(string id) => Assert.Throws<ArgumentException>(() => queue.Enqueue(id, Body));

    protected override void CleanUp() => queue.Dispose();

    private sealed class Service : HttpMessageHandler
    {
        /// <summary>Null while the service is down.</summary>
        public HttpStatusCode? Status { get; set; }

        public string? Timestamp { get; private set; }

        public string? Signature { get; private set; }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
        {
            Timestamp = request.Headers.GetValues(MatchReportSignature.TimestampHeader).Single();
            Signature = request.Headers.GetValues(MatchReportSignature.SignatureHeader).Single();
            return Task.FromResult(new HttpResponseMessage(Status ?? throw new HttpRequestException("down")));
        }
    }
}
