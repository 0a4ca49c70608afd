namespace Kelvo.Sim;

/// <summary>A cloud, switched on and off, that hurts and slows enemies and hurts the hero too.</summary>
[Ability("pudge_rot")]
public sealed class PudgeRot : KitAbility
{
    public override AimShape Aim => new(AimKind.Area, 0, V("rot_radius"));
    public override string CastActivity => "ACT_KELVO_CAST_ABILITY_ROT";

    public override void OnToggle(bool on)
    {
        if (on)
            Apply<RotAura>(Owner, -1);
        else
            Own<RotAura>()?.Destroy();
    }
}

/// <summary>The cloud. However it ends, the ability is switched off with it.</summary>
public sealed class RotAura : KitModifier
{
    private const string CloudFx = "particles/units/heroes/hero_pudge/pudge_rot.qpcf";
    private const float SlowLinger = 0.1f;

    private float shownRadius = -1;

    public override float ThinkInterval => IntervalOf("rot_tick");

    public override void OnCreated()
    {
        Effect = Fx.On(CloudFx, Parent);
        ShowRadius(V("rot_radius"));
        LoopSound("Hero_Pudge.Rot");
    }

    public override void OnDestroy() => Ability?.Toggled = false;

    public override void OnThink()
    {
        float radius = V("rot_radius");
        float damage = V("rot_damage") * V("rot_tick");
        ShowRadius(radius);
        using var foes = Foes(Parent.Position, radius);
        foreach (var foe in foes)
        {
            Damage(foe, damage, DamageType.Magical);
            Apply<RotSlow>(foe, ThinkInterval + SlowLinger);
        }
        Parent.TakeDamage(new DamageInfo(Parent, Ability, damage, DamageType.Magical) { NonLethal = true });
    }

    private void ShowRadius(float radius)
    {
        if (radius != shownRadius)
            new Fx(Effect).Value(1, radius, 1, radius);
        shownRadius = radius;
    }
}

/// <summary>The cloud's slow.</summary>
public sealed class RotSlow : KitDebuff
{
    public override string EffectName => "particles/units/heroes/hero_pudge/pudge_rot_recipient.qpcf";
    public override float MoveSpeedPct => V("rot_slow");
    public override float HealthRestorationPct => -V("scepter_rot_regen_reduction_pct");
}
