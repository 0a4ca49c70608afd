namespace Kelvo.Sim;

// A camp that is pulled out of its box when the minute strikes releases another group on top: a stack, credited to the puller.
public sealed partial class NeutralCamps
{
    /// <summary>How many groups live in a camp beyond the first.</summary>
    public static int StackCount(Camp camp)
    {
        const int HighestLevel = 63;
        ulong levels = 0;
        foreach (var member in camp.Units)
            levels |= member.IsAlive ? 1UL << Math.Min(member.Find<StackedNeutral>()?.Stacks ?? 0, HighestLevel) : 0;

        return Math.Max(0, BitOperations.PopCount(levels) - 1);
    }

    [ClearAtWorldStart]
    private static void AllowSpawning() => NoSpawning = false;

    [SubscribeOnce]
    private static void ListenToDeaths() => Unit.AnyDied += OnAnyDied;

    private static HeroUnit? FindStacker(Camp camp)
    {
        foreach (var member in camp.Units)
        {
            if (NeutralAI.Of(member) is { IsCamped: false, AggroTarget: { } target }
                && member.Find<NeutralCreepLost>() is null && Rewards.Credit(target) is { } hero)
            {
                return hero;
            }
        }

        return null;
    }

    /// <summary>Marks the members that are away at a release; the result is the hero who thereby made a stack.</summary>
    private static HeroUnit? CreditStack(Camp camp)
    {
        bool pulled = false;
        foreach (var member in camp.Units)
        {
            if (member.Find<NeutralCreepLost>() is not null)
                continue;

            pulled = true;
            if (NeutralAI.Of(member) is { IsCamped: false })
                member.AddModifier(new NeutralCreepLost(), member, null, -1);
        }

        return pulled ? camp.Stacker : null;
    }

    private static void MarkStacked(Camp camp, HeroUnit stacker, int level)
    {
        SimFx.Sound("NeutralStack.Success", camp.Pending[0].Position, camp.Pending[0], stacker.Team);
        foreach (var creep in camp.Pending)
            creep.AddModifier(new StackedNeutral { Stacks = level }, stacker, null, -1);

        camp.See(stacker.Team, empty: false, level);
    }

    private static void OnAnyDied(Unit victim, DamageInfo blow)
    {
        if (victim is not CreepUnit { Camp: not null } creep || blow.Attacker is null || Rewards.Credit(blow.Attacker) is not { } killer)
            return;

        if (creep.Find<StackedNeutral>()?.Caster is HeroUnit stacker && stacker != killer && stacker.Team == killer.Team)
            PayStacker(stacker, creep);
    }

    private static void PayStacker(HeroUnit stacker, CreepUnit creep)
    {
        int gold = Maths.RoundEven(SimRandom.Range(creep.RawBountyGoldMin, creep.RawBountyGoldMax) * StackedNeutral.StackerShare);
        if (gold > 0)
        {
            stacker.AddGold(gold);
            Rewards.Notify(stacker, gold, stacker.Position);
            SimFx.Sound("General.CoinsBig", stacker.Position, stacker, stacker.Team);
        }

        stacker.AddXp(creep.BountyXp * StackedNeutral.StackerShare);
    }
}
