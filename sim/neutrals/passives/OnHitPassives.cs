namespace Kelvo.Sim;

/// <summary>Attacks chill.</summary>
[CreepSpell("ghost_frost_attack")]
public sealed class GhostFrostAttack(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    protected override Modifier CreateIntrinsic() => new Passive();

    public new sealed class Passive : NeutralPassiveModifier
    {
        public override void OnAttackLanded(AttackRecord r, float damage)
        {
            if (!Broken && ProcTarget(r.Target, checkImmune: true))
                Apply<Slow>(r.Target, V("duration"));
        }
    }

    public sealed class Slow : NeutralChill;
}

/// <summary>Attacks poison, but the poison never kills.</summary>
[CreepSpell("gnoll_assassin_envenomed_weapon")]
public sealed class GnollEnvenomedWeapon(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    protected override Modifier CreateIntrinsic() => new Passive();

    public new sealed class Passive : NeutralPassiveModifier
    {
        public override void OnAttackLanded(AttackRecord r, float damage)
        {
            if (!Broken && ProcTarget(r.Target, checkImmune: true))
                Apply<Poison>(r.Target, V(r.Target.IsHero ? "hero_duration" : "non_hero_duration"));
        }
    }

    public sealed class Poison : KitDebuff
    {
        public override float HealthRestorationPct => -Floored("regen_reduction");
        public override string EffectName => "particles/neutral_fx/gnoll_poison_debuff.qpcf";
        public override float ThinkInterval => 1;

        public override void OnThink()
        {
            var poison = new DamageInfo(Caster, Ability, Floored("damage_per_second"), DamageType.Magical) { NonLethal = true };
            if (Parent.TakeDamage(poison) is > 0 and var dealt)
                SimFx.Alert(OverheadAlertType.BonusSpellDamage, Parent, Maths.RoundEven(dealt));
        }
    }
}

/// <summary>Every third hit disarms.</summary>
[CreepSpell("kobold_disarm")]
public sealed class KoboldDisarm(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public const int Hits = 3;

    protected override Modifier CreateIntrinsic() => new Counter();

    public sealed class Counter : NeutralPassiveModifier
    {
        public override bool IsHidden => Stacks == 0;

        public override void OnAttackLanded(AttackRecord r, float damage)
        {
            if (Broken || !r.Target.IsAlive || r.Target.IsDisarmed || !A.CooldownReady || ++Stacks < Hits)
                return;

            A.StartCooldownKV();
            Apply<NeutralDisarmed>(r.Target, V("duration"));
            Stacks = 0;
        }
    }
}

/// <summary>Some attacks strike critically.</summary>
[CreepSpell("alpha_wolf_critical_strike")]
public sealed class AlphaWolfCrit(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    public const int PrdWolfCrit = 7;

    protected override Modifier CreateIntrinsic() => new Passive();

    public new sealed class Passive : NeutralPassiveModifier
    {
        public override float CritPct(Unit target) =>
            !Broken && target is not BuildingUnit && Parent.IsEnemy(target) && Parent.RollPseudoRandom(Floored("crit_chance"), PrdWolfCrit)
                ? Floored("crit_mult")
                : 0;
    }
}

/// <summary>Once per cooldown an attack switches the target's passives off.</summary>
[CreepSpell("berserker_troll_break")]
public sealed class BerserkerTrollBreak(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    protected override Modifier CreateIntrinsic() => new Passive();

    public new sealed class Passive : NeutralPassiveModifier
    {
        public override void OnAttackLanded(AttackRecord r, float damage)
        {
            if (Broken || !r.Target.IsAlive || !A.CooldownReady)
                return;

            Apply<NeutralBreak>(r.Target, V("duration"));
            A.StartCooldownKV();
        }
    }
}
