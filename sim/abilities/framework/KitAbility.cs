namespace Kelvo.Sim;

/// <summary>The base of hero abilities: upkeep of passives and subscriptions, and short ways to apply effects.</summary>
public abstract class KitAbility : AbilityLogic
{
    private bool subscribed;

    /// <summary>The ability is still on a hero that exists. Anything that runs later than the cast asks this first.</summary>
    public bool HasCaster => Exists(Caster);

    protected float CastRange => V("AbilityCastRange");
    protected Vector3 Facing => Owner.Object.Forward;

    public sealed override void OnUpgrade()
    {
        if (!subscribed)
            Subscribe();
        subscribed = true;
        KeepPassives();
    }

    public override void OnOwnerRespawned() => KeepPassives();

    /// <summary>A value rounded to a whole number, halves to even.</summary>
    public int Whole(string key) => Maths.RoundEven(V(key));

    /// <summary>The enemy creatures around a point, in a rented list.</summary>
    public RentedList<Unit> Foes(Vector3 center, float radius) => Kit.Foes(Owner, center, radius);

    /// <summary>Applies or refreshes a modifier from the hero or another source. Null unless it is on the unit afterwards.</summary>
    public T? Apply<T>(Unit target, float duration, Unit? source = null) where T : Modifier, new() =>
        Slot.Removed ? null : IfAttached(target.AddOrRefresh<T>(source ?? Owner, Slot, duration));

    public T? Apply<T>(T modifier, Unit target, float duration, Unit? source = null) where T : Modifier =>
        Slot.Removed ? null : IfAttached(target.AddModifier(modifier, source ?? Owner, Slot, duration));

    /// <summary>Damage in the name of another source than the hero, as after a reflection.</summary>
    public float Damage(Unit target, float amount, DamageType type, Unit source) =>
        target.TakeDamage(new DamageInfo(source, Slot, amount, type));

    /// <summary>Runs once, when the ability is first learned.</summary>
    protected virtual void Subscribe() { }

    /// <summary>Runs after every upgrade and respawn.</summary>
    protected virtual void KeepPassives() { }

    /// <summary>This ability's permanent modifier on the hero, added anew when it has gone.</summary>
    protected T? Keep<T>() where T : Modifier, new() => Own<T>() ?? Apply<T>(Owner, -1);

    /// <summary>The modifier that the hero has put on itself.</summary>
    protected T? Own<T>() where T : Modifier => Owner.Find<T>(Owner);

    protected void Stun(Unit target, float duration, Unit? source = null) =>
        Apply(new StunModifier { IconName = Def.Name }, target, duration, source);

    protected void Announce(string criterion, float value) => SpeakCustom(Talker.Query().Set(criterion, value), SpeechTo.Nearby);

    /// <summary>Shows a companion ability in this one's place on the panel, or undoes that.</summary>
    protected void ShowCompanion(AbilitySlot? companion, bool shown)
    {
        if (companion is null)
            return;
        companion.Order = shown ? Slot.Order : Owner.Abilities.IndexOf(companion);
        companion.ShownOverride = shown ? true : null;
        Slot.ShownOverride = shown ? false : null;
    }

    protected void ListenDamaged(Action<Unit, DamageInfo, float> handler)
    {
        Unit.AnyDamaged += handler;
        UntilRemoved(() => Unit.AnyDamaged -= handler);
    }

    protected void ListenDied(Action<Unit, DamageInfo> handler)
    {
        Unit.AnyDied += handler;
        UntilRemoved(() => Unit.AnyDied -= handler);
    }

    private static T? IfAttached<T>(T? modifier) where T : Modifier => modifier is { IsAttached: true } ? modifier : null;
}
