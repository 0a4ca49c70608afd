namespace Kelvo.Client.Particles;

/// <summary>The names under which definitions ask for a function class.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
internal sealed class PClassAttribute(params string[] names) : Attribute
{
    public string[] Names => names;
}

/// <summary>Makes functions by name. It fills itself from the <see cref="PClassAttribute"/>s of this assembly.</summary>
public static class PRegistry
{
    private static readonly HashSet<string> reported = [];

    private static readonly Dictionary<string, Type> Classes = TypeScan.Marked<PFunction, PClassAttribute>(typeof(PRegistry).Assembly)
        .SelectMany(marked => marked.Attribute.Names, (marked, name) => (name, marked.Type))
        .ToDictionary();

    public static IReadOnlyCollection<string> Known => Classes.Keys;

    /// <param name="system">The path of the definition that asks, for the warning about an unknown name.</param>
    public static PFunction? Create(string? cls, string system)
    {
        if (cls is null)
            return null;

        if (!Classes.TryGetValue(cls, out var type))
        {
            if (reported.Add(cls))
                ParticleLog.Warn($"нет класса {cls} (первый раз: {system})");
            return null;
        }

        var function = (PFunction)Activator.CreateInstance(type)!;
        function.ClassName = cls;
        return function;
    }
}
