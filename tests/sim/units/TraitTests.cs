using System.Text.RegularExpressions;

namespace Kelvo.Sim.Tests;

/// <summary>A read of modifiers names its member twice, as a trait and as a member. The compiler cannot see when they differ.</summary>
public sealed partial class TraitTests
{
    /// <summary>How far after the head of a loop its variable must have been asked for the member, or for its class.</summary>
    private const int LoopBodyLength = 400;

    [Fact]
    public void Every_trait_is_a_virtual_member_of_Modifier_and_has_a_bit()
    {
        var members = typeof(Modifier).GetMethods().Where(method => method.IsVirtual).Select(method => method.Name.Replace("get_", ""));
        Assert.Empty(Enum.GetNames<ModifierTrait>().Except(members));
        Assert.InRange(Enum.GetNames<ModifierTrait>().Length, 1, TraitSet.Capacity);
    }

    [Fact]
    public void Every_read_asks_for_the_member_of_its_trait()
    {
        List<string> wrong = [];
        int reads = 0;
        foreach (string file in Directory.EnumerateFiles(SimulationSources(), "*.cs", SearchOption.AllDirectories))
        {
            string source = File.ReadAllText(file);
            foreach (var read in LambdaRead().Matches(source).Concat(LoopRead().Matches(source)))
            {
                reads++;
                int start = read.Index + read.Length;
                string body = read.Groups["body"].Success
                    ? read.Groups["body"].Value
                    : source.Substring(start, Math.Min(LoopBodyLength, source.Length - start));
                if (!Regex.IsMatch(body, $@"\b{read.Groups["modifier"]}(\.{read.Groups["trait"]}\b| is [A-Z])"))
                    wrong.Add($"{Path.GetFileName(file)}: {read.Value}");
            }
        }

        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
        Assert.True(reads > Enum.GetNames<ModifierTrait>().Length / 2, "The patterns no longer find the reads.");
    }

    private static string SimulationSources()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(folder.FullName, "sim", "Kelvo.Sim.csproj")))
            folder = folder.Parent ?? throw new DirectoryNotFoundException("The tests run outside the repository.");
        return Path.Combine(folder.FullName, "sim");
    }

    /// <summary>The lambda's body ends with its statement, or where the next read begins.</summary>
    [GeneratedRegex(@"ModifierTrait\.(?<trait>\w+),[^;=]*?static \(?(?<modifier>\w+)[^;=]*=>(?<body>(?:(?!ModifierTrait)[^;])*)")]
    private static partial Regex LambdaRead();

    [GeneratedRegex(@"foreach \(var (?<modifier>\w+) in [\w.]+\(ModifierTrait\.(?<trait>\w+)")]
    private static partial Regex LoopRead();
}
