namespace Kelvo.Sim;

/// <summary>Attacks also hit the enemies around their target.</summary>
[CreepSpell("black_dragon_splash_attack")]
public sealed class BlackDragonSplash(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    protected override Modifier CreateIntrinsic() => new Passive();

    public new sealed class Passive : NeutralPassiveModifier
    {
        // The last attack that dealt damage, and its amount before armour.
        private int record;
        private float raw;

        public override void OnCreated() => ListenDamaged(OnAnyDamaged);

        public override void OnAttackLanded(AttackRecord r, float damage)
        {
            if (r.Id != record || Broken)
                return;

            var splash = new DamageInfo(Parent, Ability, raw * V("damage_percent") / 100, DamageType.Physical) { NoSpellAmp = true };
            using var near = A.Enemies(r.Target.Position, V("range"), NeutralFind.Fighters);
            foreach (var unit in near)
            {
                if (unit != r.Target)
                    unit.TakeDamage(splash);
            }
        }

        private void OnAnyDamaged(Unit victim, DamageInfo damage, float amount)
        {
            if (damage.Attacker != Parent || !damage.IsAttack || damage.Record == 0)
                return;

            record = damage.Record;
            raw = damage.Amount;
        }
    }
}
