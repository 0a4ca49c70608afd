namespace Kelvo.Sim;

/// <summary>Chooses the lines that heroes speak. There are no lines yet, so nobody says anything.</summary>
public static class Talker
{
    private static readonly SpeechQuery shared = new();

    /// <summary>The shared query, cleared.</summary>
    public static SpeechQuery Query()
    {
        shared.Clear();
        return shared;
    }

    /// <summary>Whether a line was spoken.</summary>
    public static bool Speak(
        HeroUnit hero,
        SpeechConcept concept,
        SpeechQuery? query = null,
        SpeechTo to = SpeechTo.Default,
        float delay = 0,
        HeroUnit? listener = null) => false;

    [ClearAtWorldStart]
    public static void Reset() => shared.Clear();
}
