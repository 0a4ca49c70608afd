using System.Reflection;
using System.Text.RegularExpressions;

namespace Kelvo.Content;

/// <summary>A name, and the class or definition that asks for it. Only a request of the data knows its place beforehand.</summary>
public sealed record Request(string Name, string Asker, (string File, int Line)? Place = null)
{
    public static Request Of(Literal literal) => new(literal.Text, literal.Asker);
}

/// <summary>Everything that names resources: the compiled program and the authored files.</summary>
public sealed partial class Askers
{
    private static readonly string[] CodeFolders = ["../sim", "../client", "../ui", "../app"];
    private static readonly string[] DataFolders = [Definitions.Root, "maps", "figures"];
    private static readonly string[] ClientAssemblies = ["Kelvo.Client", "Kelvo.Ui", AppInfo.Name];

    /// <param name="context">Of the authored content.</param>
    /// <param name="programFolder">Where the game's assemblies are.</param>
    public Askers(ContentContext context, string programFolder)
    {
        Context = context;
        var simulation = Task.Run(() => new CompiledCode(typeof(Sim.SimFx).Assembly));
        Client = new CompiledCode(ClientAssemblies.Select(name => Assembly.LoadFrom(Path.Combine(programFolder, name + ".dll"))));
        Simulation = simulation.Result;
        string[] files = [.. DataFolders.SelectMany(folder => context.Files(folder)).Where(file => !file.EndsWith(".md"))];
        DataWords = [.. files.Where(IsText).SelectMany(WordsOf)];
        DataValues = [.. files.Where(file => file.EndsWith(".json")).SelectMany(file => ValuesOf(context.ReadJson(file), []))];
    }

    public ContentContext Context { get; }

    /// <summary>Apart from the client, because all names pass from one to the other through the same field of an event.</summary>
    public CompiledCode Simulation { get; }

    public CompiledCode Client { get; }

    /// <summary>Every word and path in the definitions, maps and figures.</summary>
    public Request[] DataWords { get; }

    /// <summary>Every text in their JSON files, with the keys that lead to it.</summary>
    public (string[] Keys, Request Value)[] DataValues { get; }

    public IEnumerable<Request> AllWords => Simulation.Literals.Concat(Client.Literals).Select(Request.Of).Concat(DataWords);

    /// <summary>The line that spells the name out in the asker's file, else that of the class itself.</summary>
    public (string File, int Line) FindInSource(Request request)
    {
        var declaration = new Regex($@"\b(class|struct|record) {Regex.Escape(request.Asker)}\b");
        string ending = request.Name.Split('/')[^1] + '"';
        var lines = (
            from file in CodeFolders.SelectMany(folder => Context.Files(folder, "*.cs"))
            let text = Context.ReadText(file)
            where declaration.IsMatch(text)
            from line in text.Split('\n').Index()
            select (Place: (file, line.Index + 1), Text: line.Item)).ToList();
        return lines.Where(line => line.Text.Contains(ending)).Concat(lines.Where(line => declaration.IsMatch(line.Text)))
            .Select(line => line.Place).FirstOrDefault(("..", 1));
    }

    private static bool IsText(string file) => Path.GetExtension(file) is not (".png" or ".jpg");

    private static IEnumerable<(string[], Request)> ValuesOf(Json node, string[] keys)
    {
        if (node.Text is { } text)
            return [(keys, new Request(text, keys.FirstOrDefault() ?? "The file", (node.Source!, node.Line)))];

        return node.Members.SelectMany(member => ValuesOf(member.Value, [.. keys, member.Key]))
            .Concat(node.Items.SelectMany(item => ValuesOf(item, keys)));
    }

    [GeneratedRegex(@"[A-Za-z][\w./]+")]
    private static partial Regex Word();

    private IEnumerable<Request> WordsOf(string file) =>
        from line in Context.ReadText(file).Split('\n').Index()
        from word in Word().Matches(line.Item)
        select new Request(word.Value, Path.GetFileName(file), (file, line.Index + 1));
}
