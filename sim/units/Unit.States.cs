namespace Kelvo.Sim;

// Yes-or-no states, derived from the modifiers on every read.
public partial class Unit
{
    /// <summary>The bits of <see cref="StateMask"/>. Their numbers are fixed; those left out belong to no state.</summary>
    private static readonly (int Bit, ModifierTrait Trait, Func<Modifier, bool> Read)[] StateBits =
    [
        (0, ModifierTrait.Rooted, static m => m.Rooted),
        (1, ModifierTrait.Disarmed, static m => m.Disarmed),
        (2, ModifierTrait.AttackImmune, static m => m.AttackImmune),
        (3, ModifierTrait.Silenced, static m => m.Silenced),
        (4, ModifierTrait.Muted, static m => m.Muted),
        (5, ModifierTrait.Stunned, static m => m.Stunned),
        (6, ModifierTrait.Hexed, static m => m.Hexed),
        (7, ModifierTrait.Invisible, static m => m.Invisible),
        (8, ModifierTrait.Invulnerable, static m => m.Invulnerable),
        (9, ModifierTrait.MagicImmune, static m => m.MagicImmune),
        (12, ModifierTrait.BlockDisabled, static m => m.BlockDisabled),
        (13, ModifierTrait.EvadeDisabled, static m => m.EvadeDisabled),
        (14, ModifierTrait.Unselectable, static m => m.Unselectable),
        (17, ModifierTrait.CannotMiss, static m => m.CannotMiss),
        (23, ModifierTrait.NoHealthBar, static m => m.NoHealthBar),
        (27, ModifierTrait.NoUnitCollision, static m => m.NoUnitCollision),
        (30, ModifierTrait.PassivesDisabled, static m => m.PassivesDisabled),
        (33, ModifierTrait.OutOfGame, static m => m.OutOfGame),
        (35, ModifierTrait.FlyingPathing, static m => m.FlyingPathing),
        (36, ModifierTrait.TruesightImmune, static m => m.TruesightImmune),
        (44, ModifierTrait.Unslowable, static m => m.Unslowable),
        (47, ModifierTrait.Feared, static m => m.Feared),
        (48, ModifierTrait.TauntTarget, static m => m.TauntTarget is not null),
        (56, ModifierTrait.DebuffImmune, static m => m.DebuffImmune),
    ];

    private bool invulnerable;

    public bool IsStunned => Any(ModifierTrait.Stunned, static m => m.Stunned);
    public bool IsHexed => Any(ModifierTrait.Hexed, static m => m.Hexed);
    public bool IsRooted => Any(ModifierTrait.Rooted, static m => m.Rooted);
    public bool IsFeared => Any(ModifierTrait.Feared, static m => m.Feared);
    public bool IsMuted => Any(ModifierTrait.Muted, static m => m.Muted) || IsHexed;
    public bool IsDisarmed => Any(ModifierTrait.Disarmed, static m => m.Disarmed) || IsHexed;
    public bool IsSilenced => Any(ModifierTrait.Silenced, static m => m.Silenced) || IsHexed;
    public bool IsMagicImmune => Any(ModifierTrait.MagicImmune, static m => m.MagicImmune);
    public bool IsDebuffImmune => Any(ModifierTrait.DebuffImmune, static m => m.DebuffImmune) || IsMagicImmune;
    public bool PassivesDisabled => Any(ModifierTrait.PassivesDisabled, static m => m.PassivesDisabled);
    public bool Unslowable => Any(ModifierTrait.Unslowable, static m => m.Unslowable);
    public bool TruesightImmune => Any(ModifierTrait.TruesightImmune, static m => m.TruesightImmune);
    public bool CannotMiss => Any(ModifierTrait.CannotMiss, static m => m.CannotMiss);
    public bool EvadeDisabled => Any(ModifierTrait.EvadeDisabled, static m => m.EvadeDisabled);
    public bool BlockDisabled => Any(ModifierTrait.BlockDisabled, static m => m.BlockDisabled);
    public bool AttackImmune => Any(ModifierTrait.AttackImmune, static m => m.AttackImmune);
    public bool OutOfGame => Any(ModifierTrait.OutOfGame, static m => m.OutOfGame);

    /// <summary>True also while a push or a leap carries the unit: whom it strikes stands exactly in the way.</summary>
    public virtual bool NoUnitCollision =>
        MotionControlled || Any(ModifierTrait.NoUnitCollision, static m => m.NoUnitCollision);

    public bool FlyingPathing => Any(ModifierTrait.FlyingPathing, static m => m.FlyingPathing);
    public bool Lifted => Any(ModifierTrait.Lifted, static m => m.Lifted);

    /// <summary>The setter is the unit's own switch, beside the modifiers.</summary>
    public bool Invulnerable
    {
        get => invulnerable || Any(ModifierTrait.Invulnerable, static m => m.Invulnerable);
        set => invulnerable = value;
    }

    public virtual bool Untargetable => Any(ModifierTrait.Unselectable, static m => m.Unselectable) || OutOfGame;

    public virtual bool Invisible =>
        Any(ModifierTrait.Invisible, static m => m.Invisible) && !Any(ModifierTrait.Revealed, static m => m.Revealed);

    /// <summary>The living unit this one is forced to attack.</summary>
    public Unit? TauntedBy
    {
        get
        {
            foreach (var m in With(ModifierTrait.TauntTarget))
            {
                if (m.TauntTarget is { IsAlive: true } taunter)
                    return taunter;
            }
            return null;
        }
    }

    public Unit? FearSource => First(ModifierTrait.Feared, static m => m.Feared)?.Caster;
    public Vector3? FearPoint => First(ModifierTrait.Feared, static m => m.Feared && m.FearPoint.HasValue)?.FearPoint;

    /// <summary>The states exactly as the modifiers report them, one bit each: a hex sets its own bit only.</summary>
    public ulong StateMask
    {
        get
        {
            ulong mask = 0;
            foreach (var (bit, trait, read) in StateBits)
            {
                if (Any(trait, read))
                    mask |= 1UL << bit;
            }
            return mask;
        }
    }

    /// <summary>Whether that team is shown the unit's position through the fog.</summary>
    public bool FowPositionFor(Team viewer)
    {
        foreach (var m in With(ModifierTrait.ProvidesFowPositionTo))
        {
            if (m.ProvidesFowPositionTo(viewer))
                return true;
        }
        return false;
    }

    public bool StateListeners(Modifier? extra) =>
        extra is { ListensStateChanged: true } || Any(ModifierTrait.ListensStateChanged, static m => m.ListensStateChanged);

    /// <summary>Tells the modifiers when the state mask is no longer the given one.</summary>
    public void NotifyState(ulong before)
    {
        if (StateMask == before)
            return;
        foreach (var m in Hooks(ModifierTrait.OnParentStateChanged))
            m.OnParentStateChanged();
    }
}
