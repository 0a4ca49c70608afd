namespace Kelvo.Sim;

/// <summary>The fountain's healing.</summary>
public sealed class FountainAuraBuff : Modifier
{
    public override string Icon => "fountain_heal";
    public override string EffectName => "particles/generic_gameplay/radiant_fountain_regen.qpcf";
    public override float HealthRegen => Parent.MaxHealth * 0.05f;
    public override float ManaRegen => Parent.MaxMana * 0.06f;
}

/// <summary>Armour and regeneration near an allied tower. Of several towers only the strongest counts.</summary>
public sealed class TowerAuraBonus : Modifier
{
    public bool FirstTier;

    public override bool IsHidden => true;
    public override float Armor => IsStrongest() ? (FirstTier ? 3 : 5) : 0;
    public override float HealthRegen => IsStrongest() ? (FirstTier ? 1 : 3) : 0;

    private bool IsStrongest()
    {
        TowerAuraBonus? strongest = null;
        foreach (var m in Parent.With(ModifierTrait.Armor))
        {
            if (m is TowerAuraBonus aura && (strongest is null || (strongest.FirstTier && !aura.FirstTier)))
                strongest = aura;
        }
        return strongest == this;
    }
}
