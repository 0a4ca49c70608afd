namespace Kelvo.Sim;

/// <summary>A burst of frost that hurts and slows in an area.</summary>
[Ability("crystal_maiden_crystal_nova")]
public sealed class CrystalMaidenCrystalNova : KitAbility
{
    private const string NovaFx = "particles/units/heroes/hero_crystalmaiden/maiden_crystal_nova.qpcf";
    private const float VisionRadius = 1000;

    public override AimShape Aim => new(AimKind.Point, CastRange, V("radius"));

    public override void OnPhaseStart() => Owner.PlaySound("hero_Crystal.CrystalNovaCast");

    public override void OnSpellStart()
    {
        var at = AimPoint(CastRange);
        float radius = V("radius");
        Fx.Witnessed.At(NovaFx, at).Value(1, radius, 2, VisionRadius);
        Fx.Witnessed.Sound("Hero_Crystal.CrystalNova", at);
        KelvoVision.Reveal(at, VisionRadius, V("vision_duration"), Owner.Team);
        using var foes = Foes(at, radius);
        foreach (var foe in foes)
        {
            Damage(foe, V("nova_damage"), DamageType.Magical);
            Apply<CrystalNovaSlow>(foe, V("duration"));
        }
        CrystalCloneUnit.ShatterNear(Owner, at, radius);
    }
}

/// <summary>The nova's slow.</summary>
public sealed class CrystalNovaSlow : FrostDebuff
{
    public override string EffectName => "particles/generic_gameplay/generic_slowed_cold.qpcf";
    public override float AttackSpeed => V("attackspeed_slow");
    public override float MoveSpeedPct => V("movespeed_slow");
}
