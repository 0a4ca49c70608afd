namespace Kelvo.Sim;

/// <summary>The mana-cutter: the void when it kills, the shield against a cast, and a blink in or out.</summary>
[BotScript("npc_kelvo_hero_antimage")]
internal sealed class AntimageScript : HeroScript
{
    private const string Blink = "antimage_blink";

    public override bool Fight(HeroUnit enemy) => TryVoid(enemy) || TryCounterspell(enemy) || TryBlinkAt(enemy);

    public override bool Retreat()
    {
        var home = Brain.Team.HomePoint;
        return Me.Ability(Blink) is { IsReady: true } blink && Brain.NearestEnemyHero(800) is not null && Me.DistanceFrom(home) > 1500
            && Cast(new BotOrder(blink, Point: Me.Position + (Me.DirectionTo(home) * KelvoUnits.U(RangeOf(blink)))));
    }

    private static float RangeOf(AbilitySlot slot) => slot.Value("AbilityCastRange");

    private bool TryVoid(HeroUnit enemy)
    {
        if (enemy.Invulnerable || Me.Ability("antimage_mana_void") is not { IsReady: true } spell || Me.DistanceTo(enemy) >= RangeOf(spell))
            return false;

        float damage = enemy.MissingMana * spell.Value("mana_void_damage_per_mana") * (1 - enemy.MagicResist);
        return (enemy.Health <= damage || (enemy.HealthPct < 35 && damage > enemy.Health / 2)) && Cast(new BotOrder(spell, enemy));
    }

    private bool TryCounterspell(HeroUnit enemy) =>
        Me.Ability("antimage_counterspell") is { IsReady: true } spell && enemy.Orders.IsCasting && Me.DistanceTo(enemy) < 900
        && Cast(new BotOrder(spell));

    /// <summary>With the scepter a blink also strengthens the next blow, so it is worth it over a much shorter way.</summary>
    private bool TryBlinkAt(HeroUnit enemy)
    {
        bool wouldEmpower = Me.HasScepter && enemy.MaxMana > 0 && Me.Find<EmpoweredManaBreak>() is null;
        float distance = Me.DistanceTo(enemy);
        return Me.Ability(Blink) is { IsReady: true } blink && Me.WayToHit(enemy) > (wouldEmpower ? 0 : 300)
            && !Brain.UnderEnemyTower(enemy.Position) && blink.Value("min_blink_range") <= MathF.Min(distance - 100, RangeOf(blink))
            && Brain.SafeAt(enemy.Position) && Cast(new BotOrder(blink, Point: enemy.Position));
    }
}
