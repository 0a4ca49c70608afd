using System.Runtime.InteropServices;

namespace Kelvo.Sim;

/// <summary>
/// Selects and writes what a side sees: entities, viewers and the scoreboard. Within a frame this is written once for all its players
/// on other machines.
/// </summary>
[SurvivesWorld]
public static class SnapshotWriter
{
    private const float DeadCourierShownSeconds = 2;
    private const float BriefStunSeconds = 0.35f;

    private static readonly Snapshot radiant = new();
    private static readonly Snapshot dire = new();

    /// <summary>The frame's rows that a side was already shown, by the unit's place in the list of all; the others are empty.</summary>
    private static readonly List<EntityState> written = [];

    private static bool inFrame;

    public static void BeginFrame()
    {
        radiant.Tick = 0;
        dire.Tick = 0;
        written.Clear();
        inFrame = true;
    }

    public static void EndFrame() => inFrame = false;

    /// <summary>Fills in everything that the player's side sees, and notes the entities as known to the player.</summary>
    public static void Write(Snapshot snapshot, MatchServer.Player player)
    {
        var hero = Exists(player.Hero) ? player.Hero : null;
        var side = hero?.Team ?? Team.None;
        snapshot.Team = side;
        snapshot.Player = player.Id;
        snapshot.HeroId = hero?.Id ?? 0;
        snapshot.FowVersion = KelvoVision.Instance?.Version ?? 0;
        snapshot.Roshan = BossTimers.Roshan(side);
        snapshot.Tormentor = BossTimers.Tormentor(side);

        if (player.Link is { IsNetwork: true } && Shared(side) is { } shared)
        {
            if (shared.Tick != MatchServer.Tick)
            {
                shared.ClearWorld();
                WriteWorld(shared, side);
                shared.Tick = MatchServer.Tick;
            }

            snapshot.Borrow(shared);
        }
        else
        {
            WriteWorld(snapshot, side);
        }

        foreach (ref readonly var row in CollectionsMarshal.AsSpan(snapshot.Entities))
            player.Known.Add(row.Id);
    }

    /// <summary>What both sides see alike of a unit.</summary>
    private static EntityState StateOf(Unit unit) => new()
    {
        Id = unit.Id,
        Team = unit.Team,
        Npc = unit.Def.Name,
        Pos = unit.Position,
        Yaw = unit.Object.Yaw,
        Alive = unit.IsAlive,
        Health = unit.Health,
        MaxHealth = unit.MaxHealth,
        Mana = unit.Mana,
        MaxMana = unit.MaxMana,
        Armor = unit.Armor,
        MoveSpeed = unit.MoveSpeed,
        Barrier = unit.BarrierAmount,
        BarrierMax = unit.BarrierMax,
        Flags = FlagsOf(unit),
        Orbs = unit.OrbState,
        Activity = unit.Activity,
        ActivitySpeed = unit.ActivitySpeed,
        ActivityMods = unit.ActivityMods,
        ActivitySeq = unit.ActivitySeq,
        Gesture = unit.GestureActivity,
        GestureMods = unit.GestureMods,
        GestureSeq = unit.GestureSeq,
        Appearance = unit.Appearance,
        StatusFx = unit.StatusFx,
        Model = unit.ModelOverride,
        ModelScale = unit.ModelScaleMult,
        Translucency = unit.Translucency,
    };

    private static Snapshot? Shared(Team side) => side switch
    {
        _ when !inFrame || MatchServer.ReferencePublish => null,
        Team.Radiant => radiant,
        Team.Dire => dire,
        _ => null,
    };

    private static void WriteWorld(Snapshot snapshot, Team side)
    {
        WriteUnits(snapshot.Entities, side);
        WriteObjects(snapshot.Entities, side);
        KelvoVision.CopyViewers(side, snapshot.Viewers);
        PlayerStateWriter.WritePlayers(snapshot, side);
    }

