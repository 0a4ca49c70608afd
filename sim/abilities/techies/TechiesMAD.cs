namespace Kelvo.Sim;

/// <summary>Mana regeneration, and a keg that the hero leaves where he dies. With the shard he plants one to light later.</summary>
[Ability("techies_mutually_assured_destruction")]
public sealed class TechiesMAD : KitAbility
{
    private const string CastPointFx = "particles/units/heroes/hero_techies/techies_mad_castpoint.qpcf";

    private TechiesInnateMineUnit? planted;
    private int castFx;

    public override bool CanCast => Owner.HasShard;
    public override bool ActiveNow => Owner.HasShard;
    public override AimShape Aim => new(AimKind.Point, CastRange, V("radius"));

    private AbilitySlot? Detonate => Owner.Logic<TechiesFocusedDetonate>()?.Slot;

    public override void OnPhaseStart() =>
        castFx = Fx.From(CastPointFx, Owner, null).Size(1, V("radius")).Point(2, AimPoint(CastRange)).Bind(4, Owner);

    public override void OnPhaseInterrupted() => Fx.Release(ref castFx);

    public override void OnSpellStart()
    {
        Fx.Release(ref castFx);
        planted = new TechiesInnateMineUnit(this).Plant(AimPoint(CastRange));
        if (planted is not null)
            Slot.ShowCompanion(Detonate, true);
    }

    public override void Think()
    {
        if (planted is { IsAlive: false })
            Fire();
        if (planted is null)
            Slot.ShownOverride = Owner.HasShard ? true : null;
    }

    public override void OnOwnerDied(DamageInfo killingBlow) => new TechiesInnateMineUnit(this).Plant(Owner.Position)?.Arm();

    /// <summary>Lights the waiting keg, if it is still there, and gives the panel its own button back.</summary>
    public void Fire()
    {
        if (planted is { IsAlive: true })
            planted.Arm();
        planted = null;
        Slot.ShowCompanion(Detonate, false);
    }

    protected override void KeepPassives() => Keep<TechiesMADModifier>();

    protected override void OnLevelChanged() => Detonate?.RaiseTo(1);
}

/// <summary>Lights the planted keg.</summary>
[Ability("techies_focused_detonate")]
public sealed class TechiesFocusedDetonate : KitAbility
{
    public override void OnSpellStart() => Owner.Logic<TechiesMAD>()?.Fire();
}

/// <summary>Regeneration of a share of the maximum mana.</summary>
public sealed class TechiesMADModifier : KitPassive
{
    public override float ManaRegen => Parent.MaxMana * V("bonus_mana_as_mana_regen") / 100;
}

/// <summary>The keg. Its blast grows with the hero's maximum mana.</summary>
public sealed class TechiesInnateMineUnit(TechiesMAD ability) : TechiesTrapUnit(ability)
{
    private const string Npc = "npc_kelvo_techies_innate_mine";
    private const string TriggerFx = "particles/units/heroes/hero_techies/techies_mad_trigger.qpcf";
    private const string ExplodeFx = "particles/units/heroes/hero_techies/techies_mad_explode.qpcf";
    private const string ScorchFx = "particles/units/heroes/hero_techies/techies_mad_scorch.qpcf";

    private float? boomAt;
    private int warning;

    public TechiesInnateMineUnit? Plant(Vector3 point)
    {
        if (!Make(Npc, KelvoHeight.Snap(point), mine: true))
            return null;
        Fx.Witnessed.Sound("Hero_Techies.RemoteMine.Plant", Position);
        return this;
    }

    public void Arm()
    {
        if (boomAt.HasValue)
            return;
        boomAt = SimTime.Now + V("explosion_delay");
        warning = Fx.At(TriggerFx, Position).Point(0, Position).Size(1, V("radius")).Bind(4, this);
        PlaySound("Hero_Techies.RemoteMine.Priming");
    }

    protected override void Live()
    {
        if (SimTime.Now >= boomAt)
            Explode();
    }

    protected override void ReleaseEffects() => Fx.Release(ref warning);

    private void Explode()
    {
        float damage = V("base_damage") + Owner.MaxMana * V("max_mana_pct_as_damage") / 100;
        Fx.Witnessed.At(ExplodeFx, Position).Point(0, Position).Size(1, V("radius")).Release();
        Fx.Witnessed.Sound("Hero_Techies.RemoteMine.Detonate", Position);
        using var foes = Kit.FindableFoes(Owner, Position, V("radius"));
        foreach (var foe in foes)
        {
            Blast(foe, damage);
            Fx.On(ScorchFx, foe).Bind(0, foe).Bind(1, foe, Attachments.HitLocation);
        }
        Remove();
    }
}
