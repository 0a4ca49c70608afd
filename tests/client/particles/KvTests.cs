using Kelvo.Client.Particles;

namespace Kelvo.Client.Tests;

public sealed class KvTests : ParticleTest
{
    private const string Sample = """
        {"int": -300, "float": -2.7, "yes": "TRUE", "name": "b", "list": [1, "2", true], "short": [5], "red": [255, 0, 0],
         "wrapped": {"m_vLiteralValue": [1, 2, 3]}, "nothing": null, "текст": "мимо"}
        """;

    [Fact]
    public void Values_come_back_and_mistyped_ones_give_the_default()
    {
        var kv = Kv.Parse(Pack(Sample));

        Assert.Equal((-300, -2, 7f), (kv.Int("int"), kv.Int("float"), kv.Float("absent", 7)));
        Assert.Equal(("-300", "default", "мимо"), (kv.String("int"), kv.String("float", "default"), kv.String("текст")));
        Assert.Equal((true, false, false), (kv.Bool("yes"), kv.Bool("name", true), kv.Has("nothing")));
        Assert.Equal((new Vector3(1, 2, 1), Vector3.One, new Vector3(1, 2, 3)),
            (kv.Vec3("list"), kv.Vec3("short", Vector3.One), kv.Vec3("wrapped")));
        Assert.Equal(new Vector4(1, 0, 0, 0.5f), kv.Color255("red", new Vector4(1, 1, 1, 0.5f)));
        Assert.Equal((0, 9), (kv.Enum("name", 9, ["a", "b"], -1), kv.Enum("yes", 9, ["a", "b"])));
    }

    [Fact]
    public void A_file_that_is_cut_anywhere_is_refused()
    {
        byte[] file = Pack(Sample);
        for (int length = 0; length < file.Length; length++)
            Assert.ThrowsAny<SystemException>(() => Kv.Parse(file[..length]));
    }

    [Fact]
    public void Huge_counts_and_endless_nesting_fail_before_they_take_the_memory_or_the_stack()
    {
        byte[] header = [.. "KPK2"u8, 1, 0];
        byte[] nested = [.. header, .. Enumerable.Repeat<byte[]>([6, 1], 100_000).SelectMany(pair => pair), 0];

        Assert.Throws<ArgumentOutOfRangeException>(() => Kv.Parse([.. header, 6, 0xFF, 0xFF, 0xFF, 0xFF, 0x07]));
        Assert.Throws<ArgumentOutOfRangeException>(() => Kv.Parse(nested));
        Assert.Equal("тег 9", Assert.Throws<FormatException>(() => Kv.Parse([.. header, 9])).Message);
    }

    [Fact]
    public void A_damaged_file_is_reported_once_by_name_and_its_parent_plays_without_it()
    {
        string damaged = Define(Pack(Sample)[..30]);
        string parent = Define(Burst, Decay, $$""" "m_Children": [{"m_ChildRef": "{{damaged}}"}] """);

        Assert.False(Play(damaged).Live);
        var fx = Play(parent);
        Run(0.1f);

        Assert.Equal(3, fx.Effect!.Root.TreeCount);
        Assert.StartsWith($"[частицы] {PDef.Key(damaged)}: ", Assert.Single(Logged));
    }

    [Fact]
    public void Whatever_byte_of_an_effect_is_damaged_the_frame_goes_on()
    {
        byte[] file = Resources.Bytes(PDef.Folder + "particles/units/heroes/hero_pudge/pudge_meathook")!;
        var bystander = Play(Define(Endless, Decay, Sprites));
        for (int at = 0; at < file.Length; at++)
        {
            byte[] damaged = [.. file];
            damaged[at] ^= (byte)(1 << at % 8);
            var fx = Play(Define(damaged));
            ParticleWorld.Tick(Frame);
            fx.Release(immediate: true);
        }

        Assert.True(bystander.Live);
    }
}
