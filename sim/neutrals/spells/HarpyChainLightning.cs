namespace Kelvo.Sim;

/// <summary>Lightning that jumps from enemy to enemy, weaker each time; cast at an attacker that is nearly dead.</summary>
[CreepSpell("harpy_storm_chain_lightning")]
public sealed class HarpyChainLightning(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public override bool CastByNeutralAI => true;
    public override AbilityBehavior NeutralAICastType => AbilityBehavior.UnitTarget;

    protected override void OnSpellStart()
    {
        if (TargetOrAI is not { IsAlive: true } target)
            return;

        Leave(new Chain(this, target), target.Position);
        Npc.PlaySound("n_creep_HarpyStorm.Cast");
        Npc.PlaySound("n_creep_HarpyStorm.ChainLighting");
    }

    protected override void Brain()
    {
        using var near = Enemies(Npc.Position, CastRange, Area.Creatures, TargetFlags.NoInvis);
        foreach (var unit in near)
        {
            if (PlayerControlled(unit) && (int)unit.Health < 2 * Floored("initial_damage") && AttackTargetOf(unit) == Npc)
                Want(unit);
        }
    }

    /// <summary>Stands where the lightning struck last.</summary>
    public sealed class Chain(HarpyChainLightning spell, Unit first) : ThinkerLogic
    {
        private readonly List<Unit> struck = [];
        private float damage;

        public override float ThinkInterval => IntervalOf("jump_delay");

        public override void OnCreated()
        {
            Fx.Between("particles/neutral_fx/harpy_chain_lightning_head.qpcf", spell.Npc, first, Attachments.Attack1);
            damage = V("initial_damage");
            if (spell.Absorbed(first))
                Destroy();
            else
                Strike(first);
        }

        public override void OnThink()
        {
            using var near = spell.Enemies(Position, V("jump_range"), Area.Creatures, TargetFlags.NoInvis | TargetFlags.FowVisible);
            near.RemoveAll(struck.Contains);
            if (near.Count == 0 || struck.Count >= Floored("max_targets"))
            {
                Destroy();
                return;
            }

            var next = near[SimRandom.Range(0, near.Count)];
            Fx.Towards("particles/neutral_fx/harpy_chain_lightning.qpcf", Position + Vector3.UnitY * Projectiles.HitHeight, next);
            damage *= 1 - V("damage_percent_loss") / 100;
            Strike(next);
        }

        private void Strike(Unit unit)
        {
            Damage(unit, damage, DamageType.Magical);
            struck.Add(unit);
            Position = unit.Position;
        }
    }
}
