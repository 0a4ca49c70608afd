namespace Kelvo.Sim;

/// <summary>The fountain's healing.</summary>
public sealed class FountainAuraBuff : Modifier
{
    private const float HealthPerSecond = 0.05f;
    private const float ManaPerSecond = 0.06f;

    public override string Icon => "fountain_heal";
    public override string EffectName => "particles/generic_gameplay/radiant_fountain_regen.qpcf";
    public override float HealthRegen => Parent.MaxHealth * HealthPerSecond;
    public override float ManaRegen => Parent.MaxMana * ManaPerSecond;
}

/// <summary>Armour and regeneration near an allied tower. Of several towers only the strongest counts.</summary>
public sealed class TowerAuraBonus : Modifier
{
    public bool FirstTier;

    public override bool IsHidden => true;
    public override float Armor => IsStrongest() ? OwnArmor : 0;
    public override float HealthRegen => IsStrongest() ? OwnRegen : 0;

    private float OwnArmor => FirstTier ? 3 : 5;
    private float OwnRegen => FirstTier ? 1 : 3;

    private bool IsStrongest()
    {
        TowerAuraBonus? strongest = null;
        foreach (var m in Parent.With(ModifierTrait.Armor))
        {
            if (m is TowerAuraBonus aura && (strongest is null || aura.OwnArmor > strongest.OwnArmor))
                strongest = aura;
        }
        return strongest == this;
    }
}
