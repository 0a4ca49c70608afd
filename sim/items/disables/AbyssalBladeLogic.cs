namespace Kelvo.Sim;

/// <summary>Stuns an enemy, even a magic-immune one, and bashes.</summary>
[ItemBehaviour("item_abyssal_blade")]
public sealed class AbyssalBladeLogic : ItemLogic
{
    public override Modifier CreateIntrinsic() => new BashPassive(abyssal: true);

    public override void OnSpellStart()
    {
        if (Target is { IsAlive: true, Invulnerable: false } target && !Absorbed(target))
        {
            Fx.At("particles/items_fx/abyssal_blink_start.qpcf", Owner.Position);
            Fx.On("particles/items_fx/abyssal_blade.qpcf", target);
            Apply(target, new StunModifier { Particle = StunModifier.BashedFx, IconName = Def.Name }, V("stun_duration"));
            target.PlaySound("KELVO_Item.AbyssalBlade.Activate");
        }
    }
}
