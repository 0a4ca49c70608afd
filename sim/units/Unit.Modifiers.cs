using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Kelvo.Sim;

// Applying, removing, finding and notifying modifiers.
public partial class Unit
{
    private TraitSet traits;
    private int motionMods;

    /// <summary>Oldest first. Changed only through <see cref="AddModifier"/> and <see cref="RemoveModifier"/>.</summary>
    public List<Modifier> Modifiers { get; } = [];

    public bool MotionControlled => motionMods > 0;

    /// <summary>
    /// Applies the modifier, or refreshes and returns the one of the same class and caster. Null when the unit is dead or immune.
    /// A negative duration is permanent. The result may already have left again: see <see cref="Modifier.IsAttached"/>.
    /// </summary>
    public T? AddModifier<T>(T m, Unit? caster, AbilitySlot? ability, float duration) where T : Modifier
    {
        if (!Accepts(m, caster, ability))
            return null;
        if (!m.AllowMultiple && FindExact(m.GetType(), caster, ability) is { } existing)
        {
            existing.Refresh(duration);
            return (T)existing;
        }

        duration = ScaledDuration(m, caster, duration);
        ulong before = StateListeners(m) ? StateMask : 0;
        m.Attach(this, caster, ability, duration);
        Modifiers.Add(m);
        traits.Include(m.Traits);
        if (m.MotionControlled)
            motionMods++;
        m.OnCreated();
        if (StateListeners(m))
            NotifyState(before);
        if (!m.IsAttached)
            return m;

        m.StartEffect();
        if (m.Hexed && this is HeroUnit hero)
            SpeechFeed.Hexed(hero, m.HexType);
        return m;
    }

    /// <summary>Adds a new <typeparamref name="T"/>, without allocating one when it is only a refresh. For auras.</summary>
    public T? AddOrRefresh<T>(Unit? caster, AbilitySlot? ability, float duration) where T : Modifier, new()
    {
        var existing = FindExact(typeof(T), caster, ability) as T;
        return AddModifier(existing is { AllowMultiple: false } ? existing : new T(), caster, ability, duration);
    }

    public void RemoveModifier(Modifier? m)
    {
        if (m is not { IsAttached: true } || m.Parent != this)
            return;
        bool watched = StateListeners(null);
        ulong before = watched ? StateMask : 0;
        Modifiers.Remove(m);
        traits = default;
        foreach (var other in Modifiers)
            traits.Include(other.Traits);
        if (m.MotionControlled)
            motionMods = Math.Max(0, motionMods - 1);
        m.Detach();
        if (watched)
            NotifyState(before);
    }

    /// <summary>Removes the modifiers that the flags reach and returns how many.</summary>
    public int Dispel(DispelFlags flags)
    {
        int removed = 0;
        foreach (var m in WalkModifiers())
        {
            if (!Reaches(flags, m))
                continue;
            m.RemovedByDispel = true;
            m.Destroy();
            removed++;
        }
        return removed;
    }

    /// <summary>Dispels debuffs.</summary>
    public void Dispel(bool strong) => Dispel(strong ? DispelFlags.Strong : DispelFlags.Debuffs);

    /// <summary>The oldest modifier of that class or a derived one, from that caster when one is given.</summary>
    public T? Find<T>(Unit? caster = null) where T : Modifier
    {
        foreach (var m in Modifiers)
        {
            if (m is T match && (caster is null || m.Caster == caster))
                return match;
        }
        return null;
    }

    public int Count<T>(Unit? caster = null) where T : Modifier
    {
        int count = 0;
        foreach (var m in Modifiers)
        {
            if (m is T && (caster is null || m.Caster == caster))
                count++;
        }
        return count;
    }

    public bool Has(Predicate<Modifier> predicate) => Modifiers.Exists(predicate);

    /// <summary>The modifiers that override a member, oldest first, for reading.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ModifierQuery With(ModifierTrait trait) => new(traits.Has(trait) ? Modifiers : null, trait);

    /// <summary>The modifiers that override a hook, newest first unless told otherwise; the hooks may change the list.</summary>
    public ModifierWalk Hooks(ModifierTrait hook, bool oldestFirst = false)
    {
        if (!traits.Has(hook))
            return default;
        var copy = RentedList<Modifier>.Rent();
        foreach (var m in With(hook))
            copy.Add(m);
        return new ModifierWalk(copy, oldestFirst);
    }

    /// <summary>All modifiers, newest first unless told otherwise; the loop may change the list.</summary>
    public ModifierWalk WalkModifiers(bool oldestFirst = false)
    {
        var copy = RentedList<Modifier>.Rent();
        copy.AddRange(CollectionsMarshal.AsSpan(Modifiers));
        return new ModifierWalk(copy, oldestFirst);
    }

    /// <summary>Tells the modifiers that the unit attacked or finished a cast.</summary>
    public void NotifyAction()
    {
        foreach (var m in Hooks(ModifierTrait.OnOwnerAction))
            m.OnOwnerAction();
    }

    /// <summary>Tells the modifiers one of the <see cref="OrderCode"/> numbers.</summary>
    public void NotifyOrder(int order)
    {
        foreach (var m in Hooks(ModifierTrait.OnParentOrder))
            m.OnParentOrder(order);
    }

    private static bool Reaches(DispelFlags flags, Modifier m)
    {
        if (m.PermanentAttribute || !flags.HasFlag(m.IsDebuff ? DispelFlags.Debuffs : DispelFlags.Buffs))
            return false;
        if (m.IsStunDebuff && !flags.HasFlag(DispelFlags.Stuns))
            return false;
        return flags.HasFlag(DispelFlags.IgnorePurgable) || m.IsPurgable
            || (flags.HasFlag(DispelFlags.PurgeException) && m.IsPurgeException);
    }

    private bool Accepts(Modifier m, Unit? caster, AbilitySlot? ability)
    {
        if (!IsAlive && !(m.PersistsThroughDeath && Exists(this)))
            return false;
        return !m.IsDebuff || m.PiercesDebuffImmunity || !IsImmuneTo(caster, ability);
    }

    private bool IsImmuneTo(Unit? source, AbilitySlot? ability) =>
        IsDebuffImmune && IsEnemy(source) && ability?.Def.PiercesDebuffImmunity != true;

    private Modifier? FindExact(Type modifierClass, Unit? caster, AbilitySlot? ability)
    {
        foreach (var m in Modifiers)
        {
            if (m.Caster == caster && m.GetType() == modifierClass && (!m.OnePerAbility || m.Ability?.Def == ability?.Def))
                return m;
        }
        return null;
    }

    private float ScaledDuration(Modifier m, Unit? caster, float duration)
    {
        if (duration <= 0 || caster is null)
            return duration;
        if (m.IsDebuff)
            duration *= MathF.Max(1, caster.Factor(ModifierTrait.DebuffAmpPct, static m => m.DebuffAmpPct));
        // Never below 0, which would mean permanent.
        if (m.AffectedByStatusResistance && IsEnemy(caster))
            duration *= MathF.Max(0, 1 - StatusResistance);
        return duration;
    }

    private void TickModifiers()
    {
        if (!AnyModifierDue())
            return;
        foreach (var m in WalkModifiers())
        {
            m.Tick();
            if (m.Expired)
                RemoveModifier(m);
        }
    }

    private bool AnyModifierDue()
    {
        float now = SimTime.Now;
        foreach (var m in CollectionsMarshal.AsSpan(Modifiers))
        {
            if (m.IsDue(now))
                return true;
        }
        return false;
    }
}
