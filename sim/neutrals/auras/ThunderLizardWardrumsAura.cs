namespace Kelvo.Sim;

/// <summary>Allies attack faster, and some of their attacks cannot miss.</summary>
[CreepSpell("big_thunder_lizard_wardrums_aura")]
public sealed class ThunderLizardWardrumsAura(CreepUnit npc, AbilityDef def)
    : NeutralAuraAbility<ThunderLizardWardrumsAura.Bonus>(npc, def)
{
    public sealed class Bonus : NeutralAuraBuff
    {
        public override float AttackSpeed => GrantedWhole("speed_bonus");

        public override void OnAttackStart(AttackRecord r)
        {
            if (r.Target is not BuildingUnit && Parent.RollPseudoRandom(Floored("accuracy"), (int)ItemRoll.Accuracy))
                r.CannotMiss = true;
        }
    }
}
