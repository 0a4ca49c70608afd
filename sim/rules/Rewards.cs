namespace Kelvo.Sim;

/// <summary>Pays gold and experience for every death, and decides which hero is credited with what a unit does.</summary>
public static partial class Rewards
{
    /// <summary>Heroes this near to a death share in it, in game units.</summary>
    public const float AssistRadius = KelvoRules.XpShareRadius;

    /// <summary>The hero, the gold before its bonus percent, and where it was earned.</summary>
    public static event Action<HeroUnit, int, Vector3>? GoldGained;

    [SubscribeOnce]
    private static void Init() => Unit.AnyDied += OnDied;

    /// <summary>The hero behind a unit: itself, or the owner of an illusion, a summon or a dominated creep.</summary>
    public static HeroUnit? Credit(Unit? attacker) => attacker switch
    {
        null => null,
        HeroUnit hero => hero,
        IllusionUnit illusion => illusion.Owner,
        ISummonedUnit summon => summon.Owner,
        Minion minion => minion.Owner,
        _ => attacker.Find<HelmDominated>()?.Master,
    };

    /// <summary>Announces gold that the caller has paid itself.</summary>
    public static void Notify(HeroUnit hero, int gold, Vector3 position) => Announce(hero, gold, position, hero);

    public static bool GlobalXp(DamageInfo blow) => blow.Ability?.Logic is IGlobalKillXp;

    private static void Announce(HeroUnit hero, int gold, Vector3 position, Unit over)
    {
        GoldGained?.Invoke(hero, gold, position);
        SimFx.Alert(OverheadAlertType.Gold, over, gold, hero.Team, hero);
    }

    private static void Give(HeroUnit hero, int gold, Unit over)
    {
        if (gold > 0)
        {
            hero.AddGold(gold);
            Announce(hero, gold, over.Position, over);
        }
    }

    private static void OnDied(Unit victim, DamageInfo blow)
    {
        if (victim is HeroUnit hero)
        {
            OnHeroDied(hero, blow);
            return;
        }

        if (victim is IllusionUnit || !victim.GivesBounty || blow.Attacker is null)
            return;

        var credit = Credit(blow.Attacker);
        bool byEnemy = victim.IsEnemy(credit);
        if (byEnemy)
        {
            PayBounty(credit!, victim, blow);
        }
        else if (credit is not null)
        {
            if (blow.Attacker == credit)
                credit.Denies++;
            SimFx.Alert(OverheadAlertType.Deny, victim);
        }

        ShareXp(victim, victim.BountyXp, byEnemy && credit!.IsAlive && GlobalXp(blow) ? credit : null);
    }

    private static void PayBounty(HeroUnit credit, Unit victim, DamageInfo blow)
    {
        float fixedGold = FixedBounty(victim, blow);
        int gold = fixedGold >= 0 ? Maths.RoundEven(fixedGold) : RollBounty(victim);
        int best = gold;
        if (fixedGold < 0 && blow.Attacker == credit && victim is CreepUnit { IsHero: false })
        {
            for (int rolls = (int)credit.Largest(ModifierTrait.CreepBountyRolls, static m => m.CreepBountyRolls); rolls > 0; rolls--)
                best = Math.Max(best, RollBounty(victim));
        }

        if (victim is not CourierUnit)
            credit.LastHits++;
        Give(credit, gold, victim);
        Give(credit, best - gold, victim);
    }

    /// <summary>The gold that replaces the victim's own bounty; negative when nothing does.</summary>
    private static float FixedBounty(Unit victim, DamageInfo blow) => HandOfMidasLogic.Gold(blow) is >= 0 and var gold
        ? gold
        : victim.First(ModifierTrait.BountyGoldOverride, static m => m.BountyGoldOverride >= 0)?.BountyGoldOverride ?? -1;

    private static int RollBounty(Unit victim) => Maths.RoundEven(SimRandom.Range(victim.BountyGoldMin, victim.BountyGoldMax));

    /// <summary>Splits experience among the victim's enemies nearby and one hero that gets a share from anywhere.</summary>
    private static void ShareXp(Unit victim, float xp, HeroUnit? fromAnywhere)
    {
        if (xp <= 0)
            return;

        using var receivers = EnemyHeroesNear(victim);
        AddOnce(receivers, fromAnywhere);
        foreach (var hero in receivers)
            hero.AddXp(xp / receivers.Count);
    }

    private static RentedList<HeroUnit> EnemyHeroesNear(Unit victim)
    {
        var heroes = RentedList<HeroUnit>.Rent();
        foreach (var unit in Unit.All)
        {
            if (unit is HeroUnit { IsAlive: true } hero && hero.IsEnemy(victim) && hero.WithinRadius(victim.Position, AssistRadius))
                heroes.Add(hero);
        }

        return heroes;
    }

    private static void AddOnce(List<HeroUnit> heroes, HeroUnit? hero)
    {
        if (hero is not null && !heroes.Contains(hero))
            heroes.Add(hero);
    }
}
