namespace Kelvo.Sim;

/// <summary>The hero's own attacks slow their victim, make it miss and leave it open to every other attack.</summary>
[Ability("broodmother_incapacitating_bite")]
public sealed class BroodmotherIncapacitatingBite : KitAbility
{
    protected override void Subscribe() => ListenDamaged(OnAnyDamaged);

    private void OnAnyDamaged(Unit target, DamageInfo d, float amount)
    {
        bool bitten = d is { IsAttack: true, Ability: null } && d.Attacker == Owner && Level > 0 && Owner.IsAlive;
        if (bitten && Owner.IsEnemy(target) && Kit.IsCreature(target) && !target.IsMagicImmune)
            Apply<BroodmotherBiteOrb>(target, V("duration"));
    }
}

/// <summary>The venom of the bite.</summary>
public sealed class BroodmotherBiteOrb : KitDebuff
{
    public override string EffectName => "particles/units/heroes/hero_broodmother/broodmother_incapacitatingbite_debuff.qpcf";
    public override float MoveSpeedPct => V("bonus_movespeed");
    public override float MissPct => V("miss_chance");

    public override float AttackedBonusMagical(Unit attacker) => V("attack_damage");
}
