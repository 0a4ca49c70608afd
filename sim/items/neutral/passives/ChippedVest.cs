namespace Kelvo.Sim;

/// <summary>Returns a fixed amount to whoever attacks the carrier.</summary>
[PassiveItem("item_chipped_vest")]
public sealed class ChippedVestPassive : ItemPassive
{
    public override float HealthRegen => V("hp_regen");

    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        if (IsIllusion || !d.IsAttack || d.Reflection || d.Attacker is not { } attacker || !IsEnemyFighter(attacker))
            return;

        float returned = V(attacker.LooksLikeHero ? "damage_return_hero" : "damage_return_creep");
        attacker.TakeDamage(new DamageInfo(Parent, Ability, returned, d.Type) { Reflection = true, NoSpellAmp = true });
    }
}
