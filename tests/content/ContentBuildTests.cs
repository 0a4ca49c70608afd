namespace Kelvo.Content.Tests;

public sealed class ContentBuildTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("kelvo-content").FullName;
    private readonly StringWriter report = new();
    private readonly NamingStep step = new();

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_step_runs_only_when_its_input_changed_or_its_output_is_gone()
    {
        Build("{\"name\": \"first\"}");
        Build("{\"name\": \"first\"}");
        Assert.Equal(1, step.Runs);

        File.Delete(Path.Combine(folder, "out", "first.txt"));
        Build("{\"name\": \"first\"}");
        Build("{\"name\": \"second\"}");

        Assert.Equal(3, step.Runs);
        Assert.Equal(["contents.txt", "second.txt"], Directory.GetFiles(Path.Combine(folder, "out")).Select(Path.GetFileName).Order());
        Assert.Equal("second.txt", File.ReadAllText(Path.Combine(folder, "out", "contents.txt")).Trim());
    }

    [Fact]
    public void An_error_names_file_and_line_and_fails_every_build_until_it_is_mended()
    {
        Assert.False(Build("{\n\"name\" \"first\"}"));
        Assert.False(Build("{\n\"name\" \"first\"}"));
        Assert.Contains("input.json(2): error", report.ToString());
        Assert.True(Build("{\n\"name\": \"first\"}"));
    }

    private bool Build(string input)
    {
        File.WriteAllText(Path.Combine(folder, "input.json"), input);
        return new ContentBuild(folder, Path.Combine(folder, "out"), report).Run([step]);
    }

    private sealed class NamingStep : ContentStep
    {
        public int Runs { get; private set; }

        public override IEnumerable<string> Inputs => ["input.json"];

        public override void Run(ContentContext context)
        {
            Runs++;
            context.Write(context.ReadJson("input.json").Str("name", "none") + ".txt", "");
        }
    }
}
