namespace Kelvo.Sim;

/// <summary>The hero swaps his share of health with another hero or an illusion, of either side. It kills nobody.</summary>
[Ability("terrorblade_sunder")]
public sealed class TerrorbladeSunder : UnitTargetAbility
{
    private const string BeamFx = "particles/units/heroes/hero_terrorblade/terrorblade_sunder.qpcf";

    public override bool CanTargetAllies => true;

    public override bool TargetFilter(Unit target) => target != Owner && target.LooksLikeHero && !target.IsDebuffImmune;

    protected override void CastOn(Unit target)
    {
        if (!TargetFilter(target) || target.Invulnerable)
            return;
        int least = (int)V("hit_point_minimum_pct");
        int ownPct = HealthPct(Owner);
        SetHealthPct(Owner, Math.Max(least, HealthPct(target)));
        bool merciless = Owner.IsEnemy(target) && V("ignore_minimum_pct_for_enemies") > 0;
        SetHealthPct(target, merciless ? ownPct : Math.Max(least, ownPct));

        Fx.Between(BeamFx, Owner, target).Bind(2, Owner);
        Fx.Between(BeamFx, target, Owner).Bind(2, target);
        Owner.PlaySound("Hero_Terrorblade.Sunder.Cast");
        target.PlaySound("Hero_Terrorblade.Sunder.Target");
    }

    private static int HealthPct(Unit unit) => (int)(unit.Health * 100 / MathF.Max(unit.MaxHealth, 1));

    private static void SetHealthPct(Unit unit, int pct) => unit.SetHealthNonLethal((int)(unit.MaxHealth * pct / 100));
}
