namespace Kelvo.Sim;

/// <summary>Shields an ally from magic and keeps fading it from sight.</summary>
[ItemBehaviour("item_glimmer_cape")]
public sealed class GlimmerCapeLogic : ItemLogic
{
    public override UnitFilterResult CastFilterTarget(Unit target) => Allow(target.Find<GlimmerBuildingLimit>() is null);

    public override string? CastFilterError(Unit target) =>
        target.Find<GlimmerBuildingLimit>() is not null ? "kelvo_hud_error_glimmmer_building" : null;

    public override void OnSpellStart()
    {
        var unit = ChosenUnit;
        Apply<GlimmerFade>(unit, V("duration"));
        if (unit is BuildingUnit)
            Apply<GlimmerBuildingLimit>(unit, V("building_duration_limit"));

        unit.PlaySound("Item.GlimmerCape.Activate");
        Fx.At("particles/items3_fx/glimmer_cape_initial_flash.qpcf", unit.Position).Release();
        ItemFx.Line(Owner, unit, ItemLine.GlimmerCape);
    }
}

/// <summary>The building has been hidden lately.</summary>
public sealed class GlimmerBuildingLimit : ItemMarker;

/// <summary>The cape's barrier; it renews its parent's invisibility after each action.</summary>
public sealed class GlimmerFade : BarrierModifier
{
    private float fadeAt;
    private FadeInvisibility? invisibility;

    public override string EffectName => "particles/items3_fx/glimmer_cape_initial.qpcf";
    public override float ThinkInterval => 0.1f;
    public override float MoveSpeedFlat => Parent.Invisible ? V("active_movement_speed") : 0;

    /// <summary>As long as the invisibility that it gives. Who carries it is hiding also while that has yet to set in.</summary>
    public override bool Invisible => invisibility is { IsAttached: true };

    protected override DamageType? Stops => DamageType.Magical;
    protected override bool EndsWhenUsedUp => false;

    public override void OnCreated()
    {
        Left = V("barrier_block");
        fadeAt = SimTime.Now + V("initial_fade_delay");
    }

    public override void OnRefresh() => Left = V("barrier_block");

    public override void OnOwnerAction() => fadeAt = SimTime.Now + V("secondary_fade_delay");

    public override void OnThink()
    {
        if (SimTime.Now > fadeAt && invisibility is not { IsAttached: true })
            invisibility = Parent.AddModifier(new FadeInvisibility(0), Caster, Ability, Remaining);
    }

    public override void OnDestroy() => invisibility?.Destroy();
}
