namespace Kelvo.Sim;

/// <summary>A channel that ends the cooldowns of all the hero's other abilities. The journey keeps up with its level.</summary>
[Ability("tinker_rearm")]
public sealed class TinkerRearm : KitAbility
{
    private const string WindFx = "particles/units/heroes/hero_tinker/tinker_rearm.qpcf";

    private int windFx;

    public override void OnSpellStart()
    {
        windFx = Fx.On(WindFx, Owner).Bind(0, Owner, Attachments.Attack2).Bind(1, Owner, Attachments.Attack3);
        Owner.PlaySound("Hero_Tinker.Rearm");
    }

    public override void OnChannelFinish(bool interrupted)
    {
        Fx.Release(ref windFx);
        if (interrupted)
            return;
        foreach (var slot in Owner.Abilities)
        {
            if (slot != Slot)
                slot.EndCooldown();
        }
        if (V("affects_items") > 0)
            Owner.Items.EndCooldowns();
    }

    protected override void OnLevelChanged() => Owner.Logic<TinkerKeenTeleport>()?.Slot.RaiseTo(Level);
}
