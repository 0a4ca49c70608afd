namespace Kelvo.Sim;

// Items that restore health and mana, and the small conveniences.
internal sealed partial class BotItemUse
{
    /// <summary>How much of a consumable may go to waste, or must be missing beyond it.</summary>
    private const float Margin = 50;

    private const float Undisturbed = 3;

    private bool Healing => HasRegen("item_tango") || HasRegen("item_flask") || HasRegen("item_bottle");
    private bool HealthCritical => BotBrain.LowHealth(me) || InDanger;

    private HeroAttribute TreadsAttribute =>
        me.Def.PrimaryAttribute == HeroAttribute.All ? HeroAttribute.Strength : me.Def.PrimaryAttribute;

    private bool HasRegen(string item)
    {
        foreach (var modifier in me.Modifiers)
        {
            if (modifier is RegenModifier && modifier.Icon == item)
                return true;
        }

        return false;
    }

    /// <summary>Whether this much mana would pay for a spell that only lacks mana.</summary>
    private bool NeedsManaFor(float mana)
    {
        foreach (var slot in me.Abilities)
        {
            if (slot is { Level: > 0, Passive: false, CooldownLeft: <= 0 } && slot.ManaCost - me.Mana is > 0 and var lack && lack <= mana)
                return true;
        }

        return false;
    }

    private Wish FaerieFire()
    {
        bool threatened = Attacking || Retreating || Mode == BotMode.Evasive;
        return If(ClearsOut, Urgent) | If(me.HealthPct <= 9, threatened || me.HealthPct < 4 ? Urgent : Low);
    }

    /// <summary>Nobody buys a lotus back, so one that is not eaten would hold its slot for good.</summary>
    private Wish Lotus(float amount) => If(LateGame || me.MissingHealth > amount || NeedsManaFor(amount), Normal, me);

    private bool NeedsFlask(Item item)
    {
        if (Healing || brain.InFountain || Attacking || me.IsMagicImmune || attackers.Count > 0 || SinceDamaged < Undisturbed
            || brain.UnderEnemyTower(me.Position))
        {
            return false;
        }

        return me.HealthPct < 25 || me.Health < 150
            || me.MissingHealth > (item.Value("buff_duration") * (me.HealthRegen + item.Value("health_regen"))) - Margin;
    }

    private bool NeedsClarity(Item item) =>
        !HasRegen("item_clarity") && !brain.InFountain && !Attacking && !Retreating && attackers.Count == 0 && SinceDamaged >= Undisturbed
        && me.MissingMana >= (item.Value("buff_duration") * (me.ManaRegen + item.Value("mana_regen"))) + Margin;

    private Wish Tango(Item item)
    {
        float heal = item.Value("buff_duration") * item.Value("health_regen");
        if (me.MissingHealth < heal + (item.Value("buff_duration") * me.HealthRegen) + Margin || Healing || me.IsMagicImmune
            || Mode is BotMode.Attack or BotMode.DefendAlly or BotMode.Evasive or BotMode.Retreat
            || AttackersWithin(CloseRange) > 0 || BotBrain.IncomingDps(me) > 0)
        {
            return default;
        }

        var tree = item.Logic?.TreeNear(me.Position, me.MissingHealth > 3 * heal ? 800 : 400);
        return tree is null || brain.UnderEnemyTower(tree.Position) ? default : new Wish(Low, Tree: tree);
    }

    private Wish Stick(float restored) => restored <= 0
        ? default
        : If(me.MissingHealth > restored && HealthCritical, Urgent) | If(me.MissingMana > restored && NeedsManaFor(restored), Normal);

    private Wish Bottle(Item item)
    {
        if (attackers.Count > 0 || brain.TowerHitsMe || SinceDamaged < 2)
            return default;

        if (item.StoredRune is { } rune)
            return If(WantsRune(rune), Normal);

        if (item.Charges == 0 || HasRegen("item_bottle"))
            return default;

        float health = item.Value("health_restore");
        bool refilledAnyway = brain.InFountain && (me.MissingHealth > 0 || me.MissingMana > 0);
        return If(refilledAnyway || (me.MissingHealth > health && HealthCritical && !HasRegen("item_flask")), Urgent, me)
            | If(me.MissingHealth > 2 * health && me.MissingMana > 3 * item.Value("mana_restore"), Normal, me);
    }

    private bool WantsRune(RuneType rune) => rune switch
    {
        RuneType.DoubleDamage or RuneType.Illusion => Attacking,
        RuneType.Haste => Attacking || Retreating,
        RuneType.Invisibility => Retreating,
        RuneType.Regeneration => me.HealthPct + me.ManaPct < 100 || (Retreating && me.DistanceFrom(brain.Team.HomePoint) > 7000),
        _ => false,
    };

    private Wish Arcane(float amount, float radius)
    {
        float restored = 0;
        foreach (var ally in UnitCensus.Heroes)
            restored += ally.Team == me.Team && ally.IsAlive && me.DistanceTo(ally) <= radius ? MathF.Min(ally.MissingMana, amount) : 0;

        return If(restored > 2 * amount, Urgent) | If(me.ManaPct < 50, Normal);
    }

    /// <summary>Only on a creep within reach: on the way to one, cliffs may hide it again and again.</summary>
    private Wish Midas(Item item)
    {
        using var creeps = brain.EnemiesInRadius(me.Position, CastRange(item), TargetType.Creep);
        return On(creeps.Find(static creep => creep is CreepUnit && !UnitFilter.IsAncient(creep)), Normal);
    }
}
