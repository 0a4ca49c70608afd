namespace Kelvo.Sim;

// Call-backs on what happens to and around the parent.
public partial class Modifier
{
    // The parent attacks

    /// <summary>The wind-up begins; the place to mark the record.</summary>
    public virtual void OnPreAttack(AttackRecord r) { }

    /// <summary>The blow is struck or the projectile leaves.</summary>
    public virtual void OnAttackStart(AttackRecord r) { }

    public virtual void OnAttackLanded(AttackRecord r, float damage) { }

    /// <summary>The attack is over, however it ended; the record must not be kept.</summary>
    public virtual void OnAttackRecordDestroy(AttackRecord r) { }

    // The parent is hit

    public virtual void OnParentAttackStart(AttackRecord r) { }
    public virtual void OnParentAttacked(AttackRecord r, float damage) { }

    /// <summary>Returns what is left of the damage.</summary>
    public virtual float Absorb(DamageInfo d, float amount) => amount;

    /// <summary>Called before health is lost, also when nothing is left of the damage.</summary>
    public virtual void OnOwnerDamaged(DamageInfo d, float amount) { }

    public virtual void OnHealthGainRedirected(float amount) { }
    public virtual bool TryBlockSpell(Unit? caster) => false;
    public virtual bool ReflectSpell(Unit? caster, AbilitySlot? ability) => false;

    // The parent acts

    /// <summary>Receives one of the <see cref="OrderCode"/> numbers.</summary>
    public virtual void OnParentOrder(int order) { }

    /// <summary>The parent attacked or finished a cast.</summary>
    public virtual void OnOwnerAction() { }

    public virtual void OnOwnerSpentMana(float amount) { }
    public virtual void OnSpellAppliedSuccessfully(Unit target, AbilitySlot? ability) { }
    public virtual void OnParentTeleported() { }

    /// <summary>Must be true for <see cref="OnParentStateChanged"/> to be called.</summary>
    public virtual bool ListensStateChanged => false;

    public virtual void OnParentStateChanged() { }

    // Anywhere in the world

    public virtual void OnAbilityExecuted(Unit caster, AbilitySlot? ability, Unit? target) { }
    public virtual void OnUnitDied(Unit victim, DamageInfo killingBlow) { }
}
