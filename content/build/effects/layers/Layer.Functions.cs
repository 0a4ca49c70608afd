namespace Kelvo.Content;

// The clause for any function that has no clause of its own.
internal sealed partial class Layer
{
    private static readonly Dictionary<string, (string List, string Prefix)> FunctionLists = new()
    {
        ["prelude"] = ("m_PreEmissionOperators", "C_OP_"),
        ["initializer"] = ("m_Initializers", "C_INIT_"),
        ["operator"] = ("m_Operators", "C_OP_"),
        ["force"] = ("m_ForceGenerators", "C_OP_"),
        ["constraint"] = ("m_Constraints", "C_OP_"),
    };

    /// <summary>"use operator NAME key=value ...". Values stand as they are written: lengths do not grow with the figures.</summary>
    private void AddNamedFunctions()
    {
        foreach (var use in FindAll("use"))
        {
            if (!FunctionLists.TryGetValue(use.Next(), out var kind))
                throw new FormatException($"A function is used as one of: {string.Join(", ", FunctionLists.Keys)}.");

            var function = Add(kind.List, kind.Prefix + use.Next(), []);
            while (use.Left.Count > 0)
            {
                string[] setting = use.Next().Split('=', 2);
                function.Set(setting[0], setting.Length == 2 ? ValueOf(setting[1]) : throw new FormatException("Expected KEY=VALUE."));
            }
        }

        static Json ValueOf(string text) => text switch
        {
            ['(', ..] => Values.Numbers(text),
            [>= 'A' and <= 'Z', ..] => text,
            _ => Amount.Parse(text),
        };
    }
}
