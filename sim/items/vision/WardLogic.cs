namespace Kelvo.Sim;

/// <summary>Plants a ward, or hands one to an allied hero.</summary>
[ItemBehaviour(ItemNames.ObserverWard)]
[ItemBehaviour(ItemNames.SentryWard)]
public class WardLogic : ItemLogic
{
    private const float SentryVision = 150;
    private const float SentryVisionTime = 12;
    private const float PostCooldown = 0.5f;
    private const float AimRadius = 60;
    private const float TapRangeFraction = 0.4f;
    private const float TapStep = 20;

    public virtual bool Sentry => Def.Name == ItemNames.SentryWard;

    public override AimShape Aim => new(AimKind.Point, CastRange, AimRadius);

    public override bool AllowSelfTarget => false;

    public override bool CastFiltered => AimWorld is { } point && !KelvoNav.Walkable(point, Team.None);

    protected virtual float Lifetime => V("lifetime");

    public static WardUnit Place(Unit caster, Vector3 point, bool sentry, float lifetime, float trueSight)
    {
        string name = sentry ? "npc_kelvo_sentry_wards" : "npc_kelvo_observer_wards";
        var ward = new SceneObject(name, point, Quaternion.Identity).Add<WardUnit>();
        ward.Init(name, caster.Team, ItemDef.Get(ItemOf(sentry))!, lifetime, sentry ? trueSight : 0);
        ward.Fx.On(ItemFx.WardSpawn, ward);
        ward.Fx.Witnessed.Sound(sentry ? "KELVO_Item.SentryWard.Activate" : "KELVO_Item.ObserverWard.Activate", point);
        if (sentry)
            KelvoVision.Reveal(point, SentryVision, SentryVisionTime, caster.Team);

        return ward;
    }

    public override UnitFilterResult CastFilterTarget(Unit target) => Allow(target is HeroUnit && (target != Owner || AllowSelfTarget));

    public override string CastFilterError(Unit target) => target == Owner ? CastErrors.CantCastOnSelf : "kelvo_hud_error_cant_share_ward";

    public override bool TargetFilter(Unit target) =>
        target.IsAlive && target.Team == Owner.Team && CastFilterTarget(target) == UnitFilterResult.Success;

    public override void OnEquip() => SimDelay.After(0, () => WardDispenserLogic.Merge(Inv));

    public override void OnSpellStart()
    {
        bool used = Target is HeroUnit { IsAlive: true } ally && ally != Owner ? Share(ally) : Plant();
        if (used)
        {
            Item.CooldownEnd = SimTime.Now + PostCooldown;
            TakeOne();
        }
    }

    protected static string ItemOf(bool sentry) => sentry ? ItemNames.SentryWard : ItemNames.ObserverWard;

    /// <summary>One ward of the current kind has left the item.</summary>
    protected virtual void TakeOne() => SpendCharge();

    private bool Share(HeroUnit ally)
    {
        bool taken = HandOver(ally, ItemOf(Sentry));
        if (taken)
            ItemFx.Line(Owner, ally, Sentry ? ItemLine.SentryWard : ItemLine.ObserverWard);

        return taken;
    }

    private bool Plant()
    {
        bool aimed = AimWorld is not null || AimShape.IsAimed(AimVector);
        var point = aimed ? CastPoint : OpenGroundAhead(TapRangeFraction * CastRange);
        bool free = KelvoNav.Walkable(point, Team.None);
        if (free)
            Place(Owner, point, Sentry, Lifetime, V("true_sight_range"));

        return free;
    }

    /// <summary>The point at that distance, or before the wood or cliff that covers it.</summary>
    private Vector3 OpenGroundAhead(float distance)
    {
        while (distance > 0 && !KelvoNav.Walkable(InFront(distance), Team.None))
            distance -= TapStep;

        return InFront(Math.Max(0, distance));
    }
}
