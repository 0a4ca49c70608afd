namespace Kelvo.Server.Tests;

public class TicketTests : ScratchTest
{
    private const int Port = 27015;
    private const long Now = 1_800_000_000;

    [Theory]
    [InlineData("", "", 125)]
    [InlineData("Аня", "ABCD", 141)]
    [InlineData("яяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяяя", "ABCDEFGH", ConnectTicket.MaxBytes)]
    public void A_ticket_opens_with_what_was_put_in(string name, string lobby, int size)
    {
        byte[] ticket = ConnectTicket.Create(Key, long.MaxValue, name, Port, Now + 60, out byte[] nonce, out byte[] sessionKey, lobby);

        Assert.True(ConnectTicket.TryOpen(Key, ticket, Port, Now, out var info, out _));
        Assert.Equal((long.MaxValue, name, lobby, Now + 60), (info.UserId, info.Name, info.Lobby, info.ExpiresUnix));
        Assert.Equal(nonce, info.Nonce);
        Assert.Equal(sessionKey, info.SessionKey);
        Assert.Equal(size, ticket.Length);
    }

    [Theory]
    [InlineData(Port, 300, null)]
    [InlineData(Port, 301, "слишком долгий срок")]
    [InlineData(Port, 0, "просрочен")]
    [InlineData(Port + 1, 60, "другой сервер")]
    public void A_ticket_is_for_one_port_and_a_short_time(int port, int lifetime, string? why) =>
        Assert.Equal(why, WhyRefused(Key, ConnectTicket.Create(Key, 1, "A", port, Now + lifetime, out _, out _)));

    [Fact]
    public void No_altered_ticket_and_no_other_key_opens()
    {
        byte[] ticket = ConnectTicket.Create(Key, 1, "A", Port, Now + 60, out _, out _, "ABCD");
        for (int bit = 0; bit < ticket.Length * 8; bit++)
        {
            byte[] altered = [.. ticket];
            altered[bit / 8] ^= (byte)(1 << (bit % 8));
            Assert.Contains(WhyRefused(Key, altered), new[] { "подпись", "размер", "версия" });
            Assert.Equal("размер", WhyRefused(Key, ticket[..(bit / 8)]));
        }

        Assert.Equal("подпись", WhyRefused(new byte[32], ticket));
        Assert.Equal("нет ключа билетов", WhyRefused(Key[..31], ticket));
        Assert.Throws<ArgumentException>("master", () => ConnectTicket.Create(Key[..31], 1, "A", Port, Now, out _, out _));
    }

    private static string? WhyRefused(byte[] key, byte[] ticket) =>
        ConnectTicket.TryOpen(key, ticket, Port, Now, out _, out string? why) ? null : why;
}
