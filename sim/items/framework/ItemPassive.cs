namespace Kelvo.Sim;

/// <summary>The hidden, permanent modifier that an item gives its owner while it is equipped.</summary>
public class ItemPassive : ItemMarker
{
    public override bool PermanentAttribute => true;
    public override bool AllowMultiple => true;
    public override bool PersistsThroughDeath => true;

    public bool IsIllusion => Parent is IllusionUnit;

    /// <summary>The item is off cooldown.</summary>
    public bool Ready => Item is { CooldownLeft: <= 0 };

    /// <summary>Whether on-hit effects apply to the unit.</summary>
    public static bool GoodTarget(Unit? target) =>
        target is { IsAlive: true, Invulnerable: false, OutOfGame: false } and not (BuildingUnit or WardUnit);

    public static bool PlayerOwned(Unit? unit) => unit is HeroUnit or IllusionUnit or CourierUnit or ISummonedUnit { Owner: not null };

    public void StartItemCooldown()
    {
        if (Item is { CooldownTotal: > 0 and var seconds } item)
            item.StartSharedCooldown(seconds);
    }

    /// <summary>Marks the attack for one kind of proc; false when another passive already has.</summary>
    protected static bool Claim(AttackRecord attack, ProcFlags kind)
    {
        bool free = (attack.Procs & kind) == 0;
        attack.Procs |= kind;
        return free;
    }

    /// <summary>An enemy that is neither a building nor a ward.</summary>
    protected bool IsEnemyFighter(Unit target) => Parent.IsEnemy(target) && target is not (BuildingUnit or WardUnit);

    /// <summary>A living enemy on which a magical proc takes hold.</summary>
    protected bool CanBewitch(Unit target) =>
        target is { IsAlive: true, IsMagicImmune: false, OutOfGame: false } and not BuildingUnit && Parent.IsEnemy(target);
}
