namespace Kelvo.Sim;

/// <summary>For a share of his health the hero and his illusions grow quick and heal. It does not go with the demon form.</summary>
[Ability("terrorblade_demon_zeal")]
public sealed class TerrorbladeDemonZeal : KitAbility
{
    public override bool CanCast => Own<TerrorbladeMetamorphosisModifier>() is null && Own<TerrorbladeMetamorphosisAura>() is null;
    public override float HealthCost => MathF.Floor(Owner.Health * V("health_cost_pct") / 100);

    public override void OnSpellStart()
    {
        Apply<TerrorbladeDemonZealAura>(Owner, V("duration"));
        Owner.PlaySound("Hero_Terrorblade.DemonZeal.Cast");
    }
}

/// <summary>The time that the zeal has left.</summary>
public sealed class TerrorbladeDemonZealAura : TerrorbladeAura<TerrorbladeDemonZealBuff>
{
    public override bool IsHidden => true;

    protected override float Radius => V("radius");
    protected override bool ReachesReflections => true;
}

/// <summary>The zeal; a reflection gets only a share of its speed.</summary>
public sealed class TerrorbladeDemonZealBuff : KitModifier
{
    public override string EffectName => "particles/models/heroes/terrorblade/demon_zeal.qpcf";
    public override float AttackSpeed => Share * (int)V("berserk_bonus_attack_speed");
    public override float MoveSpeedFlat => Share * (int)V("berserk_bonus_movement_speed");
    public override float HealthRegen => (int)V("hp_regen");

    private float Share => TerrorbladeReflection.IsReflection(Parent) ? V("reflection_pct") / 100 : 1;
}
