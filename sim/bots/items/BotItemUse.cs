using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Sim;

/// <summary>Decides which of a bot's items to use now, and on what. Items that it has no rule for are never activated.</summary>
internal sealed partial class BotItemUse(BotBrain brain)
{
    private const int Low = 1;
    private const int Normal = 2;
    private const int Urgent = 3;
    private const int LifeSaving = 4;

    private readonly HeroUnit me = brain.Hero;

    /// <summary>The visible enemy heroes nearby, nearest first.</summary>
    private readonly List<Unit> nearEnemies = [];

    /// <summary>Those of them that are after this bot.</summary>
    private readonly List<HeroUnit> attackers = [];

    private BotMode Mode => brain.Mode;
    private bool Attacking => Mode == BotMode.Attack;
    private bool Retreating => Mode == BotMode.Retreat;
    private bool InDanger => BotBrain.InDanger(me);
    private bool LateGame => brain.Team.LateGame;
    private float SinceDamaged => SimTime.Now - BotHistory.LastDamagedAt(me);

    /// <summary>Consumables are used up once lanes are over, and before that when they keep a purchase out of the bag.</summary>
    private bool ClearsOut => LateGame || brain.Shopper.BagHoldsUpPurchases;

    /// <summary>The enemy of the attack mode, while the bot is in it.</summary>
    private HeroUnit? Prey => Attacking && brain.Prey is { IsAlive: true } prey ? prey : null;

    private HeroUnit? HelpedAlly => Mode == BotMode.DefendAlly && brain.DefendAlly is { IsAlive: true } ally ? ally : null;

    /// <summary>The most urgent use; of equals the first in slot order.</summary>
    public BotOrder? Choose()
    {
        CollectThreats();
        (BotOrder? Order, int Urgency) best = (null, brain.UsageBar);
        foreach (var item in me.Items.Bag)
            Weigh(item);
        Weigh(me.Items.Tp);
        Weigh(me.Items.Neutral);
        return best.Order;

        void Weigh(Item? item)
        {
            if (item is { Passive: false } && me.Items.CanUse(item) && Consider(item) is var wish && wish.Urgency > best.Urgency)
                best = (new BotOrder(item, wish.Target, wish.Point, wish.Tree), wish.Urgency);
        }
    }

    private static Wish If(bool wanted, int urgency, Unit? target = null) => wanted ? new Wish(urgency, target) : default;

    private static Wish On(Unit? target, int urgency) => If(target is not null, urgency, target);

    /// <summary>Only bots: whether a human means to run or to turn round is a guess that no item should be spent on.</summary>
    private static bool Flees(Unit unit) => unit.Brain?.Mode == BotMode.Retreat;

    private Wish Consider(Item item) => item.Def.Name switch
    {
        "item_black_king_bar" => If(NeedsImmunity(), Urgent),
        "item_ghost" => If(Retreating && InDanger && AttackersDamage(magical: false) > AttackersDamage(physical: false), Normal),
        "item_glimmer_cape" => On(HelpedAlly, Normal) | If(Retreating && attackers.Count > 0, Urgent, me),
        "item_cyclone" or "item_wind_waker" => Cyclone(item),
        "item_force_staff" or "item_hurricane_pike" => brain.Diff >= BotDifficulty.Medium ? Force(item) : default,
        "item_sheepstick" or "item_abyssal_blade" => Control(item),
        "item_orchid" or "item_bloodthorn" =>
            If(brain.Diff >= BotDifficulty.Medium && InReach(Prey, item) && (Prey.ManaPct > 25 || Prey.Orders.IsCasting), Urgent, Prey),
        "item_rod_of_atos" or "item_gungir" =>
            If(InReach(Prey, item) && Flees(Prey), Normal, Prey) | On(Retreating ? AttackerInReach(item) : null, Urgent),
        "item_heavens_halberd" => On(Attacking ? AttackerInReach(item) : null, Urgent),
        "item_diffusal_blade" => If(InReach(Prey, item) && Flees(Prey), Normal, Prey),
        "item_medallion_of_courage" or "item_solar_crest" => If(InReach(Prey, item), Normal, Prey),
        "item_dagon" or "item_dagon_2" or "item_dagon_3" or "item_dagon_4" or "item_dagon_5" => Dagon(item),
        "item_shivas_guard" => Shiva(item.Value("blast_radius")),
        "item_mjollnir" => If(Attacking && AttackersWithin(1000) > 0, Normal, me) | If(AllyInReach(item), Normal, HelpedAlly),
        "item_urn_of_shadows" or "item_spirit_vessel" => Urn(item),
        "item_mekansm" => If(TeamNeedsHeal(item.Value("heal_amount"), item.Value("heal_radius")), Urgent),
        "item_guardian_greaves" => If(TeamNeedsHeal(item.Value("replenish_health"), item.Value("replenish_radius")), Urgent),
        "item_pipe" => If(TeamNeedsBarrier(item.Value("barrier_radius")), Urgent),
        "item_crimson_guard" => If(TeamNeedsBarrier(item.Value("bonus_aoe_radius")), Urgent),
        "item_satanic" => If((HittingPrey && me.HealthPct < 75) || StrugglingWithAncient, Normal),
        "item_mask_of_madness" => If(HittingPrey, me.HealthPct < 75 ? Urgent : Normal) | If(StrugglingWithAncient, Normal),
        "item_dust" =>
            If(SimTime.Now - brain.UnseenAttacker.At < 2 && me.DistanceFrom(brain.UnseenAttacker.Position) < item.Value("radius"), Urgent),
        "item_veil_of_discord" => If(Attacking && EnemiesWithin(item.Value("debuff_radius")) >= 2, Urgent),
        "item_manta" => If(HittingPrey || (Retreating && InDanger), Urgent),
        "item_invis_sword" => If(Retreating && (InDanger || BotBrain.Outmatched(me)), Urgent),
        "item_blade_mail" => If((Attacking && nearEnemies.Count > 2) || AttackersDamage() > me.Health / 2, Urgent),
        "item_armlet" => If(Attacking != item.Toggled, Urgent),
        "item_cheese" => If(InDanger, Urgent),
        "item_soul_ring" => If(me.Health > 3 * item.Value("health_sacrifice") && NeedsManaFor(item.Value("mana_gain")), Normal),
        ItemNames.Mango => If(ClearsOut, Urgent) | If(NeedsManaFor(item.Value("replenish_amount")), Normal),
        "item_famango" or "item_great_famango" or "item_greater_famango" or "item_foragers_mana" => Lotus(item.Value("replenish_amount")),
        ForagersStatsLogic.Name => new Wish(Normal, me),
        ItemNames.FaerieFire => FaerieFire(),
        "item_phase_boots" => brain.Diff >= BotDifficulty.Medium ? If(WayLeft > 2000, Normal) | If(WayLeft > 1000, Low) : default,
        "item_blink" or "item_overwhelming_blink" or "item_swift_blink" or "item_arcane_blink" => Blink(item),
        ItemNames.TpScroll => WouldDieChannelling ? default : Travel() | Teleport(),
        "item_flask" or "item_foragers_health" => If(ClearsOut, Urgent, me) | If(NeedsFlask(item), Normal, me),
        "item_clarity" => If(ClearsOut, Urgent, me) | If(NeedsClarity(item), Normal, me),
        "item_tango" or "item_tango_single" => Tango(item),
        "item_magic_stick" or "item_magic_wand" => Stick(item.Value("restore_per_charge") * item.Charges),
        "item_holy_locket" => Stick(item.Value("health_restore_per_charge") * item.Charges),
        "item_bottle" => Bottle(item),
        "item_arcane_boots" => Arcane(item.Value("replenish_amount"), item.Value("replenish_radius")),
        "item_power_treads" => If(item.Logic is PowerTreadsLogic treads && treads.StatAttribute != TreadsAttribute, Urgent),
        "item_hand_of_midas" => Midas(item),
        _ => default,
    };

