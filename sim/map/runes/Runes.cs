namespace Kelvo.Sim;

/// <summary>Picking runes up, and what each kind does.</summary>
public static partial class Runes
{
    public const float BountyInterval = 240;
    public const float WaterFirst = 120;
    public const float PowerFirst = 360;
    public const float PowerInterval = 120;
    public const float WisdomInterval = 420;

    private const int BountyBaseGold = 40;
    private const int BountyGoldGrowth = 6;
    private const float WaterHealth = 40;
    private const float WaterMana = 80;
    private const float WisdomBaseXp = 200;
    private const float WisdomXpGrowth = 300;
    private const float WisdomAllyShare = 0.2f;

    public static readonly RuneType[] PowerRunes = Array.FindAll(Enum.GetValues<RuneType>(), IsPower);

    /// <summary>A hero, the kind of rune it took, and whether the rune went into a bottle.</summary>
    public static event Action<HeroUnit, RuneType, bool>? Picked;

    public static bool IsPower(RuneType type) => type < RuneType.Bounty;

    public static bool Bottleable(RuneType type) => type != RuneType.Wisdom;

    /// <summary>Sends a hero to pick a rune up.</summary>
    public static void Order(HeroUnit hero, RuneObject rune) => Pickups.Order(hero, rune);

    public static bool Pickup(HeroUnit? hero, RuneObject? rune)
    {
        if (rune is not { Available: true } || hero is not { IsAlive: true })
            return false;

        rune.Remove();
        hero.Orders.Stop();
        bool bottled = Bottleable(rune.Type) && TryBottle(hero, rune);
        if (!bottled)
            Activate(hero, rune.Type, rune.CreatedAt);

        Picked?.Invoke(hero, rune.Type, bottled);
        return true;
    }

    /// <summary>
    /// Gives a hero a rune's effect. Bounty and wisdom pay by the match time at which the rune appeared; by default, now.
    /// </summary>
    public static void Activate(HeroUnit? hero, RuneType type, float createdAt = float.NaN)
    {
        if (hero is not { IsAlive: true })
            return;

        ApplyEffect(hero, type, MathF.Max(0, float.IsNaN(createdAt) ? KelvoVision.MatchTime : createdAt));
        hero.PlaySound(LookOf(type).Sound);
    }

    /// <summary>Adds a modifier whose effect on the hero lasts as long as it does.</summary>
    public static void Buff(HeroUnit hero, Modifier modifier, float duration, string? particle = null)
    {
        if (hero.AddModifier(modifier, hero, null, duration) is { Effect: 0 } added)
            added.Effect = hero.Fx.On(particle, hero);
    }

    private static void ApplyEffect(HeroUnit hero, RuneType type, float createdAt)
    {
        float duration = Duration(type);
        switch (type)
        {
            case RuneType.DoubleDamage:
                Buff(hero, new RuneDoubleDamage(), duration, FxFolder + "rune_doubledamage_owner.qpcf");
                break;
            case RuneType.Haste:
                Buff(hero, new RuneHaste(), duration, FxFolder + "rune_haste_owner.qpcf");
                break;
            case RuneType.Regeneration:
                Buff(hero, new RuneRegeneration(), duration, FxFolder + "rune_regen_owner.qpcf");
                break;
            case RuneType.Arcane:
                Buff(hero, new RuneArcane(), duration, FxFolder + "rune_arcane_owner.qpcf");
                break;
            case RuneType.Shield:
                Buff(hero, new RuneShield(), duration);
                break;
            case RuneType.Illusion:
                Buff(hero, new RuneIllusionPhase(duration), RuneIllusionPhase.Phase);
                break;
            case RuneType.Invisibility:
                Buff(hero, new RuneInvisibility(), duration);
                hero.Fx.On("particles/generic_hero_status/status_invisibility_start.qpcf", hero);
                break;
            case RuneType.Bounty:
                PayBounty(hero, BountyBaseGold + (BountyGoldGrowth * (int)(createdAt / BountyInterval)));
                break;
            case RuneType.Water:
                hero.Heal(WaterHealth);
                hero.GiveMana(WaterMana);
                hero.Fx.On("particles/items3_fx/warmage_recipient.qpcf", hero);
                break;
            case RuneType.Wisdom:
                ShareWisdom(hero, WisdomBaseXp + (WisdomXpGrowth * Math.Max(0, (int)(createdAt / WisdomInterval) - 1)));
                break;
        }
    }

    private static bool TryBottle(HeroUnit hero, RuneObject rune)
    {
        if (Array.Find(hero.Items.Bag, item => item is { Def.Name: "item_bottle", StoredRune: null }) is not { } bottle)
            return false;

        int full = Maths.RoundEven(bottle.Def.Value("max_charges", 1, hero));
        bottle.StoredRune = rune.Type;
        bottle.StoredRuneCreatedAt = rune.CreatedAt;
        bottle.StoredRuneExpires = SimTime.Now + bottle.Def.Value("rune_expire_time", 1, hero);
        bottle.Charges = IsPower(rune.Type) ? full : Math.Max(bottle.Charges, full - 1);
        hero.PlaySound("Bottle.Cork");
        hero.Items.Notify();
        return true;
    }

    private static List<HeroUnit> TeamOf(HeroUnit hero) => [.. Unit.All.OfType<HeroUnit>().Where(ally => ally.Team == hero.Team)];

    private static void PayBounty(HeroUnit picker, int gold)
    {
        foreach (var ally in TeamOf(picker))
        {
            ally.AddGold(gold, reliable: true);
            Rewards.Notify(ally, gold, ally.Position);
        }

        picker.Fx.On(FxFolder + "rune_bounty_owner.qpcf", picker);
    }

    /// <summary>The picker and the ally who is furthest behind get it all, the others a share.</summary>
    private static void ShareWisdom(HeroUnit picker, float xp)
    {
        var team = TeamOf(picker);
        var furthestBehind = team.Where(ally => ally != picker).MinBy(ally => ally.Xp);
        foreach (var ally in team)
        {
            bool whole = ally == picker || ally == furthestBehind;
            ally.AddXp(whole ? xp : xp * WisdomAllyShare);
            if (whole)
            {
                ally.Fx.On(HeroEffects.LevelUp, ally);
                SimFx.Alert(OverheadAlertType.Xp, ally, Maths.RoundEven(xp), ally.Team);
            }
        }
    }
}
