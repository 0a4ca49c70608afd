namespace Kelvo.Sim;

/// <summary>A shield that takes damage in its parent's place until it is used up.</summary>
public abstract class BarrierModifier : Modifier
{
    public float Left;

    public override string? Icon => Ability?.Def.Name;
    public override float BarrierLeft => Left;

    /// <summary>The kind of damage that it stops; null for all.</summary>
    protected abstract DamageType? Stops { get; }

    protected virtual bool EndsWhenUsedUp => true;

    public override float Absorb(DamageInfo d, float amount)
    {
        if (Left <= 0 || (Stops is { } type && type != d.Type))
            return amount;

        float taken = Math.Min(Left, amount);
        Left -= taken;
        if (Left <= 0 && EndsWhenUsedUp)
            Destroy();

        return amount - taken;
    }
}
