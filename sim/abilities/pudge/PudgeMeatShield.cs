namespace Kelvo.Sim;

/// <summary>For a while, a flat amount of every hit is blocked.</summary>
[Ability("pudge_flesh_heap")]
public sealed class PudgeMeatShield : KitAbility
{
    private const string ActivationFx = "particles/units/heroes/hero_pudge/pudge_fleshheap_block_activation.qpcf";

    public override void OnSpellStart()
    {
        Apply<MeatShieldBlock>(Owner, V("duration"));
        Fx.On(ActivationFx, Owner);
    }
}

/// <summary>The block.</summary>
public sealed class MeatShieldBlock : Modifier
{
    public override string StatusEffect => "particles/units/heroes/hero_pudge/pudge_fleshheap_status_effect.qpcf";

    public override float Absorb(DamageInfo d, float amount) => MathF.Max(0, amount - V("damage_block"));
}
