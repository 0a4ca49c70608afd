namespace Kelvo.Sim;

/// <summary>Releases the souls as lines in all directions that damage and frighten; a weaker wave leaves at death.</summary>
[Ability("nevermore_requiem")]
public sealed class NevermoreRequiem : KitAbility
{
    private const string CastFx = "particles/units/heroes/hero_nevermore/nevermore_wings.qpcf";
    private const string ReleaseFx = "particles/units/heroes/hero_nevermore/nevermore_requiemofsouls.qpcf";

    private int castFx;
    private int castSound;

    public float Radius => MathF.Max(1, V("requiem_radius"));
    public float Speed => MathF.Max(1, V("requiem_line_speed"));
    public float WidthStart => V("requiem_line_width_start");
    public float WidthEnd => V("requiem_line_width_end");

    public override AimShape Aim => new(AimKind.Area, 0, Radius);

    public override void OnPhaseStart()
    {
        castFx = Fx.On(CastFx, Owner, rotation: Owner.Object.Rotation)
            .Bind(1, Owner, Attachments.HitLocation).Bind(5, Owner, Attachments.Attack1).Bind(6, Owner, Attachments.Attack2);
        castSound = Owner.PlaySound("Hero_Nevermore.RequiemOfSoulsCast");
    }

    public override void OnPhaseInterrupted()
    {
        Fx.Release(ref castFx);
        Fx.Silence(ref castSound);
    }

    public override void OnSpellStart()
    {
        Fx.Release(ref castFx);
        Release(NevermoreNecromastery.SoulsOf(Owner), frightens: true);
    }

    public override void OnOwnerDied(DamageInfo killingBlow)
    {
        OnPhaseInterrupted();
        Release((int)(NevermoreNecromastery.SoulsOf(Owner) * V("soul_death_release")), frightens: false);
    }

    public void Hit(Unit target, bool frightens, bool returning)
    {
        float share = returning ? V("requiem_damage_pct_scepter") / 100 : 1;
        float dealt = Damage(target, V("AbilityDamage") * share, DamageType.Magical);
        Sound("Hero_Nevermore.RequiemOfSouls.Damage", target.Position);
        if (returning)
            Owner.Heal(dealt * V("requiem_heal_pct_scepter") / 100);
        if (!frightens || target.IsDebuffImmune)
            return;

        var fear = target.Find<RequiemDebuff>(Owner);
        float duration = MathF.Min((fear?.Remaining ?? 0) + V("requiem_slow_duration"), V("requiem_slow_duration_max"));
        if (fear is null)
            Apply<RequiemDebuff>(target, duration);
        else
            fear.SetDuration(duration);
    }

    private void Release(int souls, bool frightens)
    {
        int lines = Math.Min((int)(souls / MathF.Max(1, V("requiem_soul_conversion"))), Whole("max_soul_release"));
        Sound("Hero_Nevermore.RequiemOfSouls", Owner.Position);
        Fx.At(ReleaseFx, Owner.Position, Owner.Object.Rotation).Value(1, lines).Bind(3, Owner, Attachments.HitLocation);
        if (lines > 0)
            Leave(new RequiemWave(this, lines, frightens), Owner.Position);
    }
}

/// <summary>The fear of the released souls.</summary>
public sealed class RequiemDebuff : FearDebuff
{
    public override float MoveSpeedPct => V("requiem_reduction_ms");
    public override float MagicResistPct => V("requiem_reduction_mres");
}
