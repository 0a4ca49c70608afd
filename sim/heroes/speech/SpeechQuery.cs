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

    public bool Match(TalkerCriterion criterion) => Values.TryGetValue(criterion.Key, out var value)
        ? criterion.Match(has: true, value.Text, value.Number, vNum: value.Text is null)
        : criterion.Match(has: false);

    public bool Meets(TalkerGroup group)
    {
        foreach (var requirement in group.Requirements)
        {
            if (!Match(requirement))
                return false;
        }

        return true;
    }

    public void Clear() => Values.Clear();
}
