namespace Kelvo.Sim;

/// <summary>
/// The teleport scroll: a channel that carries the hero to an allied building or outpost, and with boots to a creep or hero.
/// </summary>
[ItemBehaviour(ItemNames.TpScroll)]
public sealed class TeleportLogic : ItemLogic
{
    public const string EndFx = "particles/items2_fx/teleport_end.qpcf";

    private const float OutpostChannel = 4;
    private const float UpgradedBootsChannelCut = 1;
    private const float BootsCooldown = 40;

    private TeleportDestination destination;
    private float channel;
    private int startEffect;
    private int originEffect;
    private int endEffect;
    private TeleportingModifier? teleporting;
    private BootsOfTravelIncoming? incoming;

    public bool HasBoT => Inv.Has(TravelBootsLogic.Boots) || HasBoT2;

    public bool HasBoT2 => Inv.Has(TravelBootsLogic.UpgradedBoots);

    public TargetType Types => TargetType.Building | (HasBoT ? TargetType.Creep : 0) | (HasBoT2 ? TargetType.Hero : 0);

    public override string ChannelActivity => "ACT_KELVO_TELEPORT";

    public override AimShape Aim => default;

    public override bool TargetFilter(Unit target) =>
        target != Owner
            && UnitFilter.Check(Owner, target, TargetTeam.Friendly, Types, TargetFlags.Invulnerable) == UnitFilterResult.Success;

    public override float CooldownOnCast(float standard) => HasBoT && standard > 0 ? Item.Hastened(BootsCooldown) : standard;

    public override float ChannelTimeOnCast(float standard) => channel > 0 ? channel : standard;

    public override void OnSpellStart()
    {
        var fountain = BuildingUnit.AllBuildings.Find(building => building.Kind == BuildingKind.Fountain && building.Team == Owner.Team);
        destination = TeleportDestination.Pick(this, AimWorld ?? Target?.Position ?? fountain?.Position ?? Owner.SpawnPoint);
        channel = (destination.Outpost ? OutpostChannel : V("AbilityChannelTime")) - (HasBoT2 ? UpgradedBootsChannelCut : 0);
        channel += HasBoT ? 0 : TeleportCrowd.Join(Owner.Team, destination, fountain);
        StartEffects();
        teleporting = Apply(Owner, new TeleportingModifier(Owner.Position, destination.Point, channel, startEffect), -1);
        incoming = destination.Follows is null ? null : Apply<BootsOfTravelIncoming>(destination.Follows, -1);
        KelvoVision.Reveal(destination.Point, V("vision_radius"), channel, Owner.Team);
    }

    public override void OnChannelFinish(bool interrupted)
    {
        incoming?.Destroy();
        SimFx.Release(startEffect, interrupted);
        SimFx.Release(originEffect, interrupted);
        SimFx.Release(endEffect, interrupted);
        if (!interrupted && Owner.IsAlive)
            Arrive();

        teleporting?.Destroy();
        teleporting = null;
        incoming = null;
        destination = default;
        channel = 0;
        if (!HasBoT)
            SpendCharge();
    }

    private void Arrive()
    {
        Owner.Teleport(destination.Follows is { IsAlive: true } unit ? unit.Position : destination.Point);
        Owner.FindClearSpace();
        Projectiles.Dodge(Owner);
        foreach (var modifier in Owner.Hooks(ModifierTrait.OnParentTeleported))
            modifier.OnParentTeleported();
    }

    private void StartEffects()
    {
        startEffect = Fx.On("particles/items2_fx/teleport_start.qpcf", Owner);
        originEffect = Fx.At("particles/items2_fx/teleport_origin.qpcf", Owner.Position, Owner.Object.Rotation);
        foreach (int effect in (ReadOnlySpan<int>)[startEffect, originEffect])
            new Fx(effect).Value(2, Vector3.One).Value(7, channel);

        var end = destination.Follows?.Position ?? destination.Point;
        endEffect = destination.Follows is { } followed ? Fx.On(EndFx, followed) : Fx.At(EndFx, end).Lasting();
        new Fx(endEffect).Point(1, end)
            .Bind(1, destination.Follows)
            .Point(5, end)
            .Value(2, Vector3.One)
            .Bind(3, Owner, "attach_fx")
            .Value(4, Owner.ModelScaleMult);
    }
}
