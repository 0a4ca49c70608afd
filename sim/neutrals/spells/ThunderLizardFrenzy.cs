namespace Kelvo.Sim;

/// <summary>Makes an ally attack faster; a wild lizard casts it on itself as soon as it is hurt.</summary>
[CreepSpell("big_thunder_lizard_frenzy")]
public sealed class ThunderLizardFrenzy(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public const int HpThreshold = 99;

    public override bool CastByNeutralAI => true;
    public override AbilityBehavior NeutralAICastType => AbilityBehavior.UnitTarget;

    protected override bool NeutralImmediate => true;

    protected override void OnSpellStart()
    {
        if (CursorTarget is not { IsAlive: true } target)
            return;

        Apply<Buff>(target, V("duration"));
        target.PlaySound("n_creep_Thunderlizard_Big.Roar");
    }

    protected override void Brain()
    {
        if (HpPct(Npc) <= HpThreshold)
            Want(Npc);
    }

    public sealed class Buff : Modifier
    {
        public override float AttackSpeed => Floored("attackspeed_bonus");
        public override string EffectName => "particles/neutral_fx/thunder_lizard_frenzy.qpcf";
    }
}
