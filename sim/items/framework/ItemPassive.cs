namespace Kelvo.Sim;

/// <summary>The hidden, permanent modifier that an item gives its owner while it is equipped.</summary>
public class ItemPassive : Modifier
{
    public override bool IsHidden => true;
    public override bool IsPurgable => false;
    public override bool IsPurgeException => false;
    public override bool PermanentAttribute => true;
    public override bool AllowMultiple => true;
    public override bool PersistsThroughDeath => true;

    public Item? Item => Ability as Item;

    public bool IsIllusion => Parent is IllusionUnit;

    /// <summary>The item is off cooldown.</summary>
    public bool Ready => Item is { CooldownLeft: <= 0 };

    /// <summary>Whether on-hit effects apply to the unit.</summary>
    public static bool GoodTarget(Unit? target) =>
        target is { IsAlive: true, Invulnerable: false, OutOfGame: false } and not (BuildingUnit or WardUnit);

    public static bool PlayerOwned(Unit? unit) => unit is HeroUnit or IllusionUnit or CourierUnit or ISummonedUnit { Owner: not null };

    /// <summary>Applies a modifier or refreshes the caster's earlier one; null when the unit is dead or immune.</summary>
    public static T? Apply<T>(Unit? target, Unit? caster, AbilitySlot? ability, float duration)
        where T : Modifier, new() => target is { IsAlive: true } ? target.AddOrRefresh<T>(caster, ability, duration) : null;

    public void StartItemCooldown()
    {
        if (Item is { CooldownTotal: > 0 and var seconds } item)
        {
            item.StartSharedCooldown(seconds);
        }
    }
}
