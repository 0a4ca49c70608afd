namespace Kelvo.Sim;

/// <summary>Strips an enemy of its buffs, again and again for a while.</summary>
[ItemBehaviour("item_nullifier")]
public sealed class NullifierLogic : ItemLogic
{
    public override UnitFilterResult CastFilterTarget(Unit target) => SpareImmune(target);

    public override void OnSpellStart()
    {
        if (Target is { IsAlive: true } target)
        {
            Launch(target, V("projectile_speed"), "particles/items4_fx/nullifier_proj.qpcf", () => Hit(target));
            Owner.PlaySound("KELVO_Item.Nullifier.Cast");
        }
    }

    private void Hit(Unit target)
    {
        if (!Absorbed(target))
        {
            NullifierMute.Purge(target);
            Fx.On("particles/generic_gameplay/generic_purge.qpcf", target);
            target.PlaySound("KELVO_Item.Nullifier.Target");
            Apply<NullifierMute>(target, V("mute_duration"));
        }
    }
}

/// <summary>Slows its parent and keeps purging it.</summary>
public sealed class NullifierMute : UndispellableModifier
{
    public override bool IsDebuff => true;
    public override string StatusEffect => "particles/status_fx/status_effect_nullifier.qpcf";
    public override int StatusEffectPriority => 20;
    public override float MoveSpeedPct => -V("slow_pct");
    public override float ThinkInterval => 0.2f;

    public static void Purge(Unit unit)
    {
        if (!unit.IsDebuffImmune)
            unit.Dispel(DispelFlags.Buffs);
    }

    public override void OnThink() => Purge(Parent);
}
