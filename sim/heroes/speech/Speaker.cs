namespace Kelvo.Sim;

/// <summary>What one hero, or one announcer towards one side, has said and when it may speak again.</summary>
public sealed class Speaker(string classname, int key)
{
    private const int Concepts = 64;
    private const float LongAgo = -1000;

    public readonly string Classname = classname.ToLowerInvariant();

    /// <summary>The hero's entity id; negative for the announcers.</summary>
    public readonly int Key = key;

    /// <summary>By concept: a hero says nothing of it before this time.</summary>
    public readonly float[] Next = new float[Concepts];

    /// <summary>By concept: when a refused order last asked for it.</summary>
    public readonly float[] Tried = [.. Enumerable.Repeat(LongAgo, Concepts)];

    public readonly HashSet<TalkerLine> Spoken = [];
    public readonly Dictionary<TalkerGroup, TalkerLine> Last = [];

    /// <summary>An announcer doesn't repeat a line before its time.</summary>
    public readonly Dictionary<TalkerLine, float> LineNext = [];

    public bool Free(TalkerLine line) => !(line.Once && Spoken.Contains(line)) && LineNext.GetValueOrDefault(line) <= SimTime.Now;

    public bool HasLine(TalkerGroup group)
    {
        foreach (var line in group.Lines)
        {
            if (Free(line))
                return true;
        }

        return false;
    }

    public void Remember(TalkerGroup group, TalkerLine line)
    {
        if (line.Once)
            Spoken.Add(line);
        Last[group] = line;
    }

    /// <summary>Moving and attacking share one pause.</summary>
    public void Pause(SpeechConcept concept, float until)
    {
        Next[(int)concept] = until;
        if (concept == SpeechConcept.Move)
            Next[(int)SpeechConcept.Attack] = until;
        else if (concept == SpeechConcept.Attack)
            Next[(int)SpeechConcept.Move] = until;
    }
}
