using System.Reflection;

namespace Kelvo.Content;

/// <summary>The string literals of some assemblies, and where they go.</summary>
public sealed class CompiledCode
{
    public const BindingFlags Declared =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    private readonly Type[] types;

    public CompiledCode(params IEnumerable<Assembly> assemblies)
    {
        types = [.. assemblies.SelectMany(assembly => assembly.GetTypes())];
        Literals.UnionWith(types.SelectMany(InAttributes));
        foreach (var method in types.SelectMany(MethodsOf))
        {
            List<Instruction> body = [.. Instruction.Read(method)];
            Flow.Add(method, body);
            Literals.UnionWith(body.Select(step => step.Operand).OfType<string>().Select(text => new Literal(text, method.DeclaringType!)));
        }
    }

    public StringFlow Flow { get; } = new();

    public HashSet<Literal> Literals { get; } = [];

    public static IEnumerable<MethodBase> MethodsOf(Type type) =>
        type.GetMethods(Declared).Concat<MethodBase>(type.GetConstructors(Declared));

    /// <summary>The overloads of methods of a class that the content build cannot refer to, since it is built later.</summary>
    /// <exception cref="MissingMethodException">One was renamed, and nothing would be checked any more.</exception>
    public MethodInfo[] Methods(string type, params string[] names) => [.. names.SelectMany(name => Overloads(type, name))];

    private static IEnumerable<Literal> InAttributes(Type type) =>
        from attribute in type.CustomAttributes
        from argument in attribute.ConstructorArguments
        from single in argument.Value as IEnumerable<CustomAttributeTypedArgument> ?? [argument]
        where single.Value is string
        select new Literal((string)single.Value!, type);

    private MethodInfo[] Overloads(string type, string name)
    {
        MethodInfo[] found = [.. types.Where(each => each.Name == type).SelectMany(each => each.GetMethods(Declared))];
        return Array.FindAll(found, method => method.Name == name) is [_, ..] named ? named : throw new MissingMethodException(type, name);
    }
}
