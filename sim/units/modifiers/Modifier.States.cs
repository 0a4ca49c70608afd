namespace Kelvo.Sim;

// States that any one modifier switches on for its parent.
public partial class Modifier
{
    // Control

    public virtual bool Stunned => false;
    public virtual bool Rooted => false;
    public virtual bool Silenced => false;
    public virtual bool Muted => false;
    public virtual bool Disarmed => false;
    public virtual bool Hexed => false;
    public virtual bool Feared => false;
    public virtual bool PassivesDisabled => false;
    public virtual bool DisallowUpgrading => false;
    public virtual bool Lifted => false;

    /// <summary>The modifier moves the parent, which cannot walk meanwhile. Must not change while attached.</summary>
    public virtual bool MotionControlled => false;

    /// <summary>The unit the parent is forced to attack.</summary>
    public virtual Unit? TauntTarget => null;

    /// <summary>What a feared parent runs from; without it, the caster.</summary>
    public virtual Vector3? FearPoint => null;

    // Protection

    public virtual bool Invulnerable => false;
    public virtual bool MagicImmune => false;
    public virtual bool DebuffImmune => false;
    public virtual bool AttackImmune => false;
    public virtual bool Unslowable => false;
    public virtual bool Unselectable => false;
    public virtual bool OutOfGame => false;

    // Attacks

    public virtual bool CannotMiss => false;
    public virtual bool EvadeDisabled => false;
    public virtual bool BlockDisabled => false;

    // Sight

    public virtual bool Invisible => false;
    public virtual bool Revealed => false;
    public virtual bool TruesightImmune => false;

    /// <summary>The parent stays visible to that team through the fog.</summary>
    public virtual bool ProvidesFowPositionTo(Team viewer) => false;

    // Movement

    public virtual bool NoUnitCollision => false;
    public virtual bool FlyingPathing => false;
    public virtual bool TripleTurnSpeed => false;
}
