using System.Text.RegularExpressions;

namespace Kelvo.Engine;

/// <summary>A value that depends on the phase of a clip, 0 to 1, and on whether the bone is a right one.</summary>
internal delegate float Wave(float phase, bool right);

/// <summary>
/// Reads formulas like "5+3sin(2p-.9)". t is the phase, p is 2πt, g is p on the left side and p + π on the right; there are sin, cos,
/// up (negative values become 0) and the four operations, and a product needs no sign.
/// </summary>
internal sealed partial class Formula
{
    private readonly Queue<string> tokens;

    private Formula(string text) => tokens = new(TokenPattern().Matches(text).Select(match => match.Value));

    private string Next => tokens.TryPeek(out string? token) ? token : "";

    public static Wave Parse(string text)
    {
        var formula = new Formula(text);
        var wave = formula.Sum();
        return formula.Next == "" ? wave : throw new FormatException($"Unexpected \"{formula.Next}\" in \"{text}\".");
    }

    [GeneratedRegex(@"[\d.]+|sin|cos|up|\S")]
    private static partial Regex TokenPattern();

    private bool Take(string token) => Next == token && tokens.TryDequeue(out _);

    private Wave Sum()
    {
        var sum = Next == "-" ? (_, _) => 0 : Product();
        while (Next is "+" or "-")
        {
            var before = sum;
            int sign = tokens.Dequeue() == "+" ? 1 : -1;
            var term = Product();
            sum = (t, right) => before(t, right) + sign * term(t, right);
        }

        return sum;
    }

    private Wave Product()
    {
        var product = Factor();
        while (Next is not ("" or "+" or "-" or ")"))
        {
            var before = product;
            bool divides = !Take("*") && Take("/");
            var factor = Factor();
            product = (t, right) => divides ? before(t, right) / factor(t, right) : before(t, right) * factor(t, right);
        }

        return product;
    }

    private Wave Factor() => (tokens.TryDequeue(out string? token) ? token : "") switch
    {
        "t" => (t, _) => t,
        "p" => (t, _) => MathF.Tau * t,
        "g" => (t, right) => MathF.Tau * t + (right ? MathF.PI : 0),
        "sin" => Call(MathF.Sin),
        "cos" => Call(MathF.Cos),
        "up" => Call(value => Math.Max(0, value)),
        "(" => Bracketed(),
        var other => float.TryParse(other, out float number)
            ? (_, _) => number
            : throw new FormatException($"A value is missing at \"{other}\"."),
    };

    private Wave Call(Func<float, float> function)
    {
        var argument = Factor();
        return (t, right) => function(argument(t, right));
    }

    private Wave Bracketed()
    {
        var inner = Sum();
        return Take(")") ? inner : throw new FormatException("A bracket is not closed.");
    }
}
