namespace Kelvo.Sim;

/// <summary>The base of hero abilities: upkeep of passives and subscriptions.</summary>
public abstract class KitAbility : AbilityLogic
{
    private bool subscribed;

    /// <summary>The ability is still on a hero that exists. Anything that runs later than the cast asks this first.</summary>
    public bool HasCaster => Exists(Caster);

    protected Vector3 Facing => Owner.Object.Forward;

    /// <summary>Where a spell along a line goes: towards its target or the aimed point, along the aim, or else straight ahead.</summary>
    protected Vector3 AimDirection
    {
        get
        {
            var aimed = Target?.Position ?? AimWorld;
            return Kit.Direction(aimed.HasValue ? aimed.Value - Owner.Position : AimVector, Facing);
        }
    }

    private protected sealed override bool MayApply => !Slot.Removed;

    public sealed override void OnUpgrade()
    {
        if (!subscribed)
            Subscribe();
        subscribed = true;
        KeepPassives();
        OnLevelChanged();
    }

    public override void OnOwnerRespawned() => KeepPassives();

    protected sealed override void ListenDamaged(Action<Unit, DamageInfo, float> handler) => base.ListenDamaged((victim, d, amount) =>
    {
        if (!Slot.IsBroken)
            handler(victim, d, amount);
    });

    /// <summary>Runs once, when the ability is first learned.</summary>
    protected virtual void Subscribe() { }

    /// <summary>Runs after every upgrade and respawn.</summary>
    protected virtual void KeepPassives() { }

    /// <summary>Runs after every upgrade: of the level, by a talent, by the scepter or the shard.</summary>
    protected virtual void OnLevelChanged() { }

    /// <summary>This ability's permanent modifier on the hero, added anew when it has gone.</summary>
    protected T? Keep<T>() where T : Modifier, new() => Own<T>() ?? Apply<T>(Owner, -1);

    /// <summary>The modifier that the hero has put on itself.</summary>
    protected T? Own<T>() where T : Modifier => Owner.Find<T>(Owner);

    protected void Announce(string criterion, float value) => SpeakCustom(Talker.Query().Set(criterion, value), SpeechTo.Nearby);
}
