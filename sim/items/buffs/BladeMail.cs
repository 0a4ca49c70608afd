namespace Kelvo.Sim;

/// <summary>Returns part of every attack, and while active part of all damage.</summary>
[ItemBehaviour("item_blade_mail")]
public sealed class BladeMailLogic() : SelfBuffLogic<BladeMailReflect>("duration", "KELVO_Item.BladeMail.Activate")
{
    public override Modifier CreateIntrinsic() => new BladeMailPassive();
}

/// <summary>Tells the passive that the mail is active.</summary>
public sealed class BladeMailReflect : UndispellableModifier
{
    public override string EffectName => "particles/items_fx/blademail.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_blademail.qpcf";
    public override int StatusEffectPriority => 30;
}

/// <summary>Does the returning, with or without the active.</summary>
public sealed class BladeMailPassive : ItemPassive
{
    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        // Of several mails on one hero only the first answers.
        if (d is not { Reflection: false, Amount: > 0, Attacker: { IsAlive: true, IsMagicImmune: false } attacker and not BuildingUnit }
            || !Parent.IsEnemy(attacker) || Parent.Find<BladeMailPassive>() != this)
        {
            return;
        }

        bool active = ParentHas<BladeMailReflect>();
        float percent = (d.IsAttack ? V("passive_reflection_pct") : 0) + (active ? V("active_reflection_pct") : 0);
        if ((d.IsAttack ? V("passive_reflection_constant") : 0) + d.Amount * percent / 100 is > 0 and var returned)
        {
            attacker.TakeDamage(new DamageInfo(Parent, Ability, returned, d.Type) { Reflection = true, NoSpellAmp = true });
            attacker.PlaySound(active ? "KELVO_Item.BladeMail.Damage" : null);
        }
    }
}
