namespace Kelvo.Sim;

/// <summary>Allies regain health, and heal by a share of their attacks' damage.</summary>
[CreepSpell("spawnlord_aura")]
public sealed class SpawnlordAura(CreepUnit npc, AbilityDef def) : NeutralAuraAbility<SpawnlordAura.Bonus>(npc, def)
{
    public sealed class Bonus : NeutralAuraBuff
    {
        public override bool IsHidden => false;
        public override float HealthRegen => GrantedWhole("hp_regen");

        public override void OnCreated() => ListenDamaged(OnAnyDamaged);

        private void OnAnyDamaged(Unit victim, DamageInfo damage, float amount)
        {
            if (damage.Attacker != Parent || !damage.IsAttack || amount <= 0)
                return;
            if (!On || !Parent.IsAlive || !Kit.IsCreature(victim) || victim.Team == Parent.Team)
                return;

            Parent.Heal(V("lifesteal") * amount / 100, Parent, Ability);
            Fx.On(Parent is CreepUnit { IsLaneCreep: true } ? Unit.LifestealCreepFx : Unit.LifestealFx, Parent);
        }
    }
}
