namespace Kelvo.Sim;

/// <summary>A side's emergency shield: its buildings and lane creeps are invulnerable for a moment.</summary>
public static class Glyph
{
    public const float DurationStructures = 7;
    public const float DurationCreeps = 3;
    public const float Cooldown = 300;
    public const int MultishotTargets = 5;
    public const string Particle = "particles/items_fx/glyph.qpcf";
    public const string FxCreeps = "particles/items_fx/glyph_creeps.qpcf";

    private static readonly Dictionary<Team, float> readyAt = [];
    private static readonly HashSet<(Team, BuildingKind, int Tier)> spentResets = [];

    public static event Action<Team>? Used;

    public static float CooldownLeft(Team team) => MathF.Max(0, readyAt.GetValueOrDefault(team) - SimTime.Now);

    public static bool Use(Team team)
    {
        if (team is Team.None or Team.Neutral || CooldownLeft(team) > 0)
            return false;
        readyAt[team] = SimTime.Now + Cooldown;
        foreach (var unit in Unit.All)
        {
            if (unit.Team != team)
                continue;
            if (unit is BuildingUnit { Kind: not BuildingKind.Fountain })
                unit.AddOrRefresh<GlyphModifier>(unit, null, DurationStructures);
            else if (unit is CreepUnit && Exists(unit.Object.Get<CreepAI>()))
                unit.AddOrRefresh<GlyphModifier>(unit, null, DurationCreeps);
        }
        Used?.Invoke(team);
        return true;
    }

    /// <summary>A side's first lost tower of tier 1, of tier 2 and its first lost melee barracks each make the glyph ready.</summary>
    public static void OnBuildingLost(BuildingUnit building)
    {
        bool qualifies = building is { Kind: BuildingKind.Tower, Tier: 1 or 2 } or { MeleeBarracks: true };
        if (qualifies && spentResets.Add((building.Team, building.Kind, building.Tier)))
            readyAt.Remove(building.Team);
    }

    [ClearAtWorldStart]
    public static void Reset()
    {
        readyAt.Clear();
        spentResets.Clear();
    }
}

/// <summary>The glyph's invulnerability.</summary>
public sealed class GlyphModifier : Modifier
{
    private const float DefaultRingRadius = 100;

    public override bool IsHidden => true;
    public override bool Invulnerable => true;

    public override void OnCreated()
    {
        Effect = Fx.On(Parent is BuildingUnit ? Glyph.Particle : Glyph.FxCreeps, Parent);
        if (Parent is not BuildingUnit)
            return;
        float ring = Parent.Def.F("RingRadius");
        new Fx(Effect).Value(1, ring > 0 ? ring : DefaultRingRadius);
    }
}
