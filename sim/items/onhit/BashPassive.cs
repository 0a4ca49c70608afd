namespace Kelvo.Sim;

/// <summary>A chance to stun on attack, with a cooldown. Only one bash decides each attack.</summary>
[PassiveItem(Basher, false)]
public sealed class BashPassive(bool abyssal) : ItemPassive
{
    private const string Basher = "item_basher";

    private bool CanBash => !IsIllusion
        && Parent.Def.Name is not ("npc_kelvo_hero_slardar" or "npc_kelvo_hero_faceless_void" or "npc_kelvo_hero_spirit_breaker")
        && (abyssal ? Item?.Owner?.Items.NamedCooldownLeft(Basher) is not > 0 : Ready);

    public override void OnPreAttack(AttackRecord r)
    {
        if (Claim(r, ProcFlags.Bash) && CanBash
            && Roll(Parent.IsMeleeNow ? "bash_chance_melee" : "bash_chance_ranged", abyssal ? ItemRoll.AbyssalBash : ItemRoll.Bash)
            && GoodTarget(r.Target))
        {
            r.ProcWinner ??= this;
        }
    }

    public override float ProcAttackBonus(AttackRecord r, DamageType type)
    {
        if (type != DamageType.Physical || r.ProcWinner != this || !Claim(r, ProcFlags.BashHit) || !CanBash || !GoodTarget(r.Target))
            return 0;

        float damage = V("bonus_chance_damage");
        r.Target.AddModifier(new StunModifier { Particle = StunModifier.BashedFx, IconName = Icon }, Parent, Ability, V("bash_duration"));
        r.Target.PlaySound("KELVO_Item.SkullBasher");
        Fx.On("particles/generic_gameplay/generic_minibash.qpcf", r.Target, SimFx.Overhead);
        AlertTeam(OverheadAlertType.BonusSpellDamage, r.Target, damage);
        StartBashCooldown();
        return damage;
    }

    /// <summary>The blade's own stun counts as a bash.</summary>
    public override void OnAbilityExecuted(Unit caster, AbilitySlot? ability, Unit? target)
    {
        if (abyssal && ability == Ability)
            StartBashCooldown();
    }

    private void StartBashCooldown()
    {
        if (abyssal)
        {
            Item?.Owner?.Items.StartNamedCooldown(Basher, V("bash_cooldown"));
        }
        else
        {
            StartItemCooldown();
        }
    }
}
