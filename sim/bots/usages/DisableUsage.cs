namespace Kelvo.Sim;

/// <summary>A disable for one enemy: against channels, on the prey, on a pursuer, or under the own tower.</summary>
public abstract class DisableUsage : Usage
{
    /// <summary>A line stun: it reaches beyond its cast range and also serves to defend a building.</summary>
    protected virtual bool IsImpale => false;

    protected override bool Suits(Unit enemy) => IsFreeToDisable(enemy);

    protected override int Score()
    {
        float reach = CastRange + (IsImpale ? V("length_buffer") : 0);
        return Channeller(reach) is { } channeller ? On(channeller, Strong) : Mode switch
        {
            BotMode.Laning => On(NearestSuitable(reach, static (_, enemy) => BotBrain.TowerOn(enemy) is not null), Useful),
            BotMode.Attack => On(Suitable(Foe, reach), Strong),
            BotMode.Retreat when BotHistory.TimeToDie(Me) > 2 => On(NearestSuitable(reach), Useful),
            BotMode.DefendAlly => On(DeadlyHunter(reach), Strong),
            _ when IsImpale && Mode.IsDefend() => On(NearestSuitable(reach), Useful),
            _ => 0,
        };
    }
}

/// <summary>A great single blow, kept for a fight that two own heroes have joined, and there for the enemy's carries.</summary>
public abstract class FinisherUsage : Usage
{
    private const float FightRadius = 1000;

    protected sealed override bool Suits(Unit enemy) => enemy is HeroUnit hero && IsValidHero(hero) && !BotBrain.InDanger(hero);

    protected sealed override int Score() =>
        Mode is BotMode.Laning or BotMode.Attack or BotMode.Retreat && Brain.AlliesAttacking(FightRadius) >= 2
            ? On(ChooseVictim(), Strong)
            : 0;

    protected virtual Unit? ChooseVictim() =>
        NearestSuitable(CastRange, static (_, enemy) => BotData.HeroType(enemy.Def.Name, "KELVO_BOT_HARD_CARRY"))
            ?? NearestSuitable(CastRange, static (_, enemy) => BotData.HeroType(enemy.Def.Name, "KELVO_BOT_SEMI_CARRY"));
}
