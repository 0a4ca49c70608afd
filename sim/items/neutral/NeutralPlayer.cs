namespace Kelvo.Sim;

/// <summary>One hero's madstone, and the options and choices of each tier of neutral items.</summary>
public sealed class NeutralPlayer(HeroUnit hero)
{
    public const int Tiers = NeutralItemsDef.Tiers;

    public readonly string[]?[] Trinkets = new string[Tiers][];
    public readonly string[]?[] Enhancements = new string[Tiers][];
    public readonly int[] ChosenTrinket = [-1, -1, -1, -1, -1];
    public readonly int[] ChosenEnhancement = [-1, -1, -1, -1, -1];
    public readonly int[] CraftCount = new int[Tiers];

    /// <summary>All madstone received; this counts against the limit.</summary>
    public int Acquired;

    /// <summary>The madstone in hand.</summary>
    public int Current;

    /// <summary>The madstone from the bundles that this hero collected, whoever got it.</summary>
    public int Found;

    public HeroUnit Hero => hero;

    /// <summary>The first tier that is crafted but not chosen, or -1.</summary>
    public int PendingChoice
    {
        get
        {
            for (int tier = 0; tier < Tiers; tier++)
            {
                if (Crafted(tier) && !Chosen(tier))
                    return tier;
            }

            return -1;
        }
    }

    public bool Crafted(int tier) => Trinkets[tier] is not null;

    public bool Chosen(int tier) => ChosenTrinket[tier] >= 0;

    public string? ChosenTrinketName(int tier) => Chosen(tier) ? Trinkets[tier]?[ChosenTrinket[tier]] : null;
}
