namespace Kelvo.Client;

/// <summary>One ability slot of the own hero. It lives for as long as the hero's ability names stay the same.</summary>
public sealed class AbilityMirror(HeroMirror owner, int index, AbilityDef? def)
{
    public readonly HeroMirror Owner = owner;

    /// <summary>The slot that commands name.</summary>
    public readonly int Index = index;

    public readonly AbilityDef? Def = def;

    public int Level;
    public float ManaCost;
    public bool CanLearn;
    public AimShape Aim;

    /// <summary>With everything that lengthens the hero's casts.</summary>
    public float CastRange;

    public bool NeedsTarget;
    public bool AllowSelfTarget;
    public bool CanTargetAllies;

    /// <summary>The charges or another number for the button; -1 for none.</summary>
    public int Counter;

    public bool Visible;

    /// <summary>The button's place among the visible ones.</summary>
    public int Order;

    /// <summary>Whether the ability is toggled on.</summary>
    public bool Active;

    public bool Passive = def?.Passive ?? false;

    private Countdown cooldown;
    private float cooldownLength;

    public bool Learnable => Def?.Learnable ?? false;

    /// <summary>The hidden ability whose place on the panel this one takes for the moment.</summary>
    public AbilityMirror? Replaced
    {
        get
        {
            foreach (var other in Owner.Abilities)
            {
                if (Visible && other is { Visible: false, Def.Visible: true } && other.Order == Order)
                    return other;
            }
            return null;
        }
    }

    public float CooldownLeft => cooldown.Left;

    public float CooldownFraction => cooldownLength > 0 ? CooldownLeft / cooldownLength : 0;

    /// <summary>Takes the record over; true when the button has to be rebuilt.</summary>
    internal bool Apply(in AbilityState state)
    {
        bool changed = Mirror.Take(ref Level, state.Level);
        changed |= Mirror.Take(ref CanLearn, state.CanLearn);
        changed |= Mirror.Take(ref Visible, state.Visible);
        changed |= Mirror.Take(ref Order, state.Order);
        changed |= Mirror.Take(ref Passive, state.Passive);
        Aim = state.Aim;
        CastRange = state.CastRange;
        NeedsTarget = state.NeedsTarget;
        AllowSelfTarget = state.AllowSelfTarget;
        CanTargetAllies = state.CanTargetAllies;
        ManaCost = state.ManaCost;
        Counter = state.Counter;
        Active = state.Active;
        cooldown = new Countdown(state.CooldownLeft);
        cooldownLength = state.CooldownLength;
        return changed;
    }
}
