namespace Kelvo.Sim;

/// <summary>Mana regeneration for the whole side, stronger near the hero.</summary>
[Ability("crystal_maiden_brilliance_aura")]
public sealed class CrystalMaidenBrillianceAura : KitAbility
{
    private const float Linger = 0.5f;

    private Pulse pulse = new(0.25f);

    public override void Think()
    {
        if (!pulse.IsDue())
            return;
        float nearRadius = V("proximity_bonus_radius");
        using var allies = Allies(Owner.Position, float.PositiveInfinity);
        foreach (var ally in allies)
        {
            if (Kit.IsCreature(ally) && ally.MaxMana > 0)
                Apply<BrillianceAuraEffect>(ally, Linger)?.Near = Owner.DistanceTo(ally) <= nearRadius;
        }
    }

    protected override void KeepPassives() => Keep<BrillianceSelfAmp>();
}

/// <summary>The aura on an ally.</summary>
public sealed class BrillianceAuraEffect : Modifier
{
    public bool Near;

    public override float ManaRegen => V("base_mana_regen") * (Near ? V("proximity_bonus_factor") : 1);
}

/// <summary>Amplifies the hero's own mana regeneration.</summary>
public sealed class BrillianceSelfAmp : KitPassive
{
    public override float ManaRegenAmpPct => V("mana_regen_amp");
}
