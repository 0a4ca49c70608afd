namespace Kelvo.Sim;

/// <summary>Cast for the stun that every spell of the hero sets off around it.</summary>
[BotUsage("earthshaker_enchant_totem")]
public sealed class EarthshakerEnchantTotemUsage : Usage
{
    /// <summary>Before this level of the passive its stun is only worth breaking a channel.</summary>
    private const int WorthwhileLevel = 3;

    protected override int Score()
    {
        if (Me.Ability("earthshaker_aftershock") is not { Level: > 0 } aftershock)
            return 0;

        float radius = aftershock.Value("aftershock_range");
        if (Channeller(radius - InterruptSlack) is not null)
            return Strong;

        return aftershock.Level < WorthwhileLevel ? 0 : Mode switch
        {
            BotMode.Attack => If(CountSuitable(radius) >= 2 || (WillBeWithin(Foe, radius) && !Foe!.DisabledOrSlowed), Useful),
            BotMode.Retreat => Pursuers(radius) is > 0 and var count ? Math.Min(Strong, Opportune + count) : 0,
            BotMode.DefendAlly => If(WillBeWithin(Foe, radius), Useful),
            _ => 0,
        };
    }

    private bool WillBeWithin(Unit? enemy, float radius) =>
        IsValidHero(enemy) && Me.DistanceFrom(BotHistory.Predict(enemy, CastPoint)) < radius;

    private int Pursuers(float radius)
    {
        int count = 0;
        using var enemies = Brain.NearbyEnemyHeroes(radius + 200);
        foreach (var enemy in enemies)
            count += WillBeWithin(enemy, radius) ? 1 : 0;

        return count;
    }
}

/// <summary>Slams when the echoes would kill heroes who are getting out of reach, or into two heroes in a crowd.</summary>
[BotUsage("earthshaker_echo_slam")]
public sealed class EarthshakerEchoSlamUsage : Usage
{
    private const int Crowd = 6;

    protected override int Score()
    {
        float radius = V("echo_slam_damage_range");
        using var enemies = Brain.EnemiesInRadius(Me.Position, radius + 200, TargetType.Hero | TargetType.Creep);
        int heroes = 0;
        int doomedInside = 0;
        int doomedOutside = 0;
        bool carryOutside = false;
        foreach (var enemy in enemies)
        {
            if (!IsValidHero(enemy))
                continue;

            heroes++;
            float echoes = V("echo_slam_echo_damage") * (1 - enemy.MagicResist) * (enemies.Count - 1);
            if (0.8f * enemy.Health >= echoes || BotHistory.TimeToDie(enemy) <= 2)
                continue;

            bool inside = Me.DistanceTo(enemy) < radius;
            doomedInside += inside ? 1 : 0;
            doomedOutside += inside ? 0 : 1;
            carryOutside |= !inside && BotData.HeroType(enemy.Def.Name, "KELVO_BOT_HARD_CARRY");
        }

        bool loneCarry = doomedOutside == 1 && doomedInside == 0 && carryOutside && !Brain.WantsRaw(EarthshakerFissureUsage.Name);
        return If(loneCarry || (doomedOutside >= 2 && doomedInside <= 1) || (heroes >= 2 && enemies.Count >= Crowd), Strong);
    }
}