    private void CollectThreats()
    {
        nearEnemies.Clear();
        attackers.Clear();
        foreach (var enemy in UnitCensus.Heroes)
        {
            if (me.DistanceTo(enemy) <= BotConst.NearbyRadius && brain.IsVisibleEnemy(enemy))
            {
                BotBrain.InsertByDistance(nearEnemies, enemy, me.Position);
                if (BotBrain.Attacks(enemy, me))
                    attackers.Add(enemy);
            }
        }
    }

    private float CastRange(Item item, Unit? target = null) => item.CastRangeTo(target);

    /// <summary>Whether an item could be cast on an enemy from here.</summary>
    private bool InReach([NotNullWhen(true)] Unit? enemy, Item item, float slack = 0) =>
        enemy is { IsAlive: true, Invulnerable: false, Untargetable: false, IsDebuffImmune: false } && brain.Sees(enemy)
        && enemy.WithinRadius(me.Position, CastRange(item) + slack);

    private bool AllyInReach(Item item) => HelpedAlly is { } ally && me.DistanceTo(ally) <= CastRange(item, ally);

    /// <summary>The nearest enemy within the item's reach that meets a condition.</summary>
    private Unit? EnemyInReach(Item item, Func<Unit, Item, bool> condition, float slack = 0)
    {
        foreach (var enemy in nearEnemies)
        {
            if (InReach(enemy, item, slack) && condition(enemy, item))
                return enemy;
        }

        return null;
    }

    private HeroUnit? AttackerInReach(Item item, Unit? except = null)
    {
        foreach (var attacker in attackers)
        {
            if (attacker != except && InReach(attacker, item))
                return attacker;
        }

        return null;
    }

    private int EnemiesWithin(float radius) => CountWithin(nearEnemies, radius);

    private int AttackersWithin(float radius) => CountWithin(attackers, radius);

    private int CountWithin<T>(List<T> units, float radius)
        where T : Unit
    {
        int count = 0;
        foreach (var unit in units)
            count += me.DistanceTo(unit) <= radius ? 1 : 0;

        return count;
    }

    /// <summary>What the attackers could deal to the bot in three seconds.</summary>
    private float AttackersDamage(bool physical = true, bool magical = true)
    {
        float damage = 0;
        foreach (var attacker in attackers)
            damage += BotEstimate.Damage(attacker, me, 3, available: true, physical, magical);

        return damage;
    }

    /// <summary>How urgently an item should be used, 0 for not at all, and on what.</summary>
    private readonly record struct Wish(int Urgency, Unit? Target = null, Vector3? Point = null, Trees.Tree? Tree = null)
    {
        /// <summary>The first wish if there is one, else the second.</summary>
        public static Wish operator |(Wish first, Wish second) => first.Urgency > 0 ? first : second;
    }
}
