namespace Kelvo.Tools;

/// <summary>
/// Takes all heroes from their bots and has them fight in the middle of the map, round after round, with every spell they have.
/// </summary>
public sealed class StagedBrawl : SimComponent
{
    private const int Level = 12;
    private const int RoundTicks = 8 * SimTime.Rate;
    private const int TicksBetweenOrders = 20;
    private const float Gap = 11;
    private const float Spacing = 3.5f;

    private int ticks;

    protected override SimPhase Phase => SimPhase.Think;

    public override void SimTick()
    {
        foreach (var (index, player) in MatchServer.Players.Index())
        {
            if (player.Hero is not { } hero)
                continue;

            if (ticks % RoundTicks == 0)
                LineUp(hero, place: index % 5 - 2);
            else if ((ticks + 2 * index) % TicksBetweenOrders == 0)
                MatchServer.Submit(player.Id, NextOrder(hero));
        }

        ticks++;
    }

    /// <summary>Takes a hero from its bot and has it alive and rested, with every spell and at least of a level.</summary>
    internal static void Prepare(HeroUnit hero, int level)
    {
        hero.Object.Get<BotBrain>()?.Enabled = false;
        if (!hero.IsAlive)
            hero.Respawn(buyback: true);
        hero.AddXp(Math.Max(0, KelvoRules.XpTable[level - 1] - KelvoRules.XpTable[hero.Level - 1]), forced: true);
        foreach (var slot in hero.Abilities.Where(slot => slot.Def.Learnable))
            slot.SetLevel(Math.Max(1, slot.Level));
        hero.RestoreFull();
    }

    private static void LineUp(HeroUnit hero, int place)
    {
        Prepare(hero, Level);
        hero.Teleport(new Vector3((hero.Team == Team.Radiant ? -Gap : Gap) / 2, 0, place * Spacing));
    }

    private static GameCommand NextOrder(HeroUnit hero)
    {
        int index = SimRandom.Range(0, hero.Abilities.Count);
        return hero.Abilities[index] is { Passive: false, Level: > 0, CooldownLeft: <= 0 }
            ? GameCommand.Cast(index)
            : GameCommand.AttackAuto(AttackPriority.Heroes);
    }
}
