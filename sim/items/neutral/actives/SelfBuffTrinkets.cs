namespace Kelvo.Sim;

/// <summary>Trades health for attack damage.</summary>
[ItemBehaviour("item_dagger_of_ristul")]
public sealed class DaggerOfRistulLogic() : SelfBuffLogic<RistulBuff>("duration", "KELVO_Item.SoulRing.Activate")
{
    public override Modifier CreateIntrinsic() => new RistulPassive();
}

public sealed class RistulPassive : ItemPassive
{
    public override float AttackSpeed => V("aspd");
}

public sealed class RistulBuff : ItemModifier
{
    public override bool IsPurgable => false;
    public override string EffectName => "particles/items5_fx/dagger_of_ristul.qpcf";
    public override float BonusDamage => V("bonus_damage");
}

/// <summary>Raises health and its maximum for a while.</summary>
[ItemBehaviour("item_essence_ring")]
public sealed class EssenceRingLogic() : SelfBuffLogic<EssenceRingBuff>("health_gain_duration", "KELVO_Item.EssenceRing.Cast")
{
    public override Modifier CreateIntrinsic() => new EssenceRingPassive();

    public override void OnSpellStart()
    {
        base.OnSpellStart();
        Owner.SetHealthNonLethal(Owner.Health + V("health_gain"));
    }
}

public sealed class EssenceRingPassive : ItemPassive
{
    public override float Int => V("bonus_int");
    public override float ManaRegen => V("mp_regen");
}

public sealed class EssenceRingBuff : ItemModifier
{
    public override string EffectName => "particles/items5_fx/essence_ring.qpcf";
    public override float BonusHealth => V("health_gain");
    public override bool ExtraPool => true;
}

/// <summary>Makes the owner hard to hit, to slow and to block.</summary>
[ItemBehaviour("item_idol_of_screeauk")]
public sealed class IdolOfScreeaukLogic() : SelfBuffLogic<IdolBuff>("duration", "idol_of_screeauk");

public sealed class IdolBuff : ItemModifier
{
    public override string EffectName => "particles/items_fx/idol_of_screeauk.qpcf";
    public override float EvasionPct => V("evasion");
    public override float SlowResistancePct => V("slow_resist");
    public override bool NoUnitCollision => true;
}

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

/// <summary>Makes the owner small, fast and resistant to magic, at the price of armour.</summary>
[ItemBehaviour("item_metamorphic_mandible")]
public sealed class MetamorphicMandibleLogic() : SelfBuffLogic<MandibleBuff>("duration", "item_metamorphic_mandible");

public sealed class MandibleBuff : ItemModifier
{
    public override string EffectName => "particles/items6_fx/chitin_scepter.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_chitin_scepter.qpcf";
    public override float ArmorTotalPct => -V("armor_decrease");
    public override float MoveSpeedPct => V("bonus_movespeed");
    public override float MagicResistPct => V("bonus_magic_resistance");
    public override float ModelScalePct => -V("size_decrease");
}

/// <summary>Dispels the owner and keeps further debuffs off.</summary>
[ItemBehaviour("item_minotaur_horn")]
public sealed class MinotaurHornLogic() : SelfBuffLogic<MinotaurHornImmune>("duration", "KELVO_Item.MinotaurHorn.Cast")
{
    public override void OnSpellStart()
    {
        base.OnSpellStart();
        Owner.Dispel(DispelFlags.Debuffs);
        Owner.Find<InvokerDeafeningBlastDisarm>()?.Destroy();
    }
}

public sealed class MinotaurHornImmune : UndispellableModifier
{
    public override string EffectName => "particles/items5_fx/minotaur_horn.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_minotaur_horn.qpcf";
    public override bool DebuffImmune => true;
    public override float MagicResistPct => V("magic_resist");
    public override float ModelScalePct => V("model_scale");
}

/// <summary>Lets the owner run over cliffs and through trees, which it fells.</summary>
[ItemBehaviour("item_spider_legs")]
public sealed class SpiderLegsLogic() : SelfBuffLogic<SpiderLegsActive>("duration", "KELVO_Item.SpiderLegs.Cast");

public sealed class SpiderLegsActive : ItemModifier
{
    public const float TreeRadius = 50;

    public override float MoveSpeedPct => V("bonus_movement_speed_active");
    public override float TurnRatePct => V("turn_rate");
    public override bool NoUnitCollision => true;
    public override bool FlyingPathing => true;
    public override float ThinkInterval => 0.1f;

    public override void OnCreated() => Effect = Fx.On("particles/items5_fx/spider_legs_buff.qpcf", Parent, Attachments.HitLocation);

    public override void OnThink() => Trees.CutInRadius(Parent.Position, KelvoUnits.U(TreeRadius));

    // The legs may give out on top of a cliff.
    public override void OnDestroy() => Parent.FindClearSpace(avoidUnits: false);
}
