namespace Kelvo.Sim;

/// <summary>The line stun; a target beyond the cast range is led and reached through the ground.</summary>
[BotUsage("lion_impale")]
public sealed class LionImpaleUsage : DisableUsage
{
    protected override bool IsImpale => true;

    public override BotOrder Execute()
    {
        if (Target is null || Me.DistanceTo(Target) <= CastRange)
            return base.Execute();

        var aim = BotHistory.Predict(Target, (Me.DistanceTo(Target) / MathF.Max(1, V("speed"))) + CastPoint);
        return new BotOrder(Slot, Point: Me.Position + (Me.DirectionTo(aim) * KelvoUnits.U(CastRange / 2)));
    }
}

/// <summary>The hex.</summary>
[BotUsage("lion_voodoo")]
public sealed class LionVoodooUsage : DisableUsage;

/// <summary>Drinks from a creep with mana while nobody threatens the bot.</summary>
[BotUsage("lion_mana_drain")]
public sealed class LionManaDrainUsage : Usage
{
    protected override int Score()
    {
        float drained = V("duration") * V("mana_per_second");
        if (!(Mode is BotMode.Laning or BotMode.Farm || Mode.IsPush()) || Me.MissingMana <= drained || Brain.DangerForMe)
            return 0;

        using var creeps = Brain.EnemiesInRadius(Me.Position, CastRange, TargetType.Creep);
        foreach (var creep in creeps)
        {
            if (creep.Mana > drained && Affects(creep, CastRange) && BotHistory.TimeToDie(creep) > V("duration"))
                return On(creep, Opportune);
        }

        return 0;
    }
}

/// <summary>The finger, which also ends anybody whom it kills, with the least waste.</summary>
[BotUsage("lion_finger_of_death")]
public sealed class LionFingerOfDeathUsage : FinisherUsage
{
    protected override Unit? ChooseVictim() => base.ChooseVictim() ?? ClosestKill();

    private Unit? ClosestKill()
    {
        Nearest<Unit> best = new();
        using var enemies = Brain.NearbyEnemyHeroes(CastRange);
        foreach (var enemy in enemies)
        {
            if (Suits(enemy) && (V("damage") * (1 - enemy.MagicResist)) - enemy.Health is > 0 and var waste)
                best.Offer(enemy, waste);
        }

        return best.Found;
    }
}
