namespace Kelvo.Ui;

/// <summary>Chooses the unit or the tree that an aimed ability or item goes to.</summary>
internal static class HudTargets
{
    /// <summary>In game units.</summary>
    private const float TreePickRadius = 200f;
    private const float HeroPickRadius = 90f;

    /// <summary>A value of the ability at its present level; 0 when it has none of that name.</summary>
    public static float ValueOf(AbilityMirror ability, string key) =>
        ability.Def!.Has(key) ? ability.Def.Value(key, Math.Max(ability.Level, 1), ability.Owner) : 0f;

    /// <summary>The caster competes with the other units when the ability may be cast on oneself.</summary>
    public static ClientEntity? AbilityTarget(AbilityMirror ability, Vector3 way)
    {
        var self = ability.AllowSelfTarget ? ClientWorld.Me : null;
        if (self is not null && IsTap(way))
            return self;

        var other = ClientWorld.PickAbilityTarget(ability, way);
        if (self is null || other is null)
            return other ?? self;

        var point = self.ViewPos + way * KelvoUnits.U(ability.CastRange);
        return KelvoUnits.Flat(self.ViewPos, point) < KelvoUnits.Flat(other.ViewPos, point) ? self : other;
    }

    public static ClientEntity? ItemTarget(ItemMirror item, Vector3 way)
    {
        if (IsTap(way) && (item.AllowSelfTarget || item.Def?.Name == "item_essence_distiller"))
            return ClientWorld.Me;
        if (!item.NeedsTarget || item.Def is not { } def)
            return null;

        bool enemyOnly = !item.CanTargetAllies && def.TargetTeam.Contains("CUSTOM") && !def.TargetTeam.Contains("FRIENDLY");
        return ClientWorld.PickUnitTarget(def, item.Aim.Distance, item.CanTargetAllies, way, enemyOnly);
    }

    /// <summary>Whether an item for units that takes trees too finds no unit in its aim, but a tree at the aimed point.</summary>
    public static bool FallsBackOnTree(ItemMirror item, Vector3 way, Vector3 point) =>
        item.NeedsTarget && item.Def is { } def && (def.TypeMask & TargetType.Tree) != 0
        && ItemTarget(item, way) is null && TreeAt(point) >= 0;

    /// <summary>The other hero who stands at the point, for an item that is aimed at the ground or a tree but accepts heroes too.</summary>
    public static ClientEntity? HeroAt(ItemMirror item, Vector3 point)
    {
        if (item.NeedsTarget || item.Def is not { } def || !def.Is(AbilityBehavior.UnitTarget) || (def.TypeMask & TargetType.Hero) == 0)
            return null;

        ClientEntity? nearest = null;
        float distance = HeroPickRadius;
        foreach (var unit in ClientWorld.All)
        {
            var side = unit.Team == ClientWorld.LocalTeam ? TargetTeam.Friendly : TargetTeam.Enemy;
            bool accepted = unit is { Kind: EntityKind.Hero, Alive: true, Visible: true } && (def.TeamMask & side) != 0;
            if (accepted && unit != ClientWorld.Me && KelvoUnits.Flat(unit.ViewPos, point) < distance)
            {
                nearest = unit;
                distance = KelvoUnits.Flat(unit.ViewPos, point);
            }
        }
        return nearest;
    }

    /// <summary>The number of the standing tree nearest to the point, planted or the map's own; -1 when none is near.</summary>
    public static int TreeAt(Vector3 point)
    {
        int nearest = -1;
        float distance = TreePickRadius;
        for (int i = 0; i < KelvoTrees.All.Count; i++)
        {
            if (KelvoTrees.All[i] is { Alive: true } tree && KelvoUnits.Flat(tree.Position, point) < distance)
            {
                nearest = i;
                distance = KelvoUnits.Flat(tree.Position, point);
            }
        }

        int planted = KelvoTempTrees.Nearest(point, KelvoUnits.U(distance), out _);
        return planted >= 0 ? planted : nearest;
    }

    private static bool IsTap(Vector3 way) => way.LengthSquared() <= 1e-4f;
}
