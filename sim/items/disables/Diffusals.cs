namespace Kelvo.Sim;

/// <summary>Slows an enemy to a crawl from which it recovers in steps; attacks burn mana.</summary>
[ItemBehaviour("item_diffusal_blade")]
public sealed class DiffusalLogic : ItemLogic
{
    public override UnitFilterResult CastFilterTarget(Unit target) => SpareImmune(target);

    public override Modifier CreateIntrinsic() => new ManaBurnPassive(disperser: false);

    public override void OnSpellStart()
    {
        Owner.PlaySound("KELVO_Item.DiffusalBlade.Activate");
        if (Target is not { IsAlive: true } target || Absorbed(target) || target.IsMagicImmune)
            return;

        if (V("purge") > 0)
            NullifierMute.Purge(target);

        Apply<DiffusalSlow>(target, V("purge_slow_duration"));
        target.PlaySound("KELVO_Item.DiffusalBlade.Target");
        ItemFx.Line(Owner, target, ItemLine.Diffusal);
    }
}

/// <summary>Purges and slows an enemy or frees and speeds an ally, and always does the latter for its owner.</summary>
[ItemBehaviour("item_disperser")]
public sealed class DisperserLogic : ItemLogic
{
    public override Modifier CreateIntrinsic() => new ManaBurnPassive(disperser: true);

    public override void OnSpellStart()
    {
        Owner.PlaySound("Item.Disperser.Cast");
        if (Target is not { IsAlive: true } target || Absorbed(target))
            return;

        if (Owner.IsEnemy(target))
        {
            Hinder(target);
        }
        else if (target != Owner)
        {
            Free(target);
        }

        Free(Owner);
        ItemFx.Line(Owner, target, ItemLine.Disperser);
    }

    private void Hinder(Unit enemy)
    {
        if (!enemy.IsDebuffImmune)
        {
            enemy.Dispel(DispelFlags.Buffs);
            Apply<DiffusalSlow>(enemy, V("enemy_effect_duration"));
            enemy.PlaySound("Item.Disperser.Target.Enemy");
        }
    }

    private void Free(Unit ally)
    {
        ally.Dispel(DispelFlags.Debuffs);
        Apply<DisperserBuff>(ally, V("ally_effect_duration"));
        ally.PlaySound("Item.Disperser.Target.Ally");
    }
}

/// <summary>A full slow that wears off in steps.</summary>
public sealed class DiffusalSlow : ItemDebuff
{
    public override string EffectName => "particles/items_fx/diffusal_slow.qpcf";
    public override float MoveSpeedPct => -StepDecay.Pct(SimTime.Now - StartTime, Duration, V("purge_rate"));
}

/// <summary>Double speed that wears off in steps.</summary>
public sealed class DisperserBuff : ItemModifier
{
    public override float MoveSpeedPct => StepDecay.Pct(SimTime.Now - StartTime, Duration, V("movement_speed_buff_rate"));
    public override float SlowResistancePct => V("slow_resist");
    public override bool NoUnitCollision => true;

    public override void OnCreated() => Effect = Fx.On("particles/items_fx/disperser_buff.qpcf", Parent, Attachments.HitLocation);

    public override void OnRefresh()
    {
        SimFx.Release(Effect, immediate: true);
        OnCreated();
    }
}
