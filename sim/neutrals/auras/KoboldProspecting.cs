namespace Kelvo.Sim;

/// <summary>Allied heroes earn gold, which takes a player who has dominated the creep.</summary>
[CreepSpell("kobold_tunneler_prospecting")]
public sealed class KoboldProspecting(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<KoboldProspecting.Money>(npc, def)
{
    protected override TargetType TypeFilter => TargetType.Hero;

    public sealed class Money : NeutralAuraBuff
    {
        private float interval;
        private float nextGold;

        public override float ThinkInterval => 0.1f;

        public override void OnCreated()
        {
            interval = Floored("gpm_aura") is > 0 and var perMinute ? 60 / perMinute : float.PositiveInfinity;
            nextGold = SimTime.Now + interval;
        }

        public override void OnThink()
        {
            if (SimTime.Now < nextGold)
                return;

            nextGold += interval;
            if (On && Parent is HeroUnit { IsAlive: true } hero)
                hero.AddGold(1);
        }
    }
}
