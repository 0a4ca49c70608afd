namespace Kelvo.Sim;

/// <summary>
/// One effect on one unit: a buff, a debuff, a passive, a shield. Every query has a neutral default, so a subclass overrides only what it
/// changes. Units store nothing of it; they ask their modifiers on every read.
/// </summary>
public partial class Modifier : Behaviour
{
    /// <summary>Keeps rounding late in a match from postponing a think by a step, or dropping the one that falls on the expiry.</summary>
    private const float ThinkTolerance = 0.001f;

    public int Stacks;

    /// <summary>An effect the subclass created for itself; released with the modifier.</summary>
    public int Effect;

    internal readonly TraitSet Traits;

    private bool breakable;
    private int ownEffect;
    private double lastThink;

    public Modifier() => Traits = TraitSet.Of(GetType());

    /// <summary>The carrier; stays set after removal.</summary>
    public Unit Parent { get; set; } = null!;

    public Unit? Caster { get; set; }
    public AbilitySlot? Ability { get; set; }
    public float StartTime { get; set; }
    public float EndTime { get; set; } = float.PositiveInfinity;

    /// <summary>Lets <see cref="OnDestroy"/> tell a dispel from an expiry.</summary>
    public bool RemovedByDispel { get; set; }

    /// <summary>The modifier is on its parent now.</summary>
    public bool IsAttached { get; private set; }

    public float Duration => EndTime - StartTime;
    public float Remaining => MathF.Max(0, EndTime - SimTime.Now);
    public bool Expired => SimTime.Now >= EndTime;
    public bool IsPermanent => float.IsPositiveInfinity(EndTime);

    /// <summary>Several of this class from one caster may sit on a unit; otherwise applying it again refreshes the old one.</summary>
    public virtual bool AllowMultiple => false;

    /// <summary>Several abilities use this class, each with its own strength; only an effect of the same ability is refreshed.</summary>
    public virtual bool OnePerAbility => false;

    public virtual bool PersistsThroughDeath => false;
    public virtual bool PiercesDebuffImmunity => false;
    public virtual bool AffectedByStatusResistance => IsDebuff;

    /// <summary>Seconds between calls of <see cref="OnThink"/>; never when not positive.</summary>
    public virtual float ThinkInterval => -1;

    /// <summary>A new modifier for an illusion of the parent, or null when illusions go without.</summary>
    public virtual Modifier? DuplicateForIllusion => null;

    /// <summary>What a passive ability gives its own hero for good counts for nothing during a break.</summary>
    internal bool IsBroken => breakable && Parent.PassivesDisabled;

    private protected sealed override Unit? Actor => Caster;
    private protected sealed override AbilitySlot? ActingAbility => Ability;

    public virtual void OnCreated() { }
    public virtual void OnRefresh() { }
    public virtual void OnThink() { }
    public virtual void OnDestroy() { }

    /// <summary>A value of the ability at its level, at least the first, with its owner's talents and upgrades.</summary>
    public sealed override float V(string key) =>
        Ability is null ? 0 : Ability.Def.Value(key, Math.Max(1, Ability.Level), Ability.Owner);

    /// <summary>Ends the modifier this many seconds from now; never when negative.</summary>
    public void SetDuration(float duration) => EndTime = duration < 0 ? float.PositiveInfinity : SimTime.Now + duration;

    public virtual void Refresh(float duration)
    {
        StartTime = SimTime.Now;
        SetDuration(duration);
        OnRefresh();
    }

    public void Rebind(Unit? caster, AbilitySlot? ability)
    {
        Caster = caster;
        Ability = ability;
    }

    /// <summary>Takes the modifier off its parent.</summary>
    public void Destroy() => Parent?.RemoveModifier(this);

    internal void Attach(Unit parent, Unit? caster, AbilitySlot? ability, float duration)
    {
        Parent = parent;
        Rebind(caster, ability);
        breakable = this is KitPassive or KitCounter && ability is { Def.Passive: true } && ability.Owner == parent;
        IsAttached = true;
        StartTime = SimTime.Now;
        SetDuration(duration);
        RestartThinking();
    }

    /// <summary>The next think comes a whole interval from now.</summary>
    internal void RestartThinking() => lastThink = SimTime.Now;

    /// <summary>Whether this step has a think or the expiry in store.</summary>
    internal bool IsDue(float now) => now >= EndTime || (Traits.Has(ModifierTrait.ThinkInterval) && ShouldThink(now, ThinkInterval));

    internal void Tick()
    {
        float interval = ThinkInterval;
        if (interval <= 0)
        {
            RestartThinking();
        }
        else if (ShouldThink(SimTime.Now, interval))
        {
            lastThink += interval;
            OnThink();
        }
    }

    internal void StartEffect()
    {
        if (ownEffect == 0 && EffectName is { } name)
            ownEffect = Fx.On(name, Parent, EffectOverhead ? SimFx.Overhead : null);
    }

    internal void Detach()
    {
        IsAttached = false;
        try
        {
            OnDestroy();
        }
        finally
        {
            DropSubscriptions();
            ReleaseEffects();
        }
    }

    internal virtual bool Shows(int effect) => effect == Effect || effect == ownEffect;

    internal void ReleaseEffects()
    {
        Fx.Release(ref Effect);
        Fx.Release(ref ownEffect);
    }

    private bool ShouldThink(float now, float interval) => now >= lastThink + interval - ThinkTolerance;
}
