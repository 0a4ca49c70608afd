namespace Kelvo.Sim;

/// <summary>Makes an ally, or the hero himself, attack faster and harder.</summary>
[Ability("invoker_alacrity")]
public sealed class InvokerAlacrity : InvokerSpell
{
    public override AimShape Aim => new(AimKind.Unit, CastRange);
    public override bool NeedsTarget => true;
    public override bool AllowSelfTarget => true;
    public override string CastActivity => "ACT_KELVO_CAST_ALACRITY";

    public override Unit? PickTarget(Vector3 aim) => PickUnit(aim, CastRange, enemies: false, allies: true);

    public override void OnSpellStart()
    {
        if (Target is not { IsAlive: true } target || Owner.IsEnemy(target))
            return;
        target.PlaySound("Hero_Invoker.Alacrity");
        Apply<InvokerAlacrityBuff>(target, V("duration"));
    }
}

/// <summary>The zeal, as strong as the orbs were at the last cast.</summary>
public sealed class InvokerAlacrityBuff : KitModifier
{
    private const string SignFx = "particles/units/heroes/hero_invoker/invoker_alacrity_buff.qpcf";

    private float attackSpeed;
    private float damage;

    public override string EffectName => "particles/units/heroes/hero_invoker/invoker_alacrity.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_alacrity.qpcf";
    public override int StatusEffectPriority => 15;
    public override float AttackSpeed => attackSpeed;
    public override float BonusDamage => damage;

    public override void OnCreated()
    {
        Effect = Fx.On(SignFx, Parent, SimFx.Overhead);
        OnRefresh();
    }

    public override void OnRefresh()
    {
        attackSpeed = V("bonus_attack_speed");
        damage = V("bonus_damage");
    }
}
