namespace Kelvo.Sim;

/// <summary>Attacks burn mana and deal damage for it.</summary>
[Ability("antimage_mana_break")]
public sealed class AntimageManaBreak : ManaHunterPassive
{
    private const string BurnFx = "particles/generic_gameplay/generic_manaburn.qpcf";
    private const string BladeFx = "particles/units/heroes/hero_antimage/antimage_blade_hit.qpcf";

    protected override void OnAttack(Unit attacker, Unit target)
    {
        float burn = V("mana_per_hit") + target.MaxMana * V("mana_per_hit_pct") / 100;
        if (attacker != Owner)
        {
            burn *= V("illusion_percentage") / 100;
        }
        else if (Own<EmpoweredManaBreak>() is { } empowered)
        {
            empowered.Destroy();
            Apply<EmpoweredManaBreakDebuff>(target, V("empowered_mana_break_debuff_duration"));
            target.PlaySound("Hero_Antimage.ManaBreak.Empowered");
            burn += target.MaxMana * V("empowered_max_burn_pct") / 100;
        }

        float burned = target.BurnMana(burn);
        if (burned <= 0)
            return;
        target.PlaySound(target.Mana >= target.MaxMana / 2 ? "Hero_Antimage.ManaBreak" : "Hero_Antimage.ManaBreak.LowMana");
        Fx.On(BurnFx, target);
        Fx.From(BladeFx, attacker, Attachments.Attack1);
        Fx.From(BladeFx, attacker, Attachments.Attack2);
        Damage(target, burned * V("percent_damage_per_burn") / 100, DamageType.Physical, attacker);
    }
}

/// <summary>After a blink, the next attack burns more and locks the target's mana.</summary>
public sealed class EmpoweredManaBreak : Modifier;

/// <summary>The bearer's mana cannot rise.</summary>
public sealed class EmpoweredManaBreakDebuff : KitDebuff
{
    private float ceiling = float.PositiveInfinity;

    public override string EffectName => "particles/units/heroes/hero_antimage/antimage_manabreak_enemy_debuff.qpcf";
    public override float ThinkInterval => SimTime.Dt;

    public override bool DispellableBy(bool strong) => false;

    public override void OnCreated() => OnThink();

    public override void OnThink()
    {
        Parent.BurnMana(Parent.Mana - ceiling);
        ceiling = Parent.Mana;
    }
}
