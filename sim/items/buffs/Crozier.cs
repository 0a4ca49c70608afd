namespace Kelvo.Sim;

/// <summary>Weakens the healing of enemy heroes nearby. Its active makes the owner a ghost that steals their speed and healing.</summary>
[ItemBehaviour("item_crellas_crozier")]
public sealed class CrozierLogic() : SelfBuffLogic<GhostState>("duration", "item_crozier.cast")
{
    public override Modifier CreateIntrinsic() => new CrozierAura();

    public override void OnSpellStart()
    {
        base.OnSpellStart();
        Apply<CrozierActive>(Owner, V("duration"));
    }
}

/// <summary>Marks the enemy heroes whose healing the crozier touches.</summary>
public sealed class CrozierAura : AuraModifier
{
    public override bool AllowMultiple => true;
    public override bool PersistsThroughDeath => true;

    public override void OnCreated()
    {
        Aura.TeamFilter = TargetTeam.Enemy;
        Aura.TypeFilter = TargetType.Hero;
        Aura.Reject = static unit => unit.IsDebuffImmune;
        Aura.CreateBuff = static () => new CrozierDebuff();
    }

    public override void OnThink()
    {
        Aura.Radius = V("radius");
        base.OnThink();
    }
}

/// <summary>Less healing; during the active the healing goes to the crozier's owner instead.</summary>
public sealed class CrozierDebuff : ItemDebuff
{
    public override float HealthRestorationPct => Thief is null ? -V("health_steal") : 0;

    private CrozierActive? Thief => Exists(Caster) ? Caster.Find<CrozierActive>() : null;

    public override float RedirectHealthGainPct(AbilitySlot? ability) =>
        Thief is not null && Parent is { IsDebuffImmune: false } and not IllusionUnit && ability?.Logic is not CrozierLogic
            ? V("active_health_steal")
            : 0;

    public override void OnHealthGainRedirected(float amount) => Thief?.Stored += amount;
}

/// <summary>Pulses: each hands the stolen healing to its parent and takes some more speed from the enemy heroes around.</summary>
public sealed class CrozierActive : UndispellableModifier
{
    private const float PulseRadiusCut = 225;
    private const float FullEffectHeal = 200;

    /// <summary>Healing stolen since the last pulse.</summary>
    public float Stored;

    public override float ThinkInterval => V("interval");

    public override void OnCreated() => OnThink();

    public override void OnThink()
    {
        float radius = V("active_radius");
        Fx.At("particles/items8_fx/crellas_crozier_pulses.qpcf", Parent.Position).Value(1, radius - PulseRadiusCut, 1, 1).Release();
        Parent.PlaySound("item_crozier.pulse");
        Flush();
        using var victims = Area.Find(Parent, Parent.Position, radius, TargetTeam.Enemy, TargetType.Hero);
        foreach (var victim in victims)
        {
            if (!victim.IsDebuffImmune && Parent.IsAlive)
                StealSpeed(victim);
        }
    }

    private void StealSpeed(Unit victim)
    {
        victim.AddOrRefresh<CrozierSlow>(Parent, Ability, V("stack_duration"))?.Stacks += 1;
        Parent.AddOrRefresh<CrozierHaste>(Parent, Ability, V("stack_duration"))?.Stacks += 1;
        Fx.On("particles/items8_fx/crellas_crozier_pulses_target.qpcf", Parent)
            .Bind(1, victim)
            .Bind(2, Parent, Attachments.HitLocation)
            .Bind(3, victim, Attachments.HitLocation)
            .Release();
    }

    private void Flush()
    {
        if (Stored is not (> 0 and var amount))
            return;

        Stored = 0;
        Parent.Heal(amount, Parent, Ability);
        Fx.On("particles/items2_fx/magic_stick.qpcf", Parent).Value(1, Math.Clamp(amount / FullEffectHeal, 0.1f, 1)).Release();
        SimFx.Alert(OverheadAlertType.Heal, Parent, Maths.RoundEven(amount));
    }
}

/// <summary>Speed lost, one stack for each pulse.</summary>
public sealed class CrozierSlow : ItemDebuff
{
    public override string EffectName => "particles/items8_fx/crellas_crozier_debuff.qpcf";
    public override float MoveSpeedPct => -V("movespeed_steal_pct") * Stacks;
}

/// <summary>Speed gained, one stack for each victim of a pulse.</summary>
public sealed class CrozierHaste : ItemModifier
{
    public override string EffectName => "particles/items8_fx/crellas_crozier_buff.qpcf";
    public override float MoveSpeedPct => V("movespeed_steal_pct") * Stacks;
}
