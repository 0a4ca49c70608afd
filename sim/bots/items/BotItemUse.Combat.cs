namespace Kelvo.Sim;

// Items for fights: escapes, disables, damage, and help for the team.
internal sealed partial class BotItemUse
{
    private const float CloseRange = 1000;
    private const float Aligned = 0.9f;

    private bool HittingPrey => Prey is { Invulnerable: false } && me.Orders.Target == Prey && me.Reaches(Prey);

    private bool StrugglingWithAncient =>
        Mode == BotMode.Farm && me.HealthPct < 50 && me.Orders.Target is { } creep && UnitFilter.IsAncient(creep) && creep.HealthPct > 75;

    private static bool Disabled(Unit unit) => unit.IsHexed || unit.DisabledOrSlowed;

    private bool NeedsImmunity()
    {
        float magic = 0f;
        float stun = 0f;
        float slow = 0f;
        int debuffs = 0;
        foreach (var attacker in attackers)
        {
            if (me.DistanceTo(attacker) <= CloseRange)
            {
                magic += BotEstimate.Damage(attacker, me, 3, physical: false);
                stun += BotEstimate.StunDuration(attacker);
                slow += BotEstimate.SlowDuration(attacker);
            }
        }

        foreach (var modifier in me.Modifiers)
            debuffs += modifier.IsDebuff ? 1 : 0;

        return (Attacking && nearEnemies.Count > 2) || magic > 0.75f * me.Health || stun > 3 || slow > 5
            || (brain.Diff >= BotDifficulty.Hard && AttackersWithin(CloseRange) >= 2) || (debuffs > 1 && nearEnemies.Count > 0);
    }

    private Wish Cyclone(Item item) => Mode switch
    {
        BotMode.DefendAlly => If(InReach(brain.DefendEnemy, item), Normal, brain.DefendEnemy),
        BotMode.Retreat => On(InDanger ? me : AttackerInReach(item), Normal),
        BotMode.Attack => On(AttackerInReach(item, except: Prey), Normal),
        _ => default,
    };

    private Wish Force(Item item)
    {
        float push = item.Value("push_length");
        bool wayAhead = KelvoNav.Walkable(me.Ahead(push));
        // The pike throws an enemy away, and who has one shoots from afar. Over a short way the bot would land in its prey's arms, which
        // suits only a melee hero whose prey flees.
        if (item.Logic is ForceStaffLogic && Prey is { } prey && wayAhead
            && me.WayToHit(prey) > (me.IsMeleeNow && Flees(prey) ? 0 : push / 2))
        {
            return If(prey.Facing(me.Position) > Aligned && InReach(prey, item), Urgent, prey)
                | If(me.Facing(prey.Position) > Aligned, Normal, me);
        }

        if (HelpedAlly is { } ally)
        {
            // A human may be fighting back, and would be thrown at the enemy.
            bool turnedAway = brain.DefendEnemy is { } hunter && ally.Facing(hunter.Position) <= 0;
            return If(turnedAway && AllyInReach(item) && KelvoNav.Walkable(ally.Ahead(push)), Normal, ally);
        }

        bool attackerAhead = false;
        foreach (var attacker in attackers)
            attackerAhead |= me.Facing(attacker.Position) > 0;

        return If(Retreating && wayAhead && !attackerAhead && AttackersWithin(CloseRange) > 0 && InDanger, Urgent, me);
    }

    private Wish Control(Item item)
    {
        var channelling = brain.Diff >= BotDifficulty.Hard
            ? EnemyInReach(item, static (enemy, _) => enemy.Orders.IsChanneling, 200)
            : null;
        return On(channelling, Urgent) | Mode switch
        {
            BotMode.Laning => On(EnemyInReach(item, static (enemy, _) => BotBrain.IncomingDps(enemy) > 0), Normal),
            BotMode.Attack => If(InReach(Prey, item) && !Disabled(Prey), Urgent, Prey),
            BotMode.Retreat when SinceDamaged < 2 => On(EnemyInReach(item, static (enemy, _) => !Disabled(enemy)), Normal),
            BotMode.DefendAlly when brain.DefendEnemy is { } hunter =>
                If(InReach(hunter, item) && !Disabled(hunter) && brain.VictimInDanger(hunter), Urgent, hunter),
            _ => default,
        };
    }

    private Wish Dagon(Item item) =>
        If(InReach(Prey, item), Normal, Prey)
        | On(EnemyInReach(item, static (enemy, dagon) => enemy.Health < dagon.Value("damage") * (1 - enemy.MagicResist)), Urgent)
        | On(EnemyInReach(item, static (enemy, dagon) => enemy.Health < 2.5f * dagon.Value("damage")), Normal);

    private Wish Shiva(float radius) =>
        If(Prey is { } prey && Flees(prey) && me.DistanceTo(prey) < radius, Normal)
        | If((Attacking && EnemiesWithin(radius) > 1) || (Retreating && AttackersWithin(radius) > 0), Urgent);

    private Wish Urn(Item item) => On(
        EnemyInReach(item, static (enemy, urn) => Flees(enemy) && enemy.Health < urn.Value("soul_damage_amount") * urn.Value("duration")),
        Urgent);

    private bool TeamNeedsHeal(float heal, float radius)
    {
        float healed = 0;
        foreach (var ally in UnitCensus.Heroes)
        {
            if (ally.Team == me.Team && ally.IsAlive && me.DistanceTo(ally) <= radius && ally.Find<MekansmNoHeal>() is null)
                healed += ally.HealthPct < 10 ? float.PositiveInfinity : MathF.Min(ally.MissingHealth, heal);
        }

        return !brain.InFountain && (healed > 3 * heal || BotBrain.LowHealth(me));
    }

    private bool TeamNeedsBarrier(float radius)
    {
        int need = 0;
        foreach (var bot in brain.Team.Bots)
        {
            if (bot.Mode is BotMode.Attack or BotMode.Retreat && bot.Hero.IsAlive && me.DistanceTo(bot.Hero) <= radius)
                need += BotBrain.InDanger(bot.Hero) ? 2 : 1;
        }

        return need >= 3 && nearEnemies.Count > 0;
    }
}
