namespace Kelvo.Sim;

/// <summary>A bolt whose heavy damage lands a moment later.</summary>
[Ability("lina_laguna_blade")]
public sealed class LinaLagunaBlade : UnitTargetAbility
{
    private const string BoltFx = "particles/units/heroes/hero_lina/lina_spell_laguna_blade.qpcf";

    protected override void CastOn(Unit target)
    {
        var (victim, source) = Reflect(target);
        source.PlaySound("Ability.LagunaBlade");
        victim.PlaySound("Ability.LagunaBladeImpact");
        Fx.Bolt(BoltFx, source, victim, Attachments.Attack1);
        if (Owner.HasShard && V("supercharge_duration") > 0)
            Apply<LinaSupercharge>(Owner, V("supercharge_duration"));

        float damage = (int)V("damage") + LinaFierySoul.SpellDamageBonus(Owner);
        Apply<LinaLagunaBladeDelay>(victim, V("damage_delay"), source);
        SimDelay.After(V("damage_delay"), () => Damage(victim, damage, DamageType.Magical, source));
    }
}

/// <summary>Marks a unit on which the bolt is about to land.</summary>
public sealed class LinaLagunaBladeDelay : KitDebuff
{
    public override bool IsHidden => true;

    public override bool DispellableBy(bool strong) => false;
}

/// <summary>Lends <see cref="FierySoulStacks"/> stacks beyond their limit.</summary>
public sealed class LinaSupercharge : Modifier
{
    public float Extra => V("supercharge_stacks");

    public override string EffectName => "particles/units/heroes/hero_lina/lina_supercharge_buff.qpcf";

    public override void OnCreated() => Parent.Find<FierySoulStacks>()?.UpdateFx();

    public override void OnDestroy() => Parent.Find<FierySoulStacks>()?.UpdateFx();
}