    private static void WriteUnits(List<EntityState> rows, Team side)
    {
        for (int place = 0; place < Unit.All.Count; place++)
        {
            var unit = Unit.All[place];
            bool courierGone = unit is CourierUnit { IsAlive: false } && SimTime.Now - unit.DeathTime > DeadCourierShownSeconds;
            if (unit.Def is null || courierGone || !KelvoVision.Visible(unit, side))
                continue;

            var row = inFrame ? WrittenOnce(unit, place) : StateOf(unit);
            Classify(ref row, unit, side);
            rows.Add(row);
        }
    }

    private static EntityState WrittenOnce(Unit unit, int place)
    {
        if (written.Count == 0)
            CollectionsMarshal.SetCount(written, Unit.All.Count);
        ref var row = ref CollectionsMarshal.AsSpan(written)[place];
        if (row.Id == 0)
            row = StateOf(unit);
        return row;
    }

    private static void WriteObjects(List<EntityState> rows, Team side)
    {
        foreach (var mapObject in MapObject.All)
            rows.Add(mapObject.StateFor(side));

        foreach (var pickup in Pickups.All)
        {
            if (!pickup.Available || !pickup.VisibleTo(side))
                continue;

            var row = new EntityState { Id = pickup.Id, Pos = pickup.Position, Alive = true };
            if (pickup is RuneObject rune)
                rows.Add(row with { Kind = EntityKind.Rune, Variant = (int)rune.Type });
            else if (pickup is GroundItem item)
                rows.Add(row with { Kind = EntityKind.Item, Npc = item.Def.Name });
        }
    }

    private static void Classify(ref EntityState row, Unit unit, Team viewer)
    {
        if (viewer == unit.Team)
            row.Mobility = MobilityOf(unit);

        switch (unit)
        {
            case HeroUnit hero:
                row.Kind = EntityKind.Hero;
                row.Level = hero.Level;
                break;
            case IllusionUnit illusion:
                bool own = viewer == illusion.Team;
                row.Kind = own ? EntityKind.Illusion : EntityKind.Hero;
                row.Owner = own ? illusion.Owner?.Id ?? 0 : 0;
                row.Level = illusion.Source?.Level ?? 1;

                // The tint of a borrowed form would cover the one by which its own side knows an image.
                if (own && row.StatusFx == illusion.Find<MorphlingImage>()?.StatusEffect)
                    row.StatusFx = null;
                break;
            case BuildingUnit building:
                row.Kind = EntityKind.Building;
                row.ViewKey = building.ViewKey;
                row.State = building.DamageLevel;
                break;
            case WardUnit:
                row.Kind = EntityKind.Ward;
                break;
            default:
                row.BlastRadius = (int)unit.BlastRadius;
                row.Owner = Squad.OwnerOf(unit)?.Id ?? 0;
                break;
        }
    }

    private static Mobility MobilityOf(Unit unit) =>
        (unit.FlyingPathing ? Mobility.Flies : 0)
        | (unit.NoUnitCollision ? Mobility.Phased : 0)
        | (unit.IsRooted ? Mobility.Rooted : 0)
        | (unit.Any(ModifierTrait.Stunned, static m => m.Stunned && m.Remaining > BriefStunSeconds) ? Mobility.StunnedForLong : 0)
        | (unit.IsStunned || unit.TauntedBy is not null || unit.IsFeared || unit.Orders.IsInCastPoint ? Mobility.Held : 0);

    private static EntityFlags FlagsOf(Unit unit) =>
        (unit.Invulnerable ? EntityFlags.Invulnerable : 0)
        | (unit.Invisible ? EntityFlags.Invisible : 0)
        | (unit.TrueSight > 0 ? EntityFlags.TrueSight : 0)
        | (unit.IsHexed ? EntityFlags.Hexed : 0)
        | (unit.Lifted ? EntityFlags.Lifted : 0)
        | (unit.Untargetable ? EntityFlags.Unselectable : 0)
        | (unit.NoHealthBar ? EntityFlags.NoHealthBar : 0)
        | (unit.NoDraw ? EntityFlags.NoDraw : 0);
}
