namespace Kelvo.Sim;

/// <summary>The behaviour of one ability or item: the questions and hooks through which a cast is driven.</summary>
public abstract partial class AbilityLogic : Behaviour
{
    /// <summary>Set right after construction, so constructors never see it.</summary>
    public AbilitySlot Slot = null!;

    /// <summary>The aim of the current cast; its length, up to 1, is the fraction of the range.</summary>
    public Vector3 AimVector;

    /// <summary>The unit target of the current cast; it keeps its value afterwards.</summary>
    public Unit? Target;

    /// <summary>The explicit world point of the current cast.</summary>
    public Vector3? AimWorld;

    /// <summary>The second direction of a vector-targeted cast, of unit length or zero.</summary>
    public Vector3 AimVectorDir;

    public bool AltCast;
    public bool Channeling;

    /// <summary>The hero, or null once the ability has been taken away from it.</summary>
    public HeroUnit? Caster => Slot.Removed ? null : Slot.Owner;

    /// <summary>The hero the slot belongs to, for hooks that only run while it has the ability (casting, thinking, upgrades).</summary>
    public HeroUnit Owner => Slot.Owner!;

    public AbilityDef Def => Slot.Def;

    public int Level => Slot.Level;

    public float CastRange => Slot.CastRange;

    /// <summary>An extra condition of readiness.</summary>
    public virtual bool CanCast => true;

    /// <summary>A passive ability that can be cast at this moment.</summary>
    public virtual bool ActiveNow => false;

    public virtual float HealthCost => 0;

    /// <summary>A number shown on the button; -1 for none.</summary>
    public virtual int Counter => -1;

    public virtual AimShape Aim => default;

    public virtual bool NeedsTarget => false;

    /// <summary>The range within which a plain tap picks an enemy; 0 for no tap targeting.</summary>
    public virtual float TapRange => 0;

    /// <summary>How far a tap looks for a target at least, also beyond the cast range. The client asks without a slot.</summary>
    public virtual float LeastPickRange => 0;

    /// <summary>Refuses the cast at its start with <see cref="CommandResult.CastError"/>.</summary>
    public virtual bool CastFiltered => false;

    /// <summary>
    /// Replaces the definition's cast animation. The prediction asks for this and the next two without a slot, so they must not need one.
    /// </summary>
    public virtual string? CastActivity => null;

    /// <summary>Replaces the definition's channel animation.</summary>
    public virtual string? ChannelActivity => null;

    public virtual float PlaybackRateOverride => 1;

    /// <summary>For how long the caster stands still after the cast point. The prediction asks for it without a hero.</summary>
    public virtual float HoldSeconds => 0;

    /// <summary>A cast without a cast point shows the definition's animation, as otherwise only a <see cref="CastActivity"/> is.</summary>
    public virtual bool ShowsInstantCast => false;

    /// <summary>False makes the cast free of mana, health cost and cooldown.</summary>
    public virtual bool PaysCost => true;

    public virtual bool AllowSelfTarget => false;

    public virtual bool CanTargetAllies => false;

    /// <summary>The behaviour checks spell block itself on impact, so the cast does not.</summary>
    public virtual bool SpellAbsorbOnHit => false;

    public virtual bool CastableWhileStunned => false;

    /// <summary>This ability can bring the hero back if it dies now.</summary>
    public virtual bool ReincarnateReady => false;

    private protected sealed override Unit? Actor => Slot.Owner;
    private protected sealed override AbilitySlot ActingAbility => Slot;

    /// <summary>Chooses a target when one is needed and none was given.</summary>
    public virtual Unit? PickTarget(Vector3 aim) => AllowSelfTarget ? Caster : null;

    public virtual bool TargetFilter(Unit target) => true;

    /// <summary>The cast range as it is defined, before anything that lengthens the owner's casts.</summary>
    public virtual float CastRangeFor(Unit? target) => V("AbilityCastRange");

    public virtual float CastRangeAt(Vector3 point, float standard) => standard;

    public virtual float CastPointOnCast(float standard) => standard;

    public virtual float CooldownOnCast(float standard) => standard;

    public virtual float ChannelTimeOnCast(float standard) => standard;

    /// <summary>Asked before a lethal blow; true postpones the death until <see cref="HeroUnit.FinishDeath"/>.</summary>
    public virtual bool TryDelayDeath(DamageInfo blow) => false;

    /// <summary>Starts the reincarnation and gives the seconds until the hero stands up.</summary>
    public virtual float Reincarnate() => 0;

    /// <summary>The level, a talent, the scepter or the shard changed.</summary>
    public virtual void OnUpgrade()
    {
    }

    /// <summary>The ability is being taken off the hero; <see cref="Caster"/> is still set.</summary>
    public virtual void OnRemoved()
    {
    }

    /// <summary>The cast point, or the turn towards the target, begins.</summary>
    public virtual void OnPhaseStart()
    {
    }

    /// <summary>The cast came to nothing: it was interrupted, lost its target or its mana, or was blocked.</summary>
    public virtual void OnPhaseInterrupted()
    {
    }

    /// <summary>The effect of the cast; everything has been paid.</summary>
    public virtual void OnSpellStart()
    {
    }

    /// <summary>Runs every step while the hero lives and the ability is learned or the item equipped.</summary>
    public virtual void Think()
    {
    }

    public virtual void OnOwnerDied(DamageInfo killingBlow)
    {
    }

    public virtual void OnOwnerRespawned()
    {
    }

    public virtual void OnToggle(bool on)
    {
    }

    public virtual void OnChannelThink()
    {
    }

    public virtual void OnChannelFinish(bool interrupted)
    {
    }

    /// <summary>Adds criteria to the line that announces a cast.</summary>
    public virtual void ModifyCriteria(SpeechQuery query)
    {
    }

    public sealed override float V(string key) => Def.Value(key, Slot.ValueLevel, Caster);

    public static int Sound(string name, Vector3 at, Unit? follow = null, Team? onlyTeam = null) => SimFx.Sound(name, at, follow, onlyTeam);

    public bool SpeakCustom(SpeechQuery query, SpeechTo to, float delay = 0) =>
        Caster is { } caster && Talker.Speak(caster, SpeechConcept.Custom, query, to, delay);

    /// <summary>Whom a targeted spell hits and who is credited with it, once a reflecting shield has had its say.</summary>
    public (Unit Hit, Unit Source) Reflect(Unit target)
    {
        for (int i = 0; i < target.Modifiers.Count; i++)
        {
            if (target.Modifiers[i] is ISpellMirror mirror && mirror.TryReflect(Caster))
                return (Owner, target);
        }

        return (target, Owner);
    }

    /// <summary>Forgets the explicit aim of the cast that has ended.</summary>
    public void ResetAim()
    {
        AimWorld = null;
        AltCast = false;
        AimVectorDir = Vector3.Zero;
    }

    /// <summary>Offers a targeted spell to its target's shields. Items, and spells that check on impact, do that themselves.</summary>
    internal bool IsBlocked() =>
        !Slot.IsItem && NeedsTarget && !SpellAbsorbOnHit && Owner.IsEnemy(Target) && Target.TriggerSpellAbsorb(Owner, Slot);
}
