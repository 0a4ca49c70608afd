namespace Kelvo.Sim;

/// <summary>
/// The words that abilities, items, modifiers and lasting areas share. Each acts in the name of the behaviour's caster and ability,
/// unless it is given another source, as after a reflection. The target comes first.
/// </summary>
public abstract class Behaviour
{
    /// <summary>The shortest time between two thinks that a definition can ask for.</summary>
    private const float MinInterval = 0.03f;

    private Action? atRemoval;

    /// <summary>The unit in whose name the behaviour acts.</summary>
    private protected abstract Unit? Actor { get; }

    /// <summary>The ability or item that is credited with what it does.</summary>
    private protected abstract AbilitySlot? ActingAbility { get; }

    /// <summary>Starts effects in the name of the actor's side.</summary>
    protected Fx Fx => Actor?.Fx ?? Fx.OfNobody;

    /// <summary>False once the behaviour must put nothing more on anybody.</summary>
    private protected virtual bool MayApply => true;

    /// <summary>A value of the definition at the current level, with the owner's talents and upgrades.</summary>
    public abstract float V(string key);

    /// <summary>A value rounded to a whole number, halves to even.</summary>
    public int Whole(string key) => Maths.RoundEven(V(key));

    /// <summary>A value rounded down, as the spells of creeps take theirs.</summary>
    public float Floored(string key) => MathF.Floor(V(key));

    /// <summary>A value that says how much time lies between two thinks.</summary>
    public float IntervalOf(string key) => MathF.Max(MinInterval, V(key));

    /// <summary>Deals damage and gives the amount taken.</summary>
    public float Damage(Unit target, float amount, DamageType type, Unit? source = null) =>
        target.TakeDamage(new DamageInfo(source ?? Actor, ActingAbility, amount, type));

    /// <summary>Applies or refreshes a modifier; a negative duration is permanent. Null unless it is on the unit afterwards.</summary>
    public T? Apply<T>(Unit target, float duration, Unit? source = null) where T : Modifier, new() =>
        MayApply ? IfAttached(target.AddOrRefresh<T>(source ?? Actor, ActingAbility, duration)) : null;

    /// <inheritdoc cref="Apply{T}(Unit, float, Unit)"/>
    public T? Apply<T>(Unit target, T modifier, float duration, Unit? source = null) where T : Modifier =>
        MayApply ? IfAttached(target.AddModifier(modifier, source ?? Actor, ActingAbility, duration)) : null;

    public void Stun(Unit target, float duration, Unit? source = null) =>
        Apply(target, new StunModifier { IconName = ActingAbility?.Def.Name }, duration, source);

    /// <inheritdoc cref="Area.Foes"/>
    public RentedList<Unit> Foes(Vector3 center, float radius) =>
        Actor is { } actor ? Area.Foes(actor, center, radius) : RentedList<Unit>.Rent();

    /// <inheritdoc cref="Area.Allies"/>
    public RentedList<Unit> Allies(Vector3 center, float radius) =>
        Actor is { } actor ? Area.Allies(actor, center, radius) : RentedList<Unit>.Rent();

    /// <summary>Leaves something in the world; with a negative duration it stays until it ends itself.</summary>
    public T Leave<T>(T logic, Vector3 position, float duration = -1) where T : ThinkerLogic
    {
        ModifierThinker.Create(position, Actor, ActingAbility, logic, duration);
        return logic;
    }

    internal void DropSubscriptions()
    {
        var pending = atRemoval;
        atRemoval = null;
        pending?.Invoke();
    }

    /// <summary>Runs it when the ability is removed, the item unequipped, the modifier or the area gone, or the unit destroyed.</summary>
    protected void AtRemoval(Action undo) => atRemoval += undo;

    protected virtual void ListenDamaged(Action<Unit, DamageInfo, float> handler)
    {
        Unit.AnyDamaged += handler;
        AtRemoval(() => Unit.AnyDamaged -= handler);
    }

    protected void ListenDied(Action<Unit, DamageInfo> handler)
    {
        Unit.AnyDied += handler;
        AtRemoval(() => Unit.AnyDied -= handler);
    }

    private static T? IfAttached<T>(T? modifier) where T : Modifier => modifier is { IsAttached: true } ? modifier : null;
}
