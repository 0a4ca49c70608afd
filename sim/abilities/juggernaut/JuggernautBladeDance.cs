namespace Kelvo.Sim;

/// <summary>Critical strikes, which may heal.</summary>
[Ability("juggernaut_blade_dance")]
public sealed class JuggernautBladeDance : KitAbility
{
    private const string CritFx = "particles/units/heroes/hero_juggernaut/juggernaut_crit_tgt.qpcf";

    /// <summary>The critical strike in percent, or 0.</summary>
    public float RollCrit(Prd prd) => prd.Roll(V("blade_dance_crit_chance")) ? V("blade_dance_crit_mult") : 0;

    protected override void Subscribe() => ListenDamaged(OnAnyDamaged);

    protected override void KeepPassives() => Keep<BladeDancePassive>();

    private void OnAnyDamaged(Unit target, DamageInfo d, float amount)
    {
        if (!d.Crit || d.Attacker != Owner || amount <= 0)
            return;
        Sound("Hero_Juggernaut.BladeDance", target.Position);
        Fx.From(CritFx, target).Bind(1, target).Bind(2, Owner, Attachments.HitLocation);
        if (target is not BuildingUnit)
            Owner.Heal(V("blade_dance_lifesteal") * amount / 100);
    }
}

/// <summary>Rolls the critical strikes.</summary>
public sealed class BladeDancePassive : KitPassive
{
    private readonly Prd prd = new();

    public override float CritPct(Unit target) => Logic<JuggernautBladeDance>().RollCrit(prd);
}
