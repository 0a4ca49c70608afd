using System.Reflection;
using Kelvo.Sim;

namespace Kelvo.Content;

/// <summary>
/// Which values the simulation asks of which definition, read from its compiled code. A class asks its own definition through a method
/// named <c>V</c>. It speaks for the definitions that it is registered for, and so do its base classes and whatever it creates.
/// </summary>
public sealed class AskedValues
{
    private readonly Dictionary<Type, HashSet<Type>> helpers = [];
    private readonly Dictionary<string, HashSet<Type>> classes = [];

    /// <summary>Those of a definition's classes that are not reached through a class with variants.</summary>
    private readonly Dictionary<string, HashSet<Type>> certain = [];

    private readonly ILookup<Type, string> ownKeys;
    private readonly HashSet<string> statistics;

    /// <summary>The items that <see cref="ItemStats"/> knows by name, and the keys that count only for them.</summary>
    private readonly HashSet<string> particular;

    /// <summary>Keys that are asked of definitions found by name, which cannot be told from the code.</summary>
    private readonly HashSet<string> freeKeys;

    private AskedValues(Assembly simulation)
    {
        var flow = new StringFlow();
        Type[] types = [.. simulation.GetTypes(), typeof(AbilityDef)];
        foreach (var type in types)
            ReadType(type, flow);

        foreach (var type in types)
        {
            foreach (var registration in type.GetCustomAttributes<BehaviourAttribute>().Where(IsBehaviour))
            {
                classes[registration.Name] = WithHelpers(type, [], _ => true);
                certain[registration.Name] = WithHelpers(type, [], helper => !HasVariants(helper));
            }
        }

        var own = flow.Into(
            types.SelectMany(type => type.GetMethods(CompiledCode.Declared)).Where(method => method.Name == nameof(AbilityLogic.V)));
        var any =
            flow.Into(typeof(AbilityDef).GetMethods().Where(method => method.Name is nameof(AbilityDef.Value) or nameof(AbilityDef.Has)));
        any.UnionWith(own);
        HashSet<Type> registered = [.. classes.Values.SelectMany(served => served)];
        ownKeys = own.ToLookup(literal => literal.Owner, literal => literal.Text);
        var nested = typeof(ItemStats).GetNestedTypes(BindingFlags.NonPublic);
        statistics = [.. nested.Append(typeof(ItemStats)).SelectMany(type => ownKeys[type])];
        var nestedCode = nested.SelectMany(CompiledCode.MethodsOf).SelectMany(Instruction.Read);
        particular = [.. nestedCode.Select(step => step.Operand).OfType<string>().Except(CommonItemKeys)];
        freeKeys = [.. any.Where(literal => !own.Contains(literal) || !registered.Contains(literal.Owner)).Select(literal => literal.Text)];
    }

    public static AskedValues OfSimulation { get; } = new(typeof(AbilityLogic).Assembly);

    /// <summary>The keys that count for nearly every item that is carried.</summary>
    public IEnumerable<string> CommonItemKeys => ownKeys[typeof(ItemStats)];

    public bool HasClass(string definition) => classes.ContainsKey(definition);

    public IEnumerable<Request> By(string definition) =>
        from type in classes.GetValueOrDefault(definition, [])
        from key in ownKeys[type]
        select new Request(key, type, Sharers(definition, type));

    public bool Asks(string definition, string key) => classes.GetValueOrDefault(definition, []).Any(type => ownKeys[type].Contains(key));

    public bool MayRead(string definition, string key)
    {
        bool onlyForSome = definition.StartsWith(ItemDef.Prefix, StringComparison.Ordinal) && particular.Contains(key);
        return Asks(definition, key) || (onlyForSome ? particular.Contains(definition) : freeKeys.Contains(key));
    }

    /// <summary>
    /// Whether the value counts for any item that is carried, as "bonus_armor" does, and is not its class's own business.
    /// </summary>
    public bool IsItemStatistic(string item, string key) => statistics.Contains(key) && !Asks(item, key);

    private static bool IsBehaviour(BehaviourAttribute registration) => registration is not BotUsageAttribute;

    /// <summary>Whether the class is told by a flag or a kind which of several things it is.</summary>
    private static bool HasVariants(Type type) =>
        type.GetConstructors(CompiledCode.Declared).SelectMany(constructor => constructor.GetParameters())
        .Any(parameter => parameter.ParameterType == typeof(bool) || parameter.ParameterType.DeclaringType == type);

    private static Type Plain(Type type) => type.IsGenericType ? type.GetGenericTypeDefinition() : type;

    /// <summary>The type arguments that a generic class or method may create, as in <c>Apply&lt;Slow&gt;</c>.</summary>
    private static IEnumerable<Type> Creatable(Type[] parameters, Type[] arguments) => arguments.Where((_, index) =>
        parameters[index].GenericParameterAttributes.HasFlag(GenericParameterAttributes.DefaultConstructorConstraint));

    private static IEnumerable<Type> CreatedBy(Instruction instruction) => instruction.Operand switch
    {
        ConstructorInfo { DeclaringType: { } type } => [type, .. Creatable(Plain(type).GetGenericArguments(), type.GetGenericArguments())],
        MethodInfo { IsGenericMethod: true } method =>
            Creatable(method.GetGenericMethodDefinition().GetGenericArguments(), method.GetGenericArguments()),
        _ => [],
    };

    /// <summary>Which variant asks for a value is decided while the game runs, so there it is enough that one of them has it.</summary>
    private string[] Sharers(string definition, Type asker) => certain[definition].Contains(asker)
        ? [definition]
        : [.. classes.Where(served => served.Value.Contains(asker)).Select(served => served.Key)];

    private void ReadType(Type type, StringFlow flow)
    {
        // Lambdas and iterators are compiled into nested classes; a base class is among those whose constructor is called.
        helpers[type] = [.. type.GetNestedTypes(BindingFlags.NonPublic).Where(nested => nested.Name.StartsWith('<'))];
        foreach (var method in CompiledCode.MethodsOf(type))
        {
            List<Instruction> body = [.. Instruction.Read(method)];
            flow.Add(method, body);
            helpers[type].UnionWith(body.SelectMany(CreatedBy).Select(Plain));
        }
    }

    private HashSet<Type> WithHelpers(Type type, HashSet<Type> found, Func<Type, bool> follows)
    {
        if (helpers.TryGetValue(type, out var created) && follows(type) && found.Add(type))
        {
            foreach (var helper in created)
                WithHelpers(helper, found, follows);
        }

        return found;
    }

    /// <summary>A value that a class asks for, and the definitions of which at least one must write it.</summary>
    public sealed record Request(string Key, Type Asker, string[] Definitions);
}
