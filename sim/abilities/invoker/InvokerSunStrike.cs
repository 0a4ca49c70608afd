namespace Kelvo.Sim;

/// <summary>A delayed ray anywhere on the map, whose damage its victims share. The cataclysm drops rays near every enemy hero.</summary>
[Ability("invoker_sun_strike")]
public sealed class InvokerSunStrike : InvokerSpell
{
    private const string WarningFx = "particles/units/heroes/hero_invoker/invoker_sun_strike_team.qpcf";
    private const string StrikeFx = "particles/units/heroes/hero_invoker/invoker_sun_strike.qpcf";

    public bool HasCataclysm => V("cataclysm_count") > 0;
    public override AimShape Aim => new(AimKind.Global, 0, V("area_of_effect"));
    public override string CastActivity => "ACT_KELVO_CAST_SUN_STRIKE";

    private bool IsCataclysm => AltCast && HasCataclysm;

    public override float CooldownOnCast(float standard) => IsCataclysm ? V("cataclysm_cooldown") * Owner.CooldownMult : standard;

    public override void OnSpellStart()
    {
        if (IsCataclysm)
            Cataclysm();
        else
            Strike(TargetPoint(), V("damage"), warnedFoes: null);
    }

    private Vector3 TargetPoint()
    {
        if (AltCast)
            return KelvoHeight.Snap(Owner.Position);
        if (AimWorld.HasValue)
            return AimPoint(0);
        var nearest = new BestUnit();
        foreach (var unit in Unit.All)
        {
            if (unit is { IsHero: true, IsAlive: true } && Owner.IsEnemy(unit) && KelvoVision.Visible(unit, Owner.Team))
                nearest.Offer(unit, Owner.DistanceTo(unit));
        }
        return KelvoHeight.Snap((nearest.Unit ?? Owner).Position);
    }

    private void Cataclysm()
    {
        float damage = V("damage") * V("cataclysm_damage_pct") / 100;
        foreach (var unit in Unit.All)
        {
            if (unit is not HeroUnit { IsAlive: true } || !Owner.IsEnemy(unit))
                continue;
            for (int i = Whole("cataclysm_count"); i > 0; i--)
            {
                var away = new Course(unit.Position, Kit.Bearing(SimRandom.Range(0f, 360f)));
                Strike(KelvoHeight.Snap(away.At(SimRandom.Range(V("cataclysm_min_range"), V("cataclysm_max_range")))), damage, unit.Team);
            }
        }
    }

    /// <summary>Only the rays of a cataclysm are announced to the side that they are meant for.</summary>
    private void Strike(Vector3 at, float damage, Team? warnedFoes)
    {
        float radius = V("area_of_effect");
        bool forges = V("create_forged_spirit_on_hero_damage") > 0;
        bool cataclysm = warnedFoes.HasValue;
        KelvoVision.Reveal(at, V("vision_distance"), V("vision_duration"), Owner.Team);
        int ownWarning = Warn(Owner.Team);
        int foeWarning = warnedFoes is { } foes ? Warn(foes) : 0;
        SimDelay.After(V("delay"), () =>
        {
            SimFx.Release(ownWarning);
            SimFx.Release(foeWarning);
            if (!HasCaster)
                return;
            Fx.At(StrikeFx, at).Value(1, radius);
            SimFx.Sound(cataclysm ? "Hero_Invoker.Cataclysm.Ignite" : "Hero_Invoker.SunStrike.Ignite", at);
            Ignite(at, radius, damage, forges);
        });

        Fx Warn(Team audience)
        {
            SimFx.Sound(cataclysm ? "Hero_Invoker.Cataclysm.Charge" : "Hero_Invoker.SunStrike.Charge", at, team: audience);
            return Fx.At(WarningFx, at, onlyTeam: audience).Value(1, radius);
        }
    }

    private void Ignite(Vector3 at, float radius, float damage, bool forges)
    {
        using var victims = Foes(at, radius);
        victims.RemoveAll(static foe => foe.Invulnerable || foe.Lifted);
        foreach (var victim in victims)
            Damage(victim, damage / victims.Count, DamageType.Pure);
        if (forges && victims.Find(static victim => victim.IsHero) is { } hero)
            Owner.Logic<InvokerForgeSpirit>()?.Forge(at, hero);
    }
}
