namespace Kelvo.Sim;

/// <summary>A barrier against magic for the allies around.</summary>
[ItemBehaviour("item_pipe")]
public sealed class PipeLogic() : TeamActiveLogic(
    "barrier_radius", "KELVO_Item.Pipe.Activate", "particles/items2_fx/pipe_of_insight_launch.qpcf")
{
    protected override TargetType Types => Area.WithBuildings;

    protected override TargetFlags Flags => TargetFlags.Invulnerable;

    public override Modifier CreateIntrinsic() => new PipeAura();

    protected override void Help(Unit ally)
    {
        if (ally.Find<PipeNoStack>() is not null)
            return;

        Apply<PipeBarrier>(ally, V("barrier_duration"));
        if (V("add_nostack_debuff") != 0)
            ShutOut(ally, new PipeNoStack());
    }
}

/// <summary>The ally has had a barrier lately.</summary>
public sealed class PipeNoStack : ItemMarker;

/// <summary>Takes magical damage, more of it for a hero.</summary>
public sealed class PipeBarrier : BarrierModifier
{
    public override string EffectName => "particles/items2_fx/pipe_of_insight_v2.qpcf";
    public override bool IsPurgable => false;
    public override bool IsPurgeException => false;

    protected override DamageType? Stops => DamageType.Magical;

    public override void OnCreated() => Left = V(Parent.IsHero ? "barrier_block" : "barrier_block_creep");

    public override void OnRefresh() => OnCreated();
}

/// <summary>The pipe's aura.</summary>
public sealed class PipeAura : PlainAura<PipeAura, PipeAuraBuff>;

/// <summary>Regeneration and magic resistance.</summary>
public sealed class PipeAuraBuff : HealthRegenAuraBuff
{
    public override float MagicResistPct => MathF.Floor(V("magic_resistance_aura"));
}
