namespace Kelvo.Sim;

/// <summary>Sends the wave after the prey once the stun and the ultimate have had their turn, and through creeps.</summary>
[BotUsage("lina_dragon_slave")]
public sealed class LinaDragonSlaveUsage : Usage
{
    protected override int Score() => Mode switch
    {
        BotMode.Attack when IsValidHero(Foe, CastRange) && !Brain.Wants("lina_light_strike_array") && !Brain.Wants("lina_laguna_blade") =>
            At(BotHistory.Predict(Foe, 0.5f), Strong),
        _ when Mode.IsSiege() => At(WaveCenter(CastRange - V("dragon_slave_width_end"), V("dragon_slave_width_end")), Useful),
        _ => 0,
    };
}

/// <summary>Aims the delayed stun at a hero who keeps a steady course, or at a wave.</summary>
[BotUsage("lina_light_strike_array")]
public sealed class LinaLightStrikeArrayUsage : Usage
{
    /// <summary>By how many units a second a velocity may have changed within the last second.</summary>
    private const float SteadyCourse = 80;

    protected override int Score() => Channeller(CastRange, V("light_strike_array_delay_time")) is { } channeller
        ? At(channeller.Position, Strong)
        : Mode switch
        {
            BotMode.Attack or BotMode.DefendAlly when !Brain.Wants("lina_laguna_blade") => At(LandingPoint(Suitable(Foe)), Strong),
            BotMode.Retreat when BotBrain.InDanger(Me) =>
                At(LandingPoint(NearestSuitable(CastRange, static (brain, enemy) => BotBrain.Attacks(enemy, brain.Hero))), Strong),
            _ when Mode.IsSiege() => At(WaveCenter(CastRange, V("light_strike_array_aoe")), Useful),
            _ => 0,
        };

    private static bool KeepsCourse(Unit unit)
    {
        var velocity = BotHistory.Velocity(unit, 1);
        for (int fifths = 1; fifths < 5; fifths++)
        {
            if (Vector3.Distance(BotHistory.Velocity(unit, fifths / 5f), velocity) > SteadyCourse)
                return false;
        }

        return true;
    }

    /// <summary>Where a unit will be in a second, or the last open ground before that.</summary>
    private Vector3? LandingPoint(Unit? unit)
    {
        if (unit is null || !KeepsCourse(unit) || Me.DistanceFrom(BotHistory.Predict(unit, 1)) >= CastRange)
            return null;

        for (int tenths = 10; tenths > 0; tenths--)
        {
            var point = BotHistory.Predict(unit, tenths / 10f);
            if (unit.FlyingPathing || KelvoNav.Walkable(point))
                return point;
        }

        return null;
    }
}

/// <summary>The great bolt.</summary>
[BotUsage("lina_laguna_blade")]
public sealed class LinaLagunaBladeUsage : FinisherUsage;
