namespace Kelvo.Sim;

/// <summary>Calls two heroes, or one when no second is about to walk in; and a crowd at a building.</summary>
[BotUsage("axe_berserkers_call")]
public sealed class AxeBerserkersCallUsage : Usage
{
    private const float AboutToWalkIn = 200;
    private const int Crowd = 6;

    public override BotOrder Execute()
    {
        using var called = Brain.NearbyEnemyHeroes(V("radius"));
        foreach (var enemy in called)
            Claim(enemy, V("duration"));

        return base.Execute();
    }

    protected override bool Suits(Unit enemy) => IsValidHero(enemy) && !enemy.IsStunned && !Brain.DisableClaimed(enemy);

    protected override int Score()
    {
        float radius = V("radius");
        if (Mode is BotMode.Attack or BotMode.DefendAlly)
        {
            int inside = CountSuitable(radius);
            return inside >= 2 ? Strong : If(inside == 1 && CountSuitable(radius + AboutToWalkIn) == 1, Useful);
        }

        bool fit = Mode.IsSiege() && Me.ManaPct >= 50 && Me.HealthPct >= 50;
        return If(fit && Brain.CountEnemies(Me.Position, radius, TargetType.Hero | TargetType.Creep) >= Crowd, Opportune);
    }
}

/// <summary>Harasses the weakest enemy in lane with full mana, and otherwise whomever the bot fights or flees.</summary>
[BotUsage("axe_battle_hunger")]
public sealed class AxeBattleHungerUsage : Usage
{
    protected override bool Suits(Unit enemy) => IsValidHero(enemy) && enemy.Find<BattleHungerDebuff>() is null;

    protected override int Score() => On(
        Mode switch
        {
            BotMode.Laning when Me.ManaPct >= 91 => Weakest(),
            BotMode.Attack or BotMode.DefendAlly => Suitable(Foe, CastRange),
            BotMode.Retreat when BotHistory.TimeToDie(Me) < 5 && CountSuitable(CastRange) == 1 => NearestSuitable(CastRange),
            _ => null,
        },
        Opportune);

    private Unit? Weakest()
    {
        Nearest<Unit> weakest = new();
        using var enemies = Brain.NearbyEnemyHeroes(CastRange);
        foreach (var enemy in enemies)
        {
            if (Suits(enemy))
                weakest.Offer(enemy, enemy.Health);
        }

        return weakest.Found;
    }
}

/// <summary>Finishes the prey once its health is below the blade's damage.</summary>
[BotUsage("axe_culling_blade")]
public sealed class AxeCullingBladeUsage : Usage
{
    protected override int Score() =>
        Mode == BotMode.Attack && IsValidHero(Foe, CastRange + LongestStep) && Foe.Health <= V("damage") ? On(Foe, Strong) : 0;
}
