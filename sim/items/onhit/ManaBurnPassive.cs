namespace Kelvo.Sim;

/// <summary>Attacks burn mana and deal damage for it. Only the upgrade's burn passes to illusions.</summary>
public sealed class ManaBurnPassive(bool disperser) : ItemPassive
{
    public override Modifier? DuplicateForIllusion => disperser ? new ManaBurnPassive(disperser) : null;

    public override float ProcAttackBonus(AttackRecord r, DamageType type)
    {
        var target = r.Target;
        if (type != DamageType.Physical || !Claim(r, ProcFlags.ManaBurn) || !Parent.IsEnemy(target) || target.MaxMana <= 0
            || target.IsMagicImmune)
        {
            return 0;
        }

        string illusionKey = Parent.IsMeleeNow ? "feedback_mana_burn_illusion_melee" : "feedback_mana_burn_illusion_ranged";
        string key = IsIllusion ? illusionKey : "feedback_mana_burn";
        Fx.On("particles/generic_gameplay/generic_manaburn.qpcf", target);
        return target.BurnMana(MathF.Floor(V(key))) * V("damage_per_burn");
    }
}
