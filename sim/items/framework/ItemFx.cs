namespace Kelvo.Sim;

/// <summary>The effects and effect operations that item behaviours share.</summary>
public static class ItemFx
{
    public const string WardSpawn = "particles/items2_fx/ward_spawn_generic.qpcf";
    public const string CastLine = "particles/items_fx/generic_item_spell_caster.qpcf";
    public const string ClapEffect = "particles/units/heroes/hero_brewmaster/brewmaster_thunder_clap_debuff.qpcf";
    public const string ClapStatus = "particles/status_fx/status_effect_brewmaster_thunder_clap.qpcf";

    private const float CoincideSquared = 0.000001f;

    /// <summary>Whether damage from the unit counts as a player's, which breaks potions and locks some items.</summary>
    public static bool IsPlayerSource(Unit? unit) => unit is HeroUnit or IllusionUnit or RoshanUnit or ISummonedUnit { Owner: not null };

    /// <summary>The same for the damage itself; what a blow takes only later has counted when it fell.</summary>
    public static bool IsPlayerBlow(DamageInfo d) => !d.HpLoss && IsPlayerSource(d.Attacker);

    /// <summary>Draws the line from the user of an item to its target.</summary>
    public static void Line(Unit caster, Unit target, ItemLine look)
    {
        if (caster != target)
            caster.Fx.Between(CastLine, caster, target).Value(2, (int)look).Release();
    }

    /// <summary>The direction on the ground from one point to another, or the fallback when they coincide.</summary>
    public static Vector3 Heading(Vector3 from, Vector3 to, Vector3 fallback) =>
        KelvoUnits.FlatMetresSquared(from, to) > CoincideSquared ? (to - from).Flat().Normalized() : fallback;
}
