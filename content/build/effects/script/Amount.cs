using System.Text.RegularExpressions;

namespace Kelvo.Content;

/// <summary>A number of a script: a constant, plus perhaps a multiple of one coordinate of a control point, as in "cp1.x*0.9-8".</summary>
internal readonly partial record struct Amount(float Constant, float Factor = 0, int Cp = 0, int Axis = 0)
{
    // A float input can only add a constant by remapping a range; control points that carry sizes stay far below this.
    private const float LargestInput = 16384;

    public bool IsConstant => Factor == 0;

    public static implicit operator Json(Amount amount) => amount.IsConstant
        ? amount.Constant
        : Nodes.Of(
            ("m_nType", "PF_TYPE_CONTROL_POINT_COMPONENT"), ("m_nControlPoint", amount.Cp), ("m_nVectorComponent", amount.Axis),
            ("m_nMapType", "PF_MAP_TYPE_REMAP"), ("m_flInput1", LargestInput),
            ("m_flOutput0", amount.Constant), ("m_flOutput1", amount.Constant + amount.Factor * LargestInput));

    public static Amount operator *(Amount amount, float by) =>
        amount with { Constant = amount.Constant * by, Factor = amount.Factor * by };

    public static Amount operator +(Amount a, Amount b) => a.IsConstant || b.IsConstant
        ? (a.IsConstant ? b : a) with { Constant = a.Constant + b.Constant }
        : throw new FormatException("A number can depend on one control point only.");

    /// <summary>Sums of products, without spaces; braces group.</summary>
    public static Amount Parse(string text)
    {
        var tokens = new Queue<string>(Token().Matches(text).Select(match => match.Value));
        var amount = Sum(tokens);
        return tokens.Count == 0 ? amount : throw new FormatException($"\"{text}\" is no number.");
    }

    /// <summary>A length, speed or acceleration: written in figure units, while control points carry game units.</summary>
    public static Amount Length(string text)
    {
        var amount = Parse(text);
        return amount with { Constant = amount.Constant * Figure.MatchScale };
    }

    public static float FixedLength(string text) => Length(text).Fixed();

    public static float Number(string text) => Parse(text).Fixed();

    public float Fixed() => IsConstant ? Constant : throw new FormatException("This number cannot come from a control point.");

    [GeneratedRegex(@"cp\d+\.[xyz]|\d+(\.\d+)?|.")]
    private static partial Regex Token();

    private static Amount Sum(Queue<string> tokens)
    {
        var sum = Product(tokens);
        while (tokens.TryPeek(out string? next) && next is "+" or "-")
        {
            float sign = tokens.Dequeue() == "+" ? 1 : -1;
            sum += Product(tokens) * sign;
        }
        return sum;
    }

    private static Amount Product(Queue<string> tokens)
    {
        var product = Operand(tokens);
        while (tokens.TryPeek(out string? next) && next is "*" or "/")
        {
            bool divides = tokens.Dequeue() == "/";
            var operand = Operand(tokens);
            if (divides)
                product *= 1 / operand.Fixed();
            else if (operand.IsConstant)
                product *= operand.Constant;
            else
                product = operand * product.Fixed();
        }
        return product;
    }

    private static Amount Operand(Queue<string> tokens)
    {
        tokens.TryDequeue(out string? token);
        switch (token)
        {
            case "-":
                return Operand(tokens) * -1;
            case "{":
                var inner = Sum(tokens);
                return tokens.TryDequeue(out string? closing) && closing == "}"
                    ? inner
                    : throw new FormatException("A brace is not closed.");
            case ['c', 'p', .. var cp, '.', var axis]:
                return new Amount(0, 1, int.Parse(cp), axis - 'x');
            default:
                return float.TryParse(token, out float value)
                    ? new Amount(value)
                    : throw new FormatException($"Expected a number at \"{token}\".");
        }
    }
}
