namespace Kelvo.Sim;

/// <summary>The numbers of a hero's neutral-item crafting panel. Tiers and choices are -1 for none.</summary>
public record struct NeutralState()
{
    public int Current;
    public int Acquired;
    public int Price;
    public int CraftTier;
    public int Limit;
    public bool CanCraft;
    public int OptionsTier = -1;
    public int PendingTier = -1;
    public int TrinketCount;
    public int EnhancementCount;
    public int ChosenTrinket = -1;
    public int ChosenEnhancement = -1;
}
