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

    /// <summary>Starts an effect at a point whose control point 1 holds a radius.</summary>
    public static int Ring(string effect, Vector3 center, float radius, Team? onlyTeam = null)
    {
        int id = SimFx.Create(effect, center, team: onlyTeam);
        SimFx.ControlPointValue(id, 1, new Vector3(radius));
        return id;
    }

    /// <summary>Starts an effect that leads from a point, its control point 0, to a unit, its control point 1.</summary>
    public static int Towards(string effect, Vector3 from, Unit to)
    {
        int id = SimFx.Create(effect, from);
        SimFx.ControlPoint(id, 0, from);
        SimFx.ControlPointEnt(id, 1, to, Attachments.HitLocation);
        return id;
    }

    /// <summary>Starts an effect whose first two control points hold on to two units.</summary>
    public static int Between(string effect, Unit from, Unit to, string? fromAttachment = Attachments.HitLocation)
    {
        int id = SimFx.Create(effect, from.Position);
        SimFx.ControlPointEnt(id, 0, from, fromAttachment);
        SimFx.ControlPointEnt(id, 1, to, Attachments.HitLocation);
        return id;
    }

    /// <summary>Draws the line from the user of an item to its target.</summary>
    public static void Line(Unit caster, Unit target, ItemLine look)
    {
        if (caster != target)
        {
            int id = Between(CastLine, caster, target);
            SimFx.ControlPointValue(id, 2, new Vector3((int)look, 0, 0));
            SimFx.Release(id);
        }
    }

    /// <summary>The direction on the ground from one point to another, or the fallback when they coincide.</summary>
    public static Vector3 Heading(Vector3 from, Vector3 to, Vector3 fallback) =>
        KelvoUnits.FlatMetresSquared(from, to) > CoincideSquared ? (to - from).Flat().Normalized() : fallback;
}
