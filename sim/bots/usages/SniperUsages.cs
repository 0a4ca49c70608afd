namespace Kelvo.Sim;

/// <summary>Rains on the prey, one charge at a time.</summary>
[BotUsage("sniper_shrapnel")]
public sealed class SniperShrapnelUsage : Usage
{
    private const float Pause = 2;

    private float last = float.NegativeInfinity;

    public override BotOrder Execute()
    {
        last = SimTime.Now;
        return base.Execute();
    }

    protected override int Score() =>
        Mode == BotMode.Attack && SimTime.Now - last > Pause && !Brain.Wants(SniperAssassinateUsage.Name)
            ? At(Suitable(Foe, CastRange + LongestStep)?.Position, Strong)
            : 0;
}

/// <summary>Throws the grenade where it catches most heroes; in defense it comes before everything else.</summary>
[BotUsage("sniper_concussive_grenade")]
public sealed class SniperConcussiveGrenadeUsage : Usage
{
    protected override int Score()
    {
        bool defensive = Mode is BotMode.Retreat or BotMode.Evasive || Mode.IsDefend();
        return defensive || !Brain.Wants(SniperAssassinateUsage.Name) ? At(BestAim(), defensive ? Strong + 1 : Strong) : 0;
    }

    private Vector3? BestAim()
    {
        (Vector3? Aim, int Worth) best = (null, 0);
        using var enemies = Brain.NearbyEnemyHeroes(CastRange + V("radius"));
        foreach (var center in enemies)
        {
            int worth = 0;
            foreach (var enemy in enemies)
            {
                if (IsValidHero(enemy) && enemy.WithinRadius(center.Position, V("radius")))
                    worth += enemy.Health < V("damage") * (1 - enemy.MagicResist) ? 2 : 1;
            }

            best = worth > best.Worth ? (center.Position, worth) : best;
        }

        return best.Aim;
    }
}

/// <summary>Shoots after a prey that is getting away.</summary>
[BotUsage(Name)]
public sealed class SniperAssassinateUsage : Usage
{
    public const string Name = "sniper_assassinate";

    protected override int Score() =>
        Mode == BotMode.Attack && Suitable(Foe, CastRange + LongestStep) is HeroUnit prey && BotBrain.ModeOf(prey) == BotMode.Retreat
            && !Me.Reaches(prey)
            ? On(prey, Useful)
            : 0;
}
