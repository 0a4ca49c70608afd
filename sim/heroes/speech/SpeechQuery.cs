namespace Kelvo.Sim;

/// <summary>The criteria by which a spoken line is chosen; each is a text or a number.</summary>
public sealed class SpeechQuery
{
    public readonly Dictionary<string, (string? Text, float Number)> Values = [];

    public SpeechQuery Set(string key, string value)
    {
        Values[key] = (value, 0);
        return this;
    }

    public SpeechQuery Set(string key, float value)
    {
        Values[key] = (null, value);
        return this;
    }

    public SpeechQuery Set(string key, bool value) => Set(key, value ? 1 : 0);

    public bool Has(string key) => Values.ContainsKey(key);

    public void Clear() => Values.Clear();
}
