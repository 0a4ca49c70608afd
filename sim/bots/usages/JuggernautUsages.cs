namespace Kelvo.Sim;

/// <summary>Spins through waves, on the prey while attacks are still weak, and to survive.</summary>
[BotUsage("juggernaut_blade_fury")]
public sealed class JuggernautBladeFuryUsage : Usage
{
    /// <summary>From this damage in five seconds on, attacking is worth more than spinning.</summary>
    private const float AttacksAreBetter = 1200;

    protected override int Score() => Mode switch
    {
        BotMode.Attack => If(
            IsValidHero(Foe, V("blade_fury_radius") + 50) && Me.Find<OmniSlashing>() is null
                && BotEstimate.Damage(Me, Foe, 5, available: false) <= AttacksAreBetter,
            Strong),
        BotMode.Retreat => If(BotHistory.TimeToDie(Me) < 2, Strong),
        _ => If(Mode.IsPush() && Brain.SpareMana && Brain.CreepsNear(Me.Position, 400, own: false) >= Wave, Useful),
    };
}

/// <summary>Plants the ward for two hurt heroes, keeping the mana for the other spells.</summary>
[BotUsage("juggernaut_healing_ward")]
public sealed class JuggernautHealingWardUsage : Usage
{
    private const float WardSeconds = 25;

    protected override int Score()
    {
        bool fitting = Mode == BotMode.Retreat
            ? BotHistory.PredictedHP(Me, 2) > 0 && !Brain.NearOwnFountain
            : Mode == BotMode.Laning || Mode.IsSiege();
        bool wanted = fitting && HurtHeroes() >= 2
            && Me.Mana > Slot.ManaCost + Reserve("juggernaut_blade_fury") + Reserve("juggernaut_omni_slash");
        return wanted ? At(Me.Position, Useful) : 0;
    }

    private float Reserve(string ability) => Me.Ability(ability) is { IsReady: true } slot ? slot.ManaCost : 0;

    private int HurtHeroes()
    {
        int hurt = 0;
        foreach (var ally in UnitCensus.Heroes)
        {
            if (ally.Team == Me.Team && ally.IsAlive && Me.DistanceTo(ally) <= V("healing_ward_aura_radius"))
            {
                float restored = ((V("healing_ward_heal_amount") * ally.MaxHealth / 100) + ally.HealthRegen) * WardSeconds;
                hurt += ally.MissingHealth > restored / 2 ? 1 : 0;
            }
        }

        return hurt;
    }
}

/// <summary>Slashes when the blows will kill, or when no creep would take them.</summary>
[BotUsage("juggernaut_omni_slash")]
public sealed class JuggernautOmniSlashUsage : Usage
{
    protected override int Score()
    {
        if (Channeller(CastRange) is { } channeller)
            return On(channeller, Strong);

        return Mode == BotMode.Attack && IsValidHero(Foe, CastRange) ? On(Foe, Prospect(Foe)) : 0;
    }

    private int Prospect(Unit prey)
    {
        float radius = V("omni_slash_radius");
        float total = V("omni_slash_damage") * V(Me.HasScepter ? "omni_slash_jumps_scepter" : "omni_slash_jumps");
        int close = 0;
        float closeHealth = 0f;
        float weakestHero = float.MaxValue;
        bool creepAround = false;
        using var around = Brain.EnemiesInRadius(prey.Position, 2 * radius, TargetType.Hero | TargetType.Creep);
        foreach (var unit in around)
        {
            creepAround |= !unit.LooksLikeHero;
            if (unit.WithinRadius(prey.Position, radius))
            {
                close++;
                closeHealth += unit.Health;
                weakestHero = IsValidHero(unit) ? MathF.Min(weakestHero, unit.Health) : weakestHero;
            }
        }

        return total > closeHealth || weakestHero < total / close ? Strong : If(!creepAround, Useful);
    }
}
