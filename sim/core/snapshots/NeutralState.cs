namespace Kelvo.Sim;

/// <summary>A hero's neutral-item crafting panel. Tiers and choices are -1 for none.</summary>
public sealed class NeutralState
{
    public const int MaxOptions = 9;

    public readonly string?[] Trinkets = new string?[MaxOptions];
    public readonly string?[] Enhancements = new string?[MaxOptions];

    public int Current;
    public int Acquired;
    public int Found;
    public int Price;
    public int CraftTier;
    public int Limit;
    public bool CanCraft;
    public int OptionsTier = -1;
    public int PendingTier = -1;
    public int CraftedMask;
    public int ChosenMask;
    public int TrinketCount;
    public int EnhancementCount;
    public int ChosenTrinket = -1;
    public int ChosenEnhancement = -1;

    public void CopyTo(NeutralState other)
    {
        Trinkets.CopyTo(other.Trinkets, 0);
        Enhancements.CopyTo(other.Enhancements, 0);
        other.Current = Current;
        other.Acquired = Acquired;
        other.Found = Found;
        other.Price = Price;
        other.CraftTier = CraftTier;
        other.Limit = Limit;
        other.CanCraft = CanCraft;
        other.OptionsTier = OptionsTier;
        other.PendingTier = PendingTier;
        other.CraftedMask = CraftedMask;
        other.ChosenMask = ChosenMask;
        other.TrinketCount = TrinketCount;
        other.EnhancementCount = EnhancementCount;
        other.ChosenTrinket = ChosenTrinket;
        other.ChosenEnhancement = ChosenEnhancement;
    }

    /// <summary>Whether the panel would look the same; it shows neither <see cref="Found"/> nor <see cref="CraftTier"/>.</summary>
    public bool SameAs(NeutralState other) =>
        Current == other.Current && Acquired == other.Acquired && Price == other.Price && Limit == other.Limit
        && CanCraft == other.CanCraft && OptionsTier == other.OptionsTier && PendingTier == other.PendingTier
        && CraftedMask == other.CraftedMask && ChosenMask == other.ChosenMask
        && TrinketCount == other.TrinketCount && EnhancementCount == other.EnhancementCount
        && ChosenTrinket == other.ChosenTrinket && ChosenEnhancement == other.ChosenEnhancement
        && Trinkets.AsSpan().SequenceEqual(other.Trinkets) && Enhancements.AsSpan().SequenceEqual(other.Enhancements);
}
