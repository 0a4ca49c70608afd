namespace Kelvo.Sim;

/// <summary>Makes the enemies around the owner take more damage from spells.</summary>
[ItemBehaviour("item_veil_of_discord")]
public sealed class VeilLogic : ItemLogic
{
    public override void OnSpellStart()
    {
        float radius = V("debuff_radius");
        Fx.Ring("particles/items2_fx/veil_of_discord.qpcf", Owner.Position, radius);
        using var victims = Area.Find(Owner, Owner.Position, radius, TargetTeam.Enemy);
        foreach (var victim in victims)
            Apply<VeilDebuff>(victim, V("resist_debuff_duration"));

        Owner.PlaySound("KELVO_Item.VeilOfDiscord.Activate");
    }
}

/// <summary>More damage from abilities.</summary>
public sealed class VeilDebuff : ItemDebuff
{
    public override string EffectName => "particles/items2_fx/veil_of_discord_debuff.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_veil.qpcf";
    public override int StatusEffectPriority => 7;

    public override float IncomingDamagePct(DamageInfo d) =>
        d is { IsAttack: false, NoSpellAmp: false, Ability: not null } ? V("spell_amp") : 0;
}
