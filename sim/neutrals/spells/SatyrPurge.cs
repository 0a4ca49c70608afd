namespace Kelvo.Sim;

/// <summary>Takes an enemy's buffs and slows it, or an ally's debuffs.</summary>
[CreepSpell("satyr_trickster_purge")]
public sealed class SatyrPurge(CreepUnit npc, AbilityDef def) : NeutralPatientSpell(npc, def)
{
    public const float SearchRadius = 700;
    public const string PurgeFx = "particles/generic_gameplay/generic_purge.qpcf";

    protected override void OnSpellStart()
    {
        if (CursorTarget is not { IsAlive: true } target || Absorbed(target))
            return;

        Fx.On(PurgeFx, target);
        if (!Npc.IsEnemy(target))
        {
            target.Dispel(DispelFlags.Debuffs);
            return;
        }

        if (!target.Has(static modifier => modifier.DebuffImmune))
            target.Dispel(DispelFlags.Buffs);
        Apply<Slow>(target, V("duration"));
        target.PlaySound("n_creep_SatyrTrickster.Purge");
    }

    protected override Unit? FindTarget()
    {
        if (AttackTargetOf(Npc) is null)
            return null;

        using var heroes = Enemies(Npc.Position, SearchRadius, TargetType.Hero, TargetFlags.NoInvis);
        heroes.RemoveAll(static hero => !hero.Has(static modifier => !modifier.IsDebuff && modifier.IsPurgable));
        return NeutralFind.Nearest(heroes, Npc.Position);
    }

    public sealed class Slow : KitDebuff
    {
        private const float ShareOfFullSlow = 0.5f;

        public override string EffectName => "particles/items_fx/diffusal_slow.qpcf";
        public override float MoveSpeedPct =>
            -ShareOfFullSlow * StepDecay.Pct(SimTime.Now - StartTime, Duration, MathF.Max(1, Floored("purge_rate")));
    }
}
