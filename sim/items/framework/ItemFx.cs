namespace Kelvo.Sim;

/// <summary>The effects and effect operations that item behaviours share.</summary>
public static class ItemFx
{
    public const string WardSpawn = "particles/items2_fx/ward_spawn_generic.qpcf";
    public const string WardDie = "particles/items2_fx/ward_die_generic.qpcf";
    public const string SentryDie = "particles/items2_fx/ward_die_generic_sentry.qpcf";
    public const string CastLine = "particles/items_fx/generic_item_spell_caster.qpcf";

    /// <summary>Whether damage from the unit counts as a player's, which breaks potions and locks some items.</summary>
    public static bool IsPlayerSource(Unit? unit) => unit is HeroUnit or IllusionUnit or RoshanUnit or ISummonedUnit { Owner: not null };

    /// <summary>Starts an effect that follows a unit.</summary>
    public static int On(Unit unit, string effect) => SimFx.Create(effect, unit.Position, follow: unit);

    /// <summary>Plays an effect on a unit once.</summary>
    public static void Flash(Unit unit, string effect) => SimFx.Release(On(unit, effect));

    /// <summary>Plays an effect at a point once.</summary>
    public static void Flash(Vector3 point, string effect) => SimFx.Release(SimFx.Create(effect, point));

    /// <summary>Plays a sound that follows a unit.</summary>
    public static int Sound(string name, Unit unit) => SimFx.Sound(name, unit.Position, unit);

    /// <summary>Starts an effect whose first two control points hold on to two units.</summary>
    public static int Between(string effect, Unit from, Unit to, string fromAttachment = Attachments.HitLocation)
    {
        int id = SimFx.Create(effect, from.Position);
        SimFx.ControlPointEnt(id, 0, from, fromAttachment);
        SimFx.ControlPointEnt(id, 1, to, Attachments.HitLocation);
        return id;
    }

    /// <summary>The line from the user of an item to its target; the variant selects the item's look.</summary>
    public static void Line(Unit? caster, Unit? target, int variant)
    {
        if (Exists(caster) && Exists(target) && caster != target)
        {
            int id = Between(CastLine, caster, target);
            SimFx.ControlPointValue(id, 2, new Vector3(variant, 0, 0));
            SimFx.Release(id);
        }
    }
}
