namespace Kelvo.Sim;

/// <summary>
/// Registers a <see cref="NeutralAbility"/> for the named ability. Its constructor takes creep, definition and these arguments.
/// </summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class CreepSpellAttribute(string name, params object[] arguments) : BehaviourAttribute(name, arguments);

public abstract partial class NeutralAbility
{
    private static readonly Dictionary<string, (Type Type, CreepSpellAttribute Attribute)> Registry =
        TypeScan.Marked<NeutralAbility, CreepSpellAttribute>(typeof(NeutralAbility).Assembly).ToDictionary(entry => entry.Attribute.Name);

    public static bool Has(string name) => Registry.ContainsKey(name);

    /// <summary>A new, unattached ability; null when no class serves the definition, and the creep then goes without.</summary>
    public static NeutralAbility? Create(CreepUnit npc, AbilityDef? def) => def is not null && Registry.TryGetValue(def.Name, out var entry)
        ? (NeutralAbility?)Activator.CreateInstance(entry.Type, [npc, def, .. entry.Attribute.Arguments])
        : null;
}
