using System.Reflection;

namespace Kelvo.Sim;

/// <summary>Marks a static method without parameters that forgets a match's state. It must not rely on the order of such calls.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ClearAtWorldStartAttribute : Attribute;

/// <summary>The one list of everything a new world clears, so that a second match in a process plays like the first.</summary>
public static class WorldReset
{
    private const BindingFlags StaticMethods =
        BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly Action[] actions =
    [
        .. typeof(WorldReset).Assembly.GetTypes()
            .OrderBy(type => type.FullName, StringComparer.Ordinal)
            .SelectMany(type => type.GetMethods(StaticMethods))
            .Where(method => method.IsDefined(typeof(ClearAtWorldStartAttribute)))
            .Select(method => method.CreateDelegate<Action>()),
    ];

    public static void Run()
    {
        foreach (var clear in actions)
            clear();
    }
}
