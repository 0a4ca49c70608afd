using System.Runtime.CompilerServices;

namespace Kelvo.Sim;

// The ways in which one member of all modifiers is combined. Each takes the member's trait and a static lambda that reads it.
public partial class Unit
{
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Any(ModifierTrait trait, Func<Modifier, bool> read) => traits.Has(trait) && First(trait, read) is not null;

    public Modifier? First(ModifierTrait trait, Func<Modifier, bool> matches)
    {
        foreach (var m in With(trait))
        {
            if (matches(m))
                return m;
        }
        return null;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public float Sum(ModifierTrait trait, Func<Modifier, float> read)
    {
        float sum = 0;
        foreach (var m in With(trait))
            sum += read(m);
        return sum;
    }

    public float Sum<T>(ModifierTrait trait, T argument, Func<Modifier, T, float> read)
    {
        float sum = 0;
        foreach (var m in With(trait))
            sum += read(m, argument);
        return sum;
    }

    /// <summary>The largest value, at least 0.</summary>
    public float Largest(ModifierTrait trait, Func<Modifier, float> read)
    {
        float largest = 0;
        foreach (var m in With(trait))
            largest = MathF.Max(largest, read(m));
        return largest;
    }

    /// <summary>Percentages that add up, as a factor.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private float Factor(ModifierTrait trait, Func<Modifier, float> read) => traits.Has(trait) ? 1 + Sum(trait, read) / 100 : 1;

    /// <summary>Percentages that multiply, as a factor.</summary>
    private float Product(ModifierTrait trait, Func<Modifier, float> read)
    {
        float product = 1;
        foreach (var m in With(trait))
            product *= 1 + read(m) / 100;
        return product;
    }

    /// <summary>The fraction left after each percentage has taken its share of the rest.</summary>
    private float Remainder(ModifierTrait trait, Func<Modifier, float> read)
    {
        float left = 1;
        foreach (var m in With(trait))
            left *= 1 - read(m) / 100;
        return left;
    }

    private float? FirstPositive(ModifierTrait trait, Func<Modifier, float> read)
    {
        foreach (var m in With(trait))
        {
            if (read(m) is > 0 and var value)
                return value;
        }
        return null;
    }

    private float? LastPositive(ModifierTrait trait, Func<Modifier, float> read)
    {
        float? last = null;
        foreach (var m in With(trait))
        {
            if (read(m) is > 0 and var value)
                last = value;
        }
        return last;
    }
}
