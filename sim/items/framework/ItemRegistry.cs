namespace Kelvo.Sim;

/// <summary>Registers an <see cref="ItemLogic"/> as the behaviour of the named item.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class ItemBehaviourAttribute(string name, params object[] arguments) : BehaviourAttribute(name, arguments);

/// <summary>Registers a <see cref="Modifier"/> as all that the named item does: its owner carries it while the item is equipped.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class PassiveItemAttribute(string name, params object[] arguments) : BehaviourAttribute(name, arguments);

/// <summary>
/// Maps item names to the classes marked with <see cref="ItemBehaviourAttribute"/> or <see cref="PassiveItemAttribute"/>.
/// </summary>
internal static class ItemRegistry
{
    public static readonly Dictionary<string, Func<ItemLogic>> Factories = Scan();

    private static Dictionary<string, Func<ItemLogic>> Scan()
    {
        var assembly = typeof(ItemRegistry).Assembly;
        var found = new Dictionary<string, Func<ItemLogic>>();
        foreach (var (type, attribute) in TypeScan.Marked<ItemLogic, ItemBehaviourAttribute>(assembly))
            found.Add(attribute.Name, () => attribute.Construct<ItemLogic>(type));

        foreach (var (type, attribute) in TypeScan.Marked<Modifier, PassiveItemAttribute>(assembly))
            found.Add(attribute.Name, () => new PassiveItemLogic(() => attribute.Construct<Modifier>(type)));

        return found;
    }
}
