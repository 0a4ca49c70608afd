namespace Kelvo.Sim;

/// <summary>A column of fire that stuns, after a delay that only allies are warned of.</summary>
[Ability("lina_light_strike_array")]
public sealed class LinaLightStrikeArray : KitAbility
{
    private const string RayFx = "particles/units/heroes/hero_lina/lina_spell_light_strike_array_ray_team.qpcf";
    private const string StrikeFx = "particles/units/heroes/hero_lina/lina_spell_light_strike_array.qpcf";
    private const float TreeRegrowDelay = 180;

    public override AimShape Aim => new(AimKind.Point, CastRange, V("light_strike_array_aoe"));

    public override void OnSpellStart()
    {
        var at = AimPoint(CastRange);
        float radius = V("light_strike_array_aoe");
        float damage = V("light_strike_array_damage");
        float stun = V("light_strike_array_stun_duration");
        int ray = Fx.At(RayFx, at, onlyTeam: Owner.Team).Value(1, radius);
        Sound("Ability.PreLightStrikeArray", at, onlyTeam: Owner.Team);
        SimDelay.After(V("light_strike_array_delay_time"), () =>
        {
            SimFx.Release(ray);
            if (HasCaster)
                Strike(at, radius, damage + LinaFierySoul.SpellDamageBonus(Owner), stun);
        });
    }

    private void Strike(Vector3 at, float radius, float damage, float stun)
    {
        Trees.CutInRadius(at, KelvoUnits.U(radius), TreeRegrowDelay);
        Fx.Witnessed.At(StrikeFx, at).Value(1, radius, 1, 1);
        Fx.Witnessed.Sound("Ability.LightStrikeArray", at);
        using var foes = Foes(at, radius);
        foreach (var foe in foes)
        {
            if (foe.Invulnerable)
                continue;
            Stun(foe, stun);
            Damage(foe, damage, DamageType.Magical);
        }
    }
}
