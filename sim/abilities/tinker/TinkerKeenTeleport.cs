namespace Kelvo.Sim;

/// <summary>A channelled journey to an allied building, and at higher levels to a creep or a hero.</summary>
[Ability("tinker_keen_teleport")]
public sealed class TinkerKeenTeleport : KitAbility
{
    private const string StartFx = "particles/items2_fx/teleport_start.qpcf";

    private Vector3 destination;
    private int startFx;
    private int endFx;
    private int loop;

    public override AimShape Aim => new(AimKind.Global);

    /// <summary>The place nearest to the point on a ring around the ally nearest to it; without an ally, home.</summary>
    public Vector3 Destination(Vector3 point)
    {
        var nearest = new BestUnit();
        foreach (var unit in Unit.All)
        {
            if (unit.IsAlive && unit.Team == Owner.Team && unit != Owner && IsAnchor(unit))
                nearest.Offer(unit, KelvoUnits.Flat(unit.Position, point));
        }
        if (nearest.Unit is not { } anchor)
            return Owner.SpawnPoint;
        float distance = Maths.Clamp(KelvoUnits.Flat(anchor.Position, point), V("minimun_distance"), V("maximum_distance"));
        return KelvoHeight.Snap(new Course(anchor.Position, Kit.Direction(point - anchor.Position, Vector3.UnitZ)).At(distance));
    }

    public override void OnSpellStart()
    {
        destination = Destination(AimWorld ?? Owner.Position);
        startFx = Fx.At(StartFx, Owner.Position).Lasting();
        endFx = Fx.At(TeleportLogic.EndFx, destination).Lasting();
        loop = Owner.PlaySound("Portal.Loop_Disappear");
        KelvoVision.Reveal(destination, V("vision_radius"), V("AbilityChannelTime"), Owner.Team);
    }

    public override void OnChannelFinish(bool interrupted)
    {
        Fx.Release(ref startFx);
        Fx.Release(ref endFx);
        Fx.Silence(ref loop);
        if (interrupted || !Owner.IsAlive)
            return;
        Owner.Teleport(destination);
        Projectiles.Dodge(Owner);
        Owner.PlaySound("Portal.Hero_Appear");
    }

    private bool IsAnchor(Unit unit) => unit switch
    {
        BuildingUnit building => building.Kind != BuildingKind.Fountain,
        CreepUnit => V("creep_teleport_level") <= Level,
        _ => unit.IsHero && V("hero_teleport_level") <= Level,
    };
}
