namespace Kelvo.Sim;

/// <summary>A passive that acts on every attack of the hero or his illusions against an enemy with mana.</summary>
public abstract class ManaHunterPassive : KitAbility
{
    protected abstract void OnAttack(Unit attacker, Unit target);

    protected override void Subscribe() => ListenDamaged(OnAnyDamaged);

    private void OnAnyDamaged(Unit target, DamageInfo d, float amount)
    {
        if (!d.IsAttack || d.Attacker is not { } attacker || ((attacker as IllusionUnit)?.Owner ?? attacker) != Owner)
            return;
        if (target is { IsAlive: true, MaxMana: > 0, IsDebuffImmune: false } and not BuildingUnit && attacker.IsEnemy(target))
            OnAttack(attacker, target);
    }
}
