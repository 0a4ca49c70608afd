using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Kelvo.Sim;

/// <summary>The modifiers of a unit that override one member, oldest first. For reads that leave the list alone.</summary>
public ref struct ModifierQuery
{
    private readonly ReadOnlySpan<Modifier> modifiers;
    private readonly ModifierTrait trait;
    private int index = -1;

    internal ModifierQuery(List<Modifier>? modifiers, ModifierTrait trait)
    {
        this.modifiers = CollectionsMarshal.AsSpan(modifiers);
        this.trait = trait;
    }

    public readonly Modifier Current => modifiers[index];

    public readonly ModifierQuery GetEnumerator() => this;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool MoveNext()
    {
        while (++index < modifiers.Length)
        {
            if (modifiers[index] is { } modifier && modifier.Traits.Has(trait) && !modifier.IsBroken)
                return true;
        }
        return false;
    }
}
