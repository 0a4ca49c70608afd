namespace Kelvo.Sim;

/// <summary>Strength for every enemy hero that dies near the hero or by his hand.</summary>
[Ability("pudge_innate_graft_flesh")]
public sealed class PudgeGraftFlesh : KitAbility
{
    private const string GraftFx = "particles/units/heroes/hero_pudge/pudge_fleshheap_count.qpcf";

    public override int Counter => Own<FleshHeapStacks>()?.Stacks ?? 0;

    protected override void Subscribe() => ListenDied(OnAnyDied);

    protected override void KeepPassives() => Keep<FleshHeapStacks>();

    private void OnAnyDied(Unit victim, DamageInfo blow)
    {
        if (victim is not HeroUnit || !Owner.IsEnemy(victim))
            return;
        if (blow.Attacker != Owner && !(Owner.IsAlive && Owner.DistanceTo(victim) <= V("flesh_heap_range")))
            return;
        Keep<FleshHeapStacks>()?.Stacks += 1;
        Fx.On(GraftFx, Owner);
    }
}

/// <summary>The strength gathered.</summary>
public sealed class FleshHeapStacks : KitCounter
{
    public override bool IsHidden => Stacks == 0;
    public override float Str => V("flesh_heap_strength_buff_amount") * Stacks;
}
