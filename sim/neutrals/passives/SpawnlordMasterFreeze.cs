namespace Kelvo.Sim;

/// <summary>Once per cooldown an attack freezes its target in place; a wild creep does so only when it is wounded.</summary>
[CreepSpell("spawnlord_master_freeze")]
public sealed class SpawnlordMasterFreeze : NeutralAbility
{
    public SpawnlordMasterFreeze(CreepUnit npc, AbilityDef def)
        : base(npc, def) => AutoCastOn = true;

    protected override Modifier CreateIntrinsic() => new Orb();

    public sealed class Orb : NeutralPassiveModifier
    {
        private bool armed;

        public override string? ActivityModifier => armed ? "Freeze" : null;

        private bool Willing => A.Npc.PlayerOwner is not null || Parent.Health <= Parent.MaxHealth * V("health_threshold_pct") / 100;

        public override string? AttackSound(Unit target) => armed ? "n_creep_Spawnlord.Freeze" : null;

        public override void OnPreAttack(AttackRecord r) =>
            armed = A is { AutoCastOn: true, CooldownReady: true } && !Parent.IsSilenced && Kit.IsCreature(r.Target) && Willing;

        public override void OnAttackLanded(AttackRecord r, float damage)
        {
            if (armed && Parent.IsEnemy(r.Target))
            {
                Apply<Root>(r.Target, V("duration"));
                A.StartCooldownKV();
            }

            armed = false;
        }
    }

    public sealed class Root : FrostDebuff
    {
        public override bool Rooted => true;
        public override bool Disarmed => true;
        public override bool Revealed => true;
        public override string EffectName => "particles/neutral_fx/prowler_shaman_shamanistic_ward.qpcf";
        public override float ThinkInterval => IntervalOf("tick_interval");

        public override void OnThink()
        {
            if (Exists(Caster))
                Damage(Parent, V("damage") * ThinkInterval, DamageType.Physical);
        }
    }
}
