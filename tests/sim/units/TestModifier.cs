namespace Kelvo.Sim.Tests;

/// <summary>A modifier whose answers and hooks a test fills in.</summary>
internal sealed class TestModifier : Modifier
{
    public bool Debuff, Immune, Stuns, Silence, Untouchable, Persistent, SpellBlock;
    public float Health, Regen, FixedSpeed, SlowResistance, StatusResistance, DebuffAmp, SpellAmp, Block, IncomingPct, Shield;
    public float Lifesteal, Crit, Evasion, MagicalProc, Sight;
    public float Interval = -1;
    public Action? Think, Damaged;
    public Action<AttackRecord>? RecordEnded;

    public override bool AllowMultiple => true;
    public override bool IsDebuff => Debuff;
    public override bool DebuffImmune => Immune;
    public override bool Stunned => Stuns;
    public override bool Silenced => Silence;
    public override bool Invulnerable => Untouchable;
    public override bool PersistsThroughDeath => Persistent;
    public override float BonusHealth => Health;
    public override float HealthRegen => Regen;
    public override float MoveSpeedAbsolute => FixedSpeed;
    public override float SlowResistancePct => SlowResistance;
    public override float StatusResistancePct => StatusResistance;
    public override float DebuffAmpPct => DebuffAmp;
    public override float SpellAmpPct => SpellAmp;
    public override float LifestealPct => Lifesteal;
    public override float EvasionPct => Evasion;
    public override float VisionPct => Sight;
    public override float ThinkInterval => Interval;

    public TestModifier On(Unit unit, float duration = -1, Unit? caster = null)
    {
        unit.AddModifier(this, caster, null, duration);
        return this;
    }

    public override bool TryBlockSpell(Unit? caster) => SpellBlock;
    public override float CritPct(Unit target) => Crit;
    public override float PhysicalConstantBlock(DamageInfo d) => Block;
    public override float IncomingDamagePct(DamageInfo d) => IncomingPct;
    public override float ProcAttackBonus(AttackRecord r, DamageType type) => type == DamageType.Magical ? MagicalProc : 0;
    public override float Absorb(DamageInfo d, float amount) => MathF.Max(0, amount - Shield);
    public override void OnThink() => Think?.Invoke();
    public override void OnOwnerDamaged(DamageInfo d, float amount) => Damaged?.Invoke();
    public override void OnAttackRecordDestroy(AttackRecord r) => RecordEnded?.Invoke(r);
}
