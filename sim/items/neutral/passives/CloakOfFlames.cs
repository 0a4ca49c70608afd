namespace Kelvo.Sim;

/// <summary>Burns the enemies around the carrier and, less fiercely, around its illusions.</summary>
[PassiveItem("item_cloak_of_flames")]
public sealed class CloakOfFlamesAura : ItemAuraSource
{
    public override float Armor => CarrierOnly("armor");
    public override float MagicResistPct => CarrierOnly("magic_resistance");
    public override Modifier DuplicateForIllusion => new CloakOfFlamesAura();

    public override void OnCreated()
    {
        Aura.TeamFilter = TargetTeam.Enemy;
        Aura.CreateBuff = static () => new CloakOfFlamesBurn();
    }

    public override void OnThink()
    {
        Aura.Radius = V("radius");
        base.OnThink();
    }

    /// <summary>An illusion has its source's statistics already.</summary>
    private float CarrierOnly(string key) => Parent is IllusionUnit ? 0 : V(key);
}

/// <summary>The cloak's fire.</summary>
public sealed class CloakOfFlamesBurn : ItemDebuff
{
    public override string StatusEffect => "particles/status_fx/status_effect_burn.qpcf";
    public override float ThinkInterval => 0.5f;

    public override void OnThink()
    {
        if (Exists(Caster))
            Damage(Parent, V(Caster is IllusionUnit ? "damage_illusions" : "damage") * ThinkInterval, DamageType.Magical);
    }
}
