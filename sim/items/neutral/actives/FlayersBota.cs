namespace Kelvo.Sim;

/// <summary>A frenzy of attacks, ready again whenever an enemy hero dies nearby.</summary>
[ItemBehaviour("item_flayers_bota")]
public sealed class FlayersBotaLogic() : SelfBuffLogic<FlayersBotaBuff>("duration", "item_flayers_bota")
{
    public override Modifier CreateIntrinsic() => new FlayersBotaPassive();
}

public sealed class FlayersBotaPassive : ItemPassive
{
    public override void OnUnitDied(Unit victim, DamageInfo killingBlow)
    {
        if (victim is HeroUnit { WouldReincarnate: false } && Parent.IsEnemy(victim) && Parent.DistanceTo(victim) <= V("death_radius"))
            Item?.EndCooldown();
    }
}

public sealed class FlayersBotaBuff : ItemModifier
{
    public override string EffectName => "particles/items6_fx/flayers_bota.qpcf";
    public override float AttackSpeed => V("attack_speed");
    public override float BaseDamagePct => V("base_damage");
}
