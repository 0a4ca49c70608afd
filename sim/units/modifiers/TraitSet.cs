using System.Reflection;
using System.Runtime.CompilerServices;

namespace Kelvo.Sim;

/// <summary>
/// The members of <see cref="Modifier"/> that a class overrides. A typical modifier overrides three out of nearly two hundred, so a unit
/// that knows the union over its modifiers answers most reads with one bit test, and never has a cached value that could go stale.
/// </summary>
[InlineArray(Words)]
internal struct TraitSet
{
    public const int Capacity = Words * 64;

    private const int Words = 4;

    [SurvivesWorld]
    private static readonly Dictionary<Type, TraitSet> byClass = [];

    private ulong word;

    public static TraitSet Of(Type modifierClass)
    {
        if (!byClass.TryGetValue(modifierClass, out var set))
            byClass[modifierClass] = set = Scan(modifierClass);
        return set;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public readonly bool Has(ModifierTrait trait) => (this[(int)trait >> 6] & (1UL << (int)trait)) != 0;

    public void Include(in TraitSet other)
    {
        for (int i = 0; i < Words; i++)
            this[i] |= other[i];
    }

    private static TraitSet Scan(Type modifierClass)
    {
        if (modifierClass == typeof(Modifier))
            return default;

        var set = Of(modifierClass.BaseType!);
        foreach (var method in modifierClass.GetMethods(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly))
        {
            bool overrides = method.GetBaseDefinition().DeclaringType == typeof(Modifier);
            if (overrides && Enum.TryParse(method.Name.Replace("get_", ""), out ModifierTrait trait))
                set[(int)trait >> 6] |= 1UL << (int)trait;
        }

        return set;
    }
}
