namespace Kelvo.Sim;

/// <summary>A unit that a hero puts into the world for a while. Its kills are the hero's. Most are a <see cref="Summon"/>.</summary>
public abstract class Minion(AbilitySlot? ability = null) : Unit
{
    protected const float Forever = float.PositiveInfinity;

    public HeroUnit Owner { get; private set; } = null!;

    /// <summary>The ability that made it, if one did.</summary>
    protected AbilitySlot? Source { get; } = ability;

    protected float DieAt { get; set; }
    protected virtual float CorpseTime => 1.5f;

    /// <summary>Its time is up, or whoever keeps it in the world is gone.</summary>
    protected virtual bool IsSpent => !Exists(Owner) || SimTime.Now >= DieAt;

    /// <summary>A hero's living summons of one kind, oldest first, in a rented list.</summary>
    public static RentedList<T> Living<T>(HeroUnit owner) where T : Minion
    {
        var living = RentedList<T>.Rent();
        foreach (var unit in All)
        {
            if (unit is T { IsAlive: true } summon && summon.Owner == owner)
                living.Add(summon);
        }
        return living;
    }

    public static int CountOf<T>(HeroUnit owner) where T : Minion
    {
        using var living = Living<T>(owner);
        return living.Count;
    }

    public static void DismissAll<T>(HeroUnit owner) where T : Minion
    {
        using var living = Living<T>(owner);
        foreach (var summon in living)
            summon.Expire();
    }

    /// <summary>A value of the ability that made it.</summary>
    public virtual float V(string key) => Source?.Value(key) ?? 0;

    /// <summary>Dies by nobody's hand.</summary>
    public void Expire() => Kill(default);

    public override void SimTick()
    {
        base.SimTick();
        if (!IsAlive)
            return;
        if (IsSpent)
            Expire();
        else
            Live();
    }

    /// <summary>Puts the unit on open ground, facing like its owner. False when its definition is unknown.</summary>
    protected bool Enter(string unitName, HeroUnit owner, Vector3 point, float lifetime) =>
        Place(unitName, owner, Kit.OpenGround(point), owner.Object.Rotation, lifetime);

    /// <summary>Puts the unit exactly there. False when its definition is unknown.</summary>
    protected bool Place(string unitName, HeroUnit owner, Vector3 position, Quaternion rotation, float lifetime)
    {
        if (GameData.Unit(unitName) is not { } def)
            return false;
        Owner = owner;
        DieAt = SimTime.Now + lifetime;
        new SceneObject(unitName, position, rotation).Add(this);
        InitUnit(def, owner.Team);
        return true;
    }

    /// <summary>Tells of every victim of the unit's attacks, before the blow can kill it.</summary>
    protected void OnEachHit(Action<Unit> handler) => AddModifier(new HitListener(handler), this, null, -1);

    /// <summary>One step of its life.</summary>
    protected virtual void Live() { }

    protected override void OnDeath(DamageInfo killingBlow)
    {
        ReleaseEffects();
        GameWorld.Despawn(Object, CorpseTime);
    }

    private sealed class HitListener(Action<Unit> handler) : KitPassive
    {
        public override void OnCreated() => ListenDamaged((victim, d, _) =>
        {
            if (d.Attacker == Parent && d is { IsAttack: true, Ability: null })
                handler(victim);
        });
    }
}
