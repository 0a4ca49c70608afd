namespace Kelvo.Content.Tests;

public sealed class EffectScriptTests : IDisposable
{
    private const string Opening =
        "in test\nrecipe spark colour size=10\n  spark: star; life 1; radius $size*2; colour $colour; > sprite\n";

    private readonly string folder = Directory.CreateTempSubdirectory("kelvo-effects").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Effects_and_their_aliases_are_written_and_share_equal_layers()
    {
        var context = Build("effect a = spark colour=#FF0000\neffect b = spark colour=#FF0000\nalias a\n  other: c");

        Assert.Empty(context.Errors);
        Assert.Equal(
            ["other/c.bin", "test/a.bin", "test/a/0_spark.bin", "test/b.bin"],
            context.Outputs.Where(path => path.Contains("/particles/"))
                .Select(path => path.Split("/particles/")[1]).Order(StringComparer.Ordinal));
    }

    [Theory]
    [InlineData("effect a = spark", 4, "needs colour")]
    [InlineData("effect a = spork", 4, "names no recipe")]
    [InlineData("effect a = spark colour=#FF0000 speed=3", 4, "no parameter speed")]
    [InlineData("effect a\n  x: star; life 1; raduis 3; > sprite", 5, "raduis")]
    [InlineData("effect a\n  x: star; life 1; ring 5 evn 3; > sprite", 5, "evn")]
    [InlineData("effect a\n  x: starr; life 1; > sprite", 5, "starr")]
    [InlineData("effect a\n  x: star; > sprite", 5, "needs a life")]
    [InlineData("effect a\n  x: star; life 1; radius cp1.x*cp2.x; > sprite", 5, "control point")]
    [InlineData("effect a\n  x: star; life 1; row (0,9,0)>(cp1.x,9,0); > sprite", 5, "multiples")]
    [InlineData("effect a\n  x: star; life 1; radius [no_spell.radius]; > sprite", 5, "no_spell")]
    [InlineData("effect a = spark colour=#FF0000; detail medium\n  + spark colour=#FF0000; detail high", 4, "lowest quality")]
    [InlineData("effect a a = spark colour=#FF0000", 4, "twice")]
    [InlineData("alias nowhere\n  test: a", 5, "no effect")]
    public void A_mistake_is_reported_with_its_line(string script, int line, string words)
    {
        var error = Assert.Single(Build(script).Errors);

        Assert.Equal(("effects/test.fx", line), (error.File, error.Line));
        Assert.Contains(words, error.Message);
    }

    private ContentContext Build(string script)
    {
        Directory.CreateDirectory(Path.Combine(folder, "effects"));
        File.WriteAllText(Path.Combine(folder, "effects", "test.fx"), Opening + script);
        File.WriteAllText(Path.Combine(folder, "effects", "ambient.json"), "{}");
        var context = new ContentContext(folder, Path.Combine(folder, "out"));
        new EffectsStep().Run(context);
        return context;
    }
}
