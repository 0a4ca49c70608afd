namespace Kelvo.Net.Tests;

public class WireTests
{
    public static TheoryData<string, Action<NetWriter>> Layouts => new()
    {
        { "007F8001FFFFFFFF0F", w => Array.ForEach([0, 127, 128, -1], w.Var) },
        { "0102FFFFFFFF0F", w => Array.ForEach([-1, 1, int.MinValue], w.ZVar) },
        { "000002D18F", w => Array.ForEach([null, "", "я"], w.Str) },
        { "0000000000000080", w => Array.ForEach([360f, -0.0001f, float.PositiveInfinity, 180f], w.WriteYaw16) },
        { "FF7F0000", w => Array.ForEach([300f, float.NaN], w.WritePosXZ) },
        { "FFFFFEFE", w => Array.ForEach([-0.5f, float.NaN, 1f, 2f], w.WriteHealthFrac) },
        { "02040000", w => Array.ForEach([2.5f, 3.5f, -3f, float.NaN], w.WriteInt) },
        { "0200", w => CommandCodec.Write(w, GameCommand.Stop()) },
        { "03010A", w => CommandCodec.Write(w, GameCommand.Attack(5)) },
        { "1A210406", w => CommandCodec.Write(w, GameCommand.ChooseNeutral(2, 0, 3)) },
    };

    [Theory]
    [MemberData(nameof(Layouts), DisableDiscoveryEnumeration = true)]
    public void Values_have_the_agreed_bytes(string hex, Action<NetWriter> write)
    {
        var w = new NetWriter(0);
        write(w);
        Assert.Equal(hex, Convert.ToHexString(w.Written));
    }

    [Theory]
    [InlineData("8080808080")]
    [InlineData("80")]
    [InlineData("054142")]
    [InlineData("FFFFFFFF0F41")]
    public void A_damaged_text_fails_the_reader_for_good(string hex)
    {
        byte[] bytes = Convert.FromHexString(hex);
        var r = new NetReader(bytes, 0, bytes.Length);
        Assert.Null(r.Str());
        Assert.Equal(0u, r.U32());
        Assert.True(r.Failed);
    }

    [Fact]
    public void A_running_timer_keeps_its_code()
    {
        uint code = NetQuant.TimerCode(1f, 100);
        Assert.Equal(132u, code);
        Assert.Equal(code, NetQuant.TimerCode(0.5f, 115));
        Assert.Equal(0.5f, NetQuant.TimerLeft(code, 115), 0.0001f);
        Assert.Equal(0f, NetQuant.TimerLeft(code, 200));
        Assert.Equal(-1f, NetQuant.TimerLeft(NetQuant.TimerCode(-5f, 100), 300));
    }

    [Theory]
    [InlineData("  a   b ", "a b")]
    [InlineData("<b>x</b>", "bx/b")]
    [InlineData("a\tb\nc\u202Ed", "abcd")]
    [InlineData("\u0301e\u0301\u0302\u0303 \u0301", "e\u0301\u0302")]
    [InlineData("abcdefghijklmnopqrs😀tuv", "abcdefghijklmnopqrst")]
    [InlineData("😀", "😀")]
    [InlineData(null, "")]
    public void Names_are_cleaned(string? typed, string shown) => Assert.Equal(shown, PlayerName.Clean(typed));
}
