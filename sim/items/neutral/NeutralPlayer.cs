namespace Kelvo.Sim;

/// <summary>One hero's crafting material, and the options and choices of each tier of neutral items.</summary>
public sealed class NeutralPlayer
{
    public const int Tiers = 5;

    public readonly string[]?[] Trinkets = new string[Tiers][];
    public readonly string[]?[] Enhancements = new string[Tiers][];
    public readonly int[] ChosenTrinket = [-1, -1, -1, -1, -1];
    public readonly int[] ChosenEnhancement = [-1, -1, -1, -1, -1];
    public int Acquired;
    public int Current;
    public int Found;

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
}
