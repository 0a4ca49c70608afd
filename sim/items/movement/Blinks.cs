namespace Kelvo.Sim;

/// <summary>Moves the owner to the aimed point at once. Damage from a player locks it for a moment.</summary>
public abstract class BlinkItemLogic(string startEffect, string endEffect, string sound, string fullRangeSound) : ItemLogic
{
    private const float AimRadius = 90;

    public override AimShape Aim => new(AimKind.Point, CastRange, AimRadius);

    public override Modifier CreateIntrinsic() => new BlinkDamageCooldown();

    public override void OnSpellStart()
    {
        var from = Owner.Position;
        float range = CastRange;
        float aimed = AimWorld is { } point ? KelvoUnits.Flat(from, point) : range * Math.Min(1, AimVector.Length());
        Owner.LastBlinkTime = SimTime.Now;
        Fx.Witnessed.At(startEffect, from);
        Owner.Teleport(JumpPoint(range), duringCast: AimShape.IsAimed(AimVector));
        Owner.FindClearSpace();
        Owner.Orders.SetYaw(Maths.YawOf(ItemFx.Heading(from, Owner.Position, Owner.Object.Forward)));
        Projectiles.Dodge(Owner);
        Fx.On(endEffect, Owner);
        Owner.PlaySound(sound);
        if (aimed > CastRangeFor(null) && aimed <= range)
            Owner.PlaySound(fullRangeSound);

        AfterBlink();
    }

    protected virtual void AfterBlink() { }
}

/// <summary>Locks the blink whenever a player hurts its owner.</summary>
public class BlinkDamageCooldown : ItemPassive
{
    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        if (IsPlayerDamage(d, amount))
            Item?.LockFor(V("blink_damage_cooldown"));
    }
}

/// <summary>The plain blink.</summary>
[ItemBehaviour("item_blink")]
public sealed class BlinkLogic() : BlinkItemLogic(
    "particles/items_fx/blink_dagger_start.qpcf", "particles/items_fx/blink_dagger_end.qpcf",
    "KELVO_Item.BlinkDagger.Activate", "KELVO_Item.BlinkDagger.NailedIt");

/// <summary>A blink that hurts and slows the enemies at its end, by the owner's strength.</summary>
[ItemBehaviour("item_overwhelming_blink")]
public sealed class OverwhelmingBlinkLogic() : BlinkItemLogic(
    "particles/items3_fx/blink_overwhelming_start.qpcf", "particles/items3_fx/blink_overwhelming_end.qpcf",
    "KELVO_Item.Overwhelming_Blink.Activate", "KELVO_Item.Overwhelming_Blink.NailedIt")
{
    protected override void AfterBlink()
    {
        float radius = V("radius");
        float strength = Owner.Str;
        Fx.On("particles/items3_fx/blink_overwhelming_burst.qpcf", Owner).Size(1, radius);
        using var victims = Area.Find(Owner, Owner.Position, radius, TargetTeam.Enemy);
        foreach (var victim in victims)
        {
            Apply(victim, new OverwhelmingBlinkDebuff(strength), V("duration"));
            Damage(victim, V("damage_base") + strength * V("damage_pct_instant") / 100, DamageType.Magical);
        }
    }
}

/// <summary>A slow that spreads the rest of the blink's damage over its seconds.</summary>
public sealed class OverwhelmingBlinkDebuff(float casterStrength) : ItemDebuff
{
    public override string EffectName => ItemFx.ClapEffect;
    public override string StatusEffect => ItemFx.ClapStatus;
    public override int StatusEffectPriority => 49;
    public override float MoveSpeedPct => -V("movement_slow");
    public override float AttackSpeed => -V("attack_slow");
    public override float ThinkInterval => 1;

    public override void OnThink() =>
        Damage(Parent, V("damage_pct_over_time") / 100 * casterStrength / Math.Max(1, Duration), DamageType.Magical);
}

/// <summary>A blink that leaves its owner fast and agile.</summary>
[ItemBehaviour("item_swift_blink")]
public sealed class SwiftBlinkLogic() : BlinkItemLogic(
    "particles/items3_fx/blink_swift_start.qpcf", "particles/items3_fx/blink_swift_end.qpcf",
    "KELVO_Item.Swift_Blink.Activate", "KELVO_Item.Swift_Blink.NailedIt")
{
    protected override void AfterBlink() => Apply<SwiftBlinkBuff>(Owner, V("duration"));
}

/// <summary>Speed and agility after the jump.</summary>
public sealed class SwiftBlinkBuff : ItemModifier
{
    public override string EffectName => "particles/items3_fx/blink_swift_buff.qpcf";
    public override float MoveSpeedPct => V("bonus_movement");
    public override float Agi => V("bonus_agi_active");
    public override bool NoUnitCollision => true;
}

/// <summary>A blink that restores health and mana.</summary>
[ItemBehaviour("item_arcane_blink")]
public sealed class ArcaneBlinkLogic() : BlinkItemLogic(
    "particles/items3_fx/blink_arcane_start.qpcf", "particles/items3_fx/blink_arcane_end.qpcf",
    "KELVO_Item.Arcane_Blink.Activate", "KELVO_Item.Arcane_Blink.NailedIt")
{
    protected override void AfterBlink()
    {
        Owner.Heal(V("heal_amount"), Owner, Slot);
        Owner.GiveMana(V("mana_amount"));
        SimFx.Alert(OverheadAlertType.ManaAdd, Owner, (int)V("mana_amount"), Owner.Team);
        SimFx.Alert(OverheadAlertType.Heal, Owner, (int)V("heal_amount"), Owner.Team);
    }
}
