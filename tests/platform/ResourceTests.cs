namespace Kelvo.Platform.Tests;

public sealed class ResourceTests : PlatformTest
{
    public ResourceTests()
    {
        Directory.CreateDirectory(Path.Combine(Folder, "root", "data"));
        File.WriteAllText(Path.Combine(Folder, "root", "data", "inside.json"), "{\"b\": 1,\n\"a\": \"2\", \"b\": [3]}");
        File.WriteAllText(Path.Combine(Folder, "outside.json"), "{}");
        Resources.Root = Path.Combine(Folder, "root");
    }

    [Fact]
    public void A_document_keeps_its_order_its_lines_and_the_last_of_equal_names()
    {
        var document = Resources.Json("data/inside")!;

        Assert.Equal("{\"b\":[3],\"a\":\"2\"}", document.ToString());
        Assert.Equal(2, document["a"]!.Line);
        Assert.Equal(
            "{\"b\":[3,4],\"a\":0.1}", document.Clone().Merge(Json.NewObject().Set("a", 0.1f).Set("b", Json.NewArray(4))).ToString());
        Assert.Equal(1, document["b"]!.Count);
    }

    [Fact]
    public void What_is_missing_is_null_without_a_word_and_what_is_damaged_is_null_with_its_name()
    {
        Assert.Null(Resources.Text("data/absent"));
        Assert.Null(Resources.Bytes("absent/too"));
        Assert.Empty(Errors);

        File.WriteAllText(Path.Combine(Resources.Root, "torn.json"), "{\"a\": [1,");
        Assert.Null(Resources.Json("torn"));
        Assert.Contains("torn", Assert.Single(Errors));
    }

    [Fact]
    public void Files_that_were_built_and_are_gone_are_named_in_the_log()
    {
        File.WriteAllLines(Path.Combine(Resources.Root, "contents.txt"), ["data/gone.json", "data/inside.json"]);
        Assert.Equal(["data/gone.json"], Resources.ReportMissing());
        Assert.Contains("data/gone.json", Assert.Single(Errors));
    }

    [Fact]
    public void A_prefetched_file_is_loaded_like_any_other_and_yields_to_an_override()
    {
        foreach ((string name, string text) in new[] { ("good", "7"), ("torn", "x"), ("replaced", "8") })
        {
            File.WriteAllText(Path.Combine(Resources.Root, name + ".number"), text);
            Resources.Prefetch<Number>(name);
        }
        Resources.Override("replaced", "9"u8.ToArray());

        Assert.Equal(7, Resources.Load<Number>("good")?.Value);
        Assert.Equal(9, Resources.Load<Number>("replaced")?.Value);
        Assert.Null(Resources.Load<Number>("torn"));
        Assert.Contains("torn", Assert.Single(Errors));
        Resources.ClearOverrides();
    }

    [Theory]
    [InlineData("../outside")]
    [InlineData("data/../../outside")]
    [InlineData("..\\outside")]
    [InlineData("/etc/passwd")]
    [InlineData("C:outside")]
    [InlineData("data/inside\0")]
    [InlineData("data/in\nside")]
    public void Names_that_could_leave_the_root_are_refused(string name)
    {
        Assert.Null(Resources.Text(name));
        Assert.Contains("отклонено", Assert.Single(Errors));
    }

    [SkippableFact]
    public void Links_are_followed_only_while_they_stay_inside()
    {
        Skip.If(OperatingSystem.IsWindows(), "making links needs a privilege on Windows");
        Directory.CreateSymbolicLink(Path.Combine(Resources.Root, "door"), Folder);
        Directory.CreateSymbolicLink(Path.Combine(Resources.Root, "alias"), "data");
        File.CreateSymbolicLink(Path.Combine(Resources.Root, "hop.json"), "door/outside.json");

        Assert.NotNull(Resources.Text("alias/inside"));
        Assert.Null(Resources.Text("door/outside"));
        Assert.Null(Resources.Text("hop"));
        Assert.Equal(2, Errors.Count);
        Assert.Equal(["data/inside"], Resources.List(""));
    }

    [Fact]
    public void What_nothing_refers_to_is_read_anew_after_unloading_the_unused_and_the_rest_stays_the_same()
    {
        string[] names = ["held", "forgotten"];
        Array.ForEach(names, name => File.WriteAllText(Path.Combine(Resources.Root, name + ".number"), "1"));
        Array.ForEach(names, name => Resources.Load<Number>(name));
        var held = Resources.Load<Number>("held");
        Array.ForEach(names, name => File.WriteAllText(Path.Combine(Resources.Root, name + ".number"), "2"));

        Resources.UnloadUnused(typeof(Number));

        Assert.Same(held, Resources.Load<Number>("held"));
        Assert.Equal(2, Resources.Load<Number>("forgotten")?.Value);
    }

    private sealed record Number(int Value) : IResource<Number>
    {
        public static string[] Extensions { get; } = [".number"];

        public static Number Read(string path, byte[] bytes) => new(int.Parse(bytes));
    }
}
