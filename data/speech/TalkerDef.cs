namespace Kelvo.Data;

/// <summary>One voice line.</summary>
public sealed class TalkerLine
{
    public string Sound = "";
    public float Duration;

    /// <summary>Seconds before the line may be heard again.</summary>
    public float Respeak;

    public bool Once;
}

/// <summary>A speech rule: the lines for one occasion, and what must hold for them to be spoken.</summary>
public sealed class TalkerGroup
{
    public TalkerCriterion[] Requirements = [];
    public TalkerLine[] Lines = [];
    public string? Concept;
    public float Score;
}

/// <summary>The speech rules of heroes and the announcer.</summary>
public static class TalkerDef
{
    private const string ConceptKey = "concept";

    private static readonly List<TalkerGroup> None = [];
    private static readonly Dictionary<string, List<TalkerGroup>> bySpeaker = new(StringComparer.OrdinalIgnoreCase);
    private static readonly Dictionary<(string Speaker, string? Concept), List<TalkerGroup>> byConcept = [];
    private static bool loaded;

    public static List<TalkerGroup> For(string? classname)
    {
        Load();
        return classname is null ? None : bySpeaker.GetValueOrDefault(classname, None);
    }

    /// <summary>The rules of a speaker class, given in lower case, for one occasion.</summary>
    public static List<TalkerGroup> For(string? classname, string? concept)
    {
        Load();
        return classname is null ? None : byConcept.GetValueOrDefault((classname, concept), None);
    }

    internal static void Unload()
    {
        loaded = false;
        bySpeaker.Clear();
        byConcept.Clear();
    }

    private static void Load()
    {
        if (!loaded)
        {
            loaded = true;
            Documents.Read(GameData.Folder + "talker", ReadAll);
        }
    }

    private static void ReadAll(Json document)
    {
        var criteria = new Dictionary<string, TalkerCriterion>();
        foreach (var (name, entry) in document.BlockOrEmpty("criteria").Members)
        {
            entry.NeedArray(name, 3);
            criteria[name] = new TalkerCriterion(entry[0].NeedText(name), entry[1].NeedText(name), entry[2].NeedFloat(name));
        }

        foreach (var (speaker, entries) in document.BlockOrEmpty("speakers").Members)
        {
            bySpeaker[speaker] = [.. entries.NeedArray(speaker).Each(entry => ReadGroup(entry.NeedArray(speaker, 2), criteria))];
            foreach (var group in bySpeaker[speaker])
            {
                var key = (speaker.ToLowerInvariant(), group.Concept);
                byConcept.TryAdd(key, []);
                byConcept[key].Add(group);
            }
        }
    }

    private static TalkerGroup ReadGroup(Json entry, Dictionary<string, TalkerCriterion> criteria)
    {
        TalkerCriterion[] named =
            [.. entry[0].NeedArray("criteria").Each(name => criteria.GetValueOrDefault(name.Text ?? "")).OfType<TalkerCriterion>()];
        return new TalkerGroup
        {
            Requirements = Array.FindAll(named, criterion => criterion.Key != ConceptKey),
            Concept = Array.FindLast(named, criterion => criterion.Key == ConceptKey)?.Expr,
            Score = named.Sum(criterion => criterion.Weight),
            Lines = entry[1].NeedArray("lines").Each(ReadLine),
        };
    }

    private static TalkerLine ReadLine(Json line) => new()
    {
        Sound = line.NeedArray("line", 4)[0].NeedText("sound"),
        Duration = line[1].NeedFloat("duration"),
        Once = (line[2].NeedInt("once") & 1) != 0,
        Respeak = line[3].NeedFloat("respeak"),
    };
}
