using System.Reflection;

namespace Kelvo.Sim;

/// <summary>Marks a static method without parameters that forgets a match's state. It must not rely on the order of such calls.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ClearAtWorldStartAttribute : Attribute;

/// <summary>Marks a static method without parameters that subscribes to static events for good. Nothing else calls it.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class SubscribeOnceAttribute : Attribute;

/// <summary>
/// Marks a static that a new world leaves alone because it cannot change how a match plays: a pool, a cache, a scratch buffer, a
/// setting of the process. On a class it speaks for all its statics.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Class)]
public sealed class SurvivesWorldAttribute : Attribute;

/// <summary>
/// The one list of everything a new world clears, so that a second match in a process plays like the first. Every static that changes
/// is either cleared from here or marked <see cref="SurvivesWorldAttribute"/>; a test sees to that. <see cref="MatchServer.Reset"/>
/// adds nothing to it: that only starts the players' bookkeeping over within a world.
/// </summary>
public static class WorldReset
{
    private const BindingFlags StaticMethods =
        BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly Action[] Clears = Marked<ClearAtWorldStartAttribute>();

    /// <summary>Listeners draw random numbers, so they join in a fixed order, and before any that lasts only for a match.</summary>
    static WorldReset()
    {
        foreach (var subscribe in Marked<SubscribeOnceAttribute>())
            subscribe();
    }

    public static void Run()
    {
        foreach (var clear in Clears)
            clear();
    }

    private static Action[] Marked<T>() where T : Attribute =>
    [
        .. typeof(WorldReset).Assembly.GetTypes()
            .OrderBy(type => type.FullName, StringComparer.Ordinal)
            .SelectMany(type => type.GetMethods(StaticMethods))
            .Where(method => method.IsDefined(typeof(T)))
            .Select(method => method.CreateDelegate<Action>()),
    ];
}
