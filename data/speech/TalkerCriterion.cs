namespace Kelvo.Data;

/// <summary>A condition of a speech rule: a query key and comparisons such as "&gt;0.5, &lt;=1" that must all hold.</summary>
public sealed class TalkerCriterion(string key, string expr, float weight)
{
    private static readonly string[] Operators = ["<=", ">=", "!=", "<", ">"];

    public readonly string Key = key;
    public readonly string Expr = expr;
    public readonly float Weight = weight;

    private readonly Comparison[] comparisons = Array.ConvertAll(expr.Split(',', StringSplitOptions.TrimEntries), Parse);

    /// <summary>Whether a query's entry for <see cref="Key"/> passes: absent, a text, or the number <paramref name="v"/>.</summary>
    public bool Match(bool has, string? value = null, float v = 0, bool vNum = false)
    {
        foreach (var comparison in comparisons)
        {
            if (has ? !comparison.Passes(value, vNum ? v : null) : comparison.Operator != "!=")
                return false;
        }

        return true;
    }

    private static Comparison Parse(string piece)
    {
        string op = Array.Find(Operators, candidate => piece.StartsWith(candidate, StringComparison.Ordinal)) ?? "";
        string operand = piece[op.Length..].Trim();
        return new Comparison(op, operand, KV.TryNumber(operand, out float number) ? number : null);
    }

    private readonly record struct Comparison(string Operator, string Text, float? Number)
    {
        public bool Passes(string? text, float? number) => Operator switch
        {
            "<" => number < Number,
            ">" => number > Number,
            "<=" => number <= Number,
            ">=" => number >= Number,
            "!=" => !Same(text, number),
            _ => Same(text, number),
        };

        private bool Same(string? text, float? number) =>
            number is not null && Number is not null ? number == Number : Text.Equals(text, StringComparison.OrdinalIgnoreCase);
    }
}
