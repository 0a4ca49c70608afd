namespace Kelvo.Sim;

/// <summary>Allies have more health. Heroes keep their percentage when it comes and goes, creeps their points.</summary>
[CreepSpell("granite_golem_hp_aura")]
public sealed class GraniteGolemHpAura(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<GraniteGolemHpAura.Bonus>(npc, def)
{
    public sealed class Bonus : NeutralAuraBuff
    {
        private float pct;

        public override float BonusHealth => Parent.BaseMaxHealth * pct / 100;

        public override void OnCreated()
        {
            pct = V("bonus_hp");
            KeepPercentage(Parent.MaxHealth - BonusHealth);
        }

        public override void OnDestroy() => KeepPercentage(Parent.MaxHealth + BonusHealth);

        private void KeepPercentage(float oldMaxHealth)
        {
            if (Parent.IsHero)
                Parent.KeepFractions(oldMaxHealth, Parent.MaxMana);
        }
    }
}
