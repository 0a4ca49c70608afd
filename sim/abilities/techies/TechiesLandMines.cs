namespace Kelvo.Sim;

/// <summary>Buries a mine, which may not lie near another of the hero's.</summary>
[Ability("techies_land_mines")]
public sealed class TechiesLandMines : KitAbility, IExtraReach
{
    public float ExtraReach => Owner.HasScepter ? V("cast_range_scepter_bonus") : 0;
    public override AimShape Aim => new(AimKind.Point, CastRange, V("radius"));

    public override bool CastFiltered
    {
        get
        {
            var point = AimWorld ?? AimPoint(CastRange);
            using var mines = Summon.Living<TechiesLandMineUnit>(Owner);
            return mines.Exists(mine => KelvoUnits.Flat(mine.Position, point) < V("placement_radius"));
        }
    }

    public override void OnSpellStart()
    {
        var point = AimPoint(CastRange);
        new TechiesLandMineUnit(this).Plant(point);
        Fx.Witnessed.Sound("Hero_Techies.RemoteMine.Plant", point);
    }

    protected override void Subscribe() => ListenDied(Gloat);

    protected override void KeepPassives() => Keep<ExtraReachPassive>();

    protected override void OnLevelChanged() => Owner.Logic<TechiesMinefieldSign>()?.Slot.RaiseTo(1);

    private void Gloat(Unit victim, DamageInfo killingBlow)
    {
        if (killingBlow.Ability == Slot && (victim is IllusionUnit copy ? copy.Owner : victim) is HeroUnit listener)
            Talker.Speak(Owner, SpeechConcept.Custom, Talker.Query().Set("istechiesminitaunt", "yes"), SpeechTo.Single, listener: listener);
    }
}

/// <summary>A mine. It goes off when enemies have been near it for long enough without a break.</summary>
public sealed class TechiesLandMineUnit(TechiesLandMines ability) : TechiesTrapUnit(ability)
{
    private const string Npc = "npc_kelvo_techies_land_mine";
    private const string ExplodeFx = "particles/units/heroes/hero_techies/techies_land_mine_explode.qpcf";

    private float armedAt;
    private float? sensedSince;

    public override float BlastRadius => V("radius");

    public void Plant(Vector3 point)
    {
        armedAt = SimTime.Now + V("activation_delay");
        Make(Npc, point, mine: true);
    }

    protected override void Live()
    {
        if (SimTime.Now < armedAt)
            return;
        using var near = Area.Find(Owner, Position, BlastRadius, TargetTeam.Enemy, Area.WithBuildings);
        near.RemoveAll(static unit => unit.Untargetable);
        if (near.Count == 0)
        {
            sensedSince = null;
            return;
        }
        if (sensedSince is null)
        {
            sensedSince = SimTime.Now;
            PlaySound("Hero_Techies.RemoteMine.Priming");
        }
        if (SimTime.Now - sensedSince >= V("proximity_threshold"))
            Explode(near);
    }

    private void Explode(List<Unit> victims)
    {
        float damage = V("damage") * MinefieldMult;
        foreach (var victim in victims)
        {
            float outward = BlastRadius > V("min_distance") ? Maths.InverseLerp(V("min_distance"), BlastRadius, DistanceTo(victim)) : 0;
            float share = Maths.Lerp(1, V("outer_damage") / 100, outward);
            if (victim is BuildingUnit)
            {
                Blast(victim, damage * share * V("building_damage_pct") / 100);
                continue;
            }
            Blast(victim, damage * share);
            Ability.Apply<TechiesMineBurn>(victim, V("burn_duration"));
        }
        Fx.Witnessed.Ring(ExplodeFx, Position, BlastRadius).Release();
        Fx.Witnessed.Sound("Hero_Techies.RemoteMine.Detonate", Position);
        Remove();
    }
}

/// <summary>Singed, and so open to the next blast.</summary>
public sealed class TechiesMineBurn : KitDebuff
{
    public override string EffectName => "particles/items2_fx/veil_of_discord_debuff.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_veil.qpcf";
    public override float MagicResistPct => -V("mres_reduction");
}
