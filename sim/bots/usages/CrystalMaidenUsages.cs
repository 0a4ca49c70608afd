namespace Kelvo.Sim;

/// <summary>Freezes the prey or a pursuer; in lane it harasses with full mana.</summary>
[BotUsage("crystal_maiden_frostbite")]
public sealed class CrystalMaidenFrostbiteUsage : Usage
{
    private const float Step = 100;

    protected override float ClaimSeconds => 2;

    protected override bool Suits(Unit enemy) => IsFreeToDisable(enemy);

    protected override int Score() => Mode switch
    {
        BotMode.Laning when Me.ManaPct > 90 && Brain.LaneCreepsOnMe() == 0 => On(NearestSuitable(CastRange + Step), Opportune),
        BotMode.Attack => On(Suitable(Foe, CastRange + LongestStep), Strong),
        BotMode.Retreat => On(NearestSuitable(CastRange), Opportune),
        BotMode.DefendAlly => On(DeadlyHunter(CastRange + Step), Strong),
        _ => 0,
    };
}

/// <summary>Slows a hero once the freeze is spent, and clears waves.</summary>
[BotUsage("crystal_maiden_crystal_nova")]
public sealed class CrystalMaidenCrystalNovaUsage : Usage
{
    protected override bool Suits(Unit enemy) => IsFreeToDisable(enemy);

    protected override int Score() => Mode switch
    {
        BotMode.Attack when !Brain.Wants("crystal_maiden_frostbite") && !Brain.Wants("crystal_maiden_freezing_field") =>
            At(Suitable(Foe, CastRange + LongestStep)?.Position, Strong),
        BotMode.Retreat when BotHistory.PredictedHP(Me, 2) > 200 => At(NearestSuitable(CastRange)?.Position, Opportune),
        BotMode.DefendAlly => At(DeadlyHunter(CastRange + LongestStep)?.Position, Opportune),
        _ when Mode.IsSiege() => At(WaveCenter(CastRange, V("radius")), Useful),
        _ => 0,
    };
}

/// <summary>Starts the storm on two heroes, unless a nearer one could break it at once.</summary>
[BotUsage("crystal_maiden_freezing_field")]
public sealed class CrystalMaidenFreezingFieldUsage : Usage
{
    /// <summary>Enemies just outside the storm count too.</summary>
    private const float RadiusFactor = 1.25f;

    protected override int Score()
    {
        if (Mode != BotMode.Attack)
            return 0;

        int caught = 0;
        using var enemies = Brain.NearbyEnemyHeroes(V("radius") * RadiusFactor);
        foreach (var enemy in enemies)
        {
            if (enemy is HeroUnit hero && BotDisables.MaxReady(hero) > 0 && !Me.IsMagicImmune && !Me.IsDebuffImmune)
                break;

            caught += IsValidHero(enemy) ? 1 : 0;
        }

        return If(caught >= 2, Strong);
    }
}

/// <summary>Hops homewards and leaves the clone among close enemies.</summary>
[BotUsage("crystal_maiden_crystal_clone")]
public sealed class CrystalMaidenCrystalCloneUsage : Usage
{
    protected override bool Suits(Unit enemy) => IsFreeToDisable(enemy);

    protected override int Score()
    {
        int close = CountSuitable(V("frostbite_radius"));
        bool wanted = (close >= 1 && Mode is BotMode.Retreat or BotMode.DefendAlly) || (close >= 2 && Brain.SpareMana);
        return wanted ? At(Brain.Team.HomePoint, Strong) : 0;
    }
}
