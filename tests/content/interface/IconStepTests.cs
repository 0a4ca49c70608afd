namespace Kelvo.Content.Tests;

public sealed class IconStepTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("kelvo-icons").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Every_faulty_line_is_reported_and_the_sound_ones_are_painted()
    {
        Directory.CreateDirectory(Path.Combine(folder, "interface", "icons"));
        Write("shapes.txt", "disc = mo O(50 50 48)");
        Write("grounds.txt", "fire = #33101a #6a1f1e #a63a20");
        Write("colours.txt", [.. new[] { "gold", "wood", "bone", "ink" }.Select(name => $"{name} = #000000 #808080 #ffffff")]);
        Write(
            "icons/some.txt",
            "[Icons 16]",
            "sound = fire.rays | disc gold 50 27 40 r14 *4",
            "shape = fire | dsic gold 50 50 80",
            "option = fire | disc gold 50 50 80 x2",
            "number = fire | disc gold 50 fifty 80",
            "sound = plain | disc gold 50 50 80");
        var context = new ContentContext(folder, Path.Combine(folder, "out"));

        new IconStep().Run(context);

        Assert.Equal([3, 4, 5, 6], context.Errors.Select(error => error.Line));
        Assert.Contains("The nearest are: disc", context.Errors.First().Message);
        Assert.Equal(["Icons/sound.png"], context.Outputs);
    }

    private void Write(string file, params string[] lines) => File.WriteAllLines(Path.Combine(folder, "interface", file), lines);
}
