namespace Kelvo.Sim;

/// <summary>A creep's aura: whoever stands near the creep carries a <typeparamref name="TBuff"/>.</summary>
public abstract class NeutralAuraAbility<TBuff>(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
    where TBuff : NeutralAuraBuff, new()
{
    protected virtual TargetTeam TeamFilter => TargetTeam.Friendly;
    protected virtual TargetType TypeFilter => Area.Creatures;

    protected override Modifier CreateIntrinsic() => new Source(this);

    /// <summary>Hands the aura's buffs out.</summary>
    protected class Source(NeutralAuraAbility<TBuff> aura) : NeutralAuraSource<TBuff>
    {
        protected override TargetTeam TeamFilter => aura.TeamFilter;
        protected override TargetType TypeFilter => aura.TypeFilter;
        protected override float Radius => aura.AuraRadius("radius");
    }
}
