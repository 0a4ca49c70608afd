using System.Reflection;

namespace Kelvo.Platform;

/// <summary>Lets a registry fill itself from the classes of an assembly, always in the same order.</summary>
public static class TypeScan
{
    /// <summary>Every class that derives from <typeparamref name="TBase"/> and is not abstract.</summary>
    public static IEnumerable<Type> Implementations<TBase>(Assembly assembly) => assembly.GetTypes()
        .Where(type => !type.IsAbstract && !type.ContainsGenericParameters && type.IsAssignableTo(typeof(TBase)))
        .OrderBy(type => type.FullName, StringComparer.Ordinal);

    /// <summary>Each implementation once for every <typeparamref name="TAttribute"/> that it carries itself.</summary>
    public static IEnumerable<(Type Type, TAttribute Attribute)> Marked<TBase, TAttribute>(Assembly assembly)
        where TAttribute : Attribute =>
        from type in Implementations<TBase>(assembly)
        from attribute in type.GetCustomAttributes<TAttribute>(inherit: false)
        select (type, attribute);

    /// <summary>A function that calls the type's parameterless constructor.</summary>
    public static Func<TBase> Factory<TBase>(Type type) => () => (TBase)Activator.CreateInstance(type, nonPublic: true)!;

    /// <summary>One new instance of every implementation.</summary>
    public static IEnumerable<TBase> Instances<TBase>(Assembly assembly) =>
        Implementations<TBase>(assembly).Select(type => Factory<TBase>(type)());
}
