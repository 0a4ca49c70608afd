namespace Kelvo.Sim;

/// <summary>The creep's death enrages its allies: they hit harder, or faster.</summary>
[CreepSpell("furbolg_enrage_attack_speed", false)]
[CreepSpell("furbolg_enrage_damage", true)]
public sealed class FurbolgEnrage(CreepUnit npc, AbilityDef def, bool damage) : NeutralAbility(npc, def)
{
    public const string CastFx = "particles/neutral_fx/hellbear_rush_cast.qpcf";

    protected override Modifier CreateIntrinsic() => new OnDeath(damage);

    public sealed class OnDeath(bool damage) : NeutralPassiveModifier
    {
        public override bool PersistsThroughDeath => true;

        // A creep may have both kinds of rage.
        public override bool AllowMultiple => true;

        public override void OnUnitDied(Unit victim, DamageInfo killingBlow)
        {
            if (victim != Parent || BrokenAtDeath)
                return;

            Fx.At(CastFx, Parent.Position);
            using var allies = A.Friends(Parent.Position, V("radius"), Area.Creatures);
            foreach (var ally in allies)
                Apply<Modifier>(ally, damage ? new PowerBuff() : new RushBuff(), V("duration"));
        }
    }

    public sealed class RushBuff : Modifier
    {
        public override float AttackSpeed => Floored("bonus_aspd");
        public override string EffectName => "particles/neutral_fx/hellbear_rush.qpcf";
    }

    public sealed class PowerBuff : Modifier
    {
        public override float BaseDamagePct => Floored("bonus_dmg_pct");
        public override string EffectName => "particles/neutral_fx/hellbear_power.qpcf";
    }
}
