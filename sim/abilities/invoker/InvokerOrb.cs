namespace Kelvo.Sim;

/// <summary>One of the three orbs. A press queues it; its level feeds an attribute and the numbers of the spells.</summary>
[Ability("invoker_quas", 'Q')]
[Ability("invoker_wex", 'W')]
[Ability("invoker_exort", 'E')]
public sealed class InvokerOrb(char element) : KitAbility
{
    public char Element => element;
    public override bool CanCast => InvokerInvoke.Of(Caster) is not null;

    /// <summary>What the orb's levels add to its attribute.</summary>
    public float AttributeBonus => Slot.EffectiveLevel * element switch
    {
        'Q' => OrbV("strength_bonus"),
        'W' => OrbV("agility_bonus"),
        _ => OrbV("intelligence_bonus"),
    };

    /// <summary>A value at the orb's level with the scepter's, and 0 while it has none.</summary>
    public float OrbV(string key) => Slot.EffectiveLevel is > 0 and var level ? Def.Value(key, level, Owner) : 0;

    public override void OnSpellStart() => InvokerInvoke.Of(Owner)?.AddOrb(element);

    public override void OnRemoved() => InvokerOrbAttributes.Sync(Owner, leaving: this);

    protected override void OnLevelChanged() => InvokerOrbAttributes.Sync(Owner);
}

/// <summary>The small bonus of one queued orb.</summary>
public sealed class InvokerOrbInstance(InvokerOrb orb) : Modifier
{
    public char Element => orb.Element;
    public override bool AllowMultiple => true;
    public override bool PersistsThroughDeath => true;
    public override float HealthRegen => Element == 'Q' ? orb.OrbV("hp_regen_per_instance") : 0;
    public override float AttackSpeed => Element == 'W' ? orb.OrbV("attack_speed_per_instance") : 0;
    public override float MoveSpeedPct => Element == 'W' ? orb.OrbV("move_speed_per_instance") : 0;
    public override float BonusDamage => Element == 'E' ? orb.OrbV("bonus_damage_per_instance") : 0;
}

/// <summary>The attributes that the levels of all three orbs give.</summary>
public sealed class InvokerOrbAttributes : KitPassive
{
    private float str;
    private float agi;
    private float intel;

    public override float Str => str;
    public override float Agi => agi;
    public override float Int => intel;

    /// <summary>Adds the orbs up anew. The modifier belongs to no slot, so it must be told of an orb that is being taken away.</summary>
    public static void Sync(HeroUnit hero, InvokerOrb? leaving = null)
    {
        hero.KeepFractionBase();
        if (hero.AddOrRefresh<InvokerOrbAttributes>(hero, null, -1) is not { } sums)
            return;
        sums.str = BonusOf('Q');
        sums.agi = BonusOf('W');
        sums.intel = BonusOf('E');
        if (sums is { str: 0, agi: 0, intel: 0 })
            sums.Destroy();
        hero.KeepFractionBase();

        float BonusOf(char element) => InvokerInvoke.OrbOf(hero, element) is { } orb && orb != leaving ? orb.AttributeBonus : 0;
    }
}
