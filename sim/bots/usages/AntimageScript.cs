namespace Kelvo.Sim;

/// <summary>
/// The mana-cutter's spells need an order that separate usages cannot express. Other heroes have none of them and pass through.
/// </summary>
internal static class AntimageScript
{
    private const string Blink = "antimage_blink";

    /// <summary>True when a spell was cast at the enemy.</summary>
    public static bool Fight(BotBrain brain, HeroUnit enemy) =>
        brain.Diff > BotDifficulty.Passive && brain.Hero.Logic<AntimageManaBreak>() is not null
        && (TryVoid(brain.Hero, enemy) || TryCounterspell(brain.Hero, enemy) || TryBlinkAt(brain, enemy));

    /// <summary>True when the bot blinked homewards.</summary>
    public static bool Escape(BotBrain brain)
    {
        var me = brain.Hero;
        var home = brain.Team.HomePoint;
        return me.Ability(Blink) is { IsReady: true } blink && brain.NearestEnemyHero(800) is not null && me.DistanceFrom(home) > 1500
            && Cast(me, new BotOrder(blink, Point: me.Position + (me.DirectionTo(home) * KelvoUnits.U(RangeOf(blink)))));
    }

    private static bool Cast(HeroUnit me, BotOrder order) => order.Give(me.Controller!);

    private static float RangeOf(AbilitySlot slot) => slot.Value("AbilityCastRange");

    private static bool TryVoid(HeroUnit me, HeroUnit enemy)
    {
        if (me.Ability("antimage_mana_void") is not { IsReady: true } spell || me.DistanceTo(enemy) >= RangeOf(spell))
            return false;

        float damage = enemy.MissingMana * spell.Value("mana_void_damage_per_mana") * (1 - enemy.MagicResist);
        return (enemy.Health <= damage || (enemy.HealthPct < 35 && damage > enemy.Health / 2)) && Cast(me, new BotOrder(spell, enemy));
    }

    private static bool TryCounterspell(HeroUnit me, HeroUnit enemy) =>
        me.Ability("antimage_counterspell") is { IsReady: true } spell && enemy.Orders.IsCasting && me.DistanceTo(enemy) < 900
        && Cast(me, new BotOrder(spell));

    /// <summary>With the scepter a blink also strengthens the next blow, so it is worth it over a much shorter way.</summary>
    private static bool TryBlinkAt(BotBrain brain, HeroUnit enemy)
    {
        var me = brain.Hero;
        bool wouldEmpower = me.HasScepter && enemy.MaxMana > 0 && me.Find<EmpoweredManaBreak>() is null;
        float distance = me.DistanceTo(enemy);
        return me.Ability(Blink) is { IsReady: true } blink && distance > me.AttackRange + (wouldEmpower ? 50 : 350)
            && !brain.UnderEnemyTower(enemy.Position) && blink.Value("min_blink_range") <= MathF.Min(distance - 100, RangeOf(blink))
            && Cast(me, new BotOrder(blink, Point: enemy.Position));
    }
}
