namespace Kelvo.Sim;

/// <summary>Gives an ally armour that chills whoever attacks it.</summary>
[CreepSpell("ogre_magi_frost_armor")]
public sealed class OgreMagiFrostArmor(CreepUnit npc, AbilityDef def) : NeutralAbility(npc, def)
{
    protected override void OnSpellStart()
    {
        if (CursorTarget is not { IsAlive: true } target)
            return;

        Apply<IceArmor>(target, V("duration"));
        target.PlaySound("n_creep_OgreMagi.FrostArmor");
    }

    public sealed class IceArmor : Modifier
    {
        public override float Armor => Floored("armor_bonus");
        public override string StatusEffect => "particles/status_fx/status_effect_frost_armor.qpcf";
        public override int StatusEffectPriority => 3;

        public override void OnParentAttacked(AttackRecord r, float damage)
        {
            if (r.Attacker is { IsMagicImmune: false } and not BuildingUnit && r.Attacker.Team != Parent.Team)
                Apply<Slow>(r.Attacker, V("slow_duration"));
        }
    }

    public sealed class Slow : NeutralChill;
}
