namespace Kelvo.Data;

/// <summary>The definition of an item: an ability with a price, shop and inventory flags, and a place in the recipe graph.</summary>
public sealed partial class ItemDef : AbilityDef
{
    public const string Prefix = "item_";

    private const float DefaultStockTime = 60;

    public readonly int Cost;

    /// <summary>The parts of the first requirement set of the recipe that makes this item.</summary>
    public readonly List<string> Components = [];

    /// <summary>The items whose first requirement set names this item.</summary>
    public readonly List<string> BuildsInto = [];

    public readonly List<RecipeSet> RecipeSets = [];

    /// <summary>The items that any requirement set turns this item into.</summary>
    public readonly List<ItemDef> CombinesInto = [];

    /// <summary>The scroll that makes this item.</summary>
    public ItemDef? Recipe;

    public int RecipeCost;

    private bool consumesCharges;

    public ItemDef(string name, Json raw)
        : base(name, raw)
    {
        Cost = KV.Int(raw, "ItemCost");
        IsBoots = name.Contains("boots") || name is "item_power_treads" or "item_guardian_greaves";
        Icon = name.StartsWith("item_recipe", StringComparison.Ordinal) ? "recipe" : name[Math.Min(Prefix.Length, name.Length)..];
    }

    public int InitialCharges { get; private set; }
    public bool Stackable { get; private set; }
    public int StackMax { get; private set; }
    public bool Consumable { get; private set; }
    public bool Sellable { get; private set; }
    public bool IsRecipe { get; private set; }
    public bool Purchasable { get; private set; }
    public bool Droppable { get; private set; }
    public bool SecretShop { get; private set; }
    public bool IsNeutralActiveDrop { get; private set; }
    public bool IsNeutralPassiveDrop { get; private set; }
    public ItemShareability Shareability { get; private set; }
    public bool IsBoots { get; }

    /// <summary>The most pieces that a team's shop holds; 0 for an unlimited item.</summary>
    public int StockMax { get; private set; }

    public int StockInitial { get; private set; }

    /// <summary>Seconds between two new pieces.</summary>
    public float StockTime { get; private set; }

    /// <summary>Seconds from the start of a pre-game of the usual length until the item first goes on sale.</summary>
    public float InitialStockTime { get; private set; }

    /// <summary>The name of the item's picture.</summary>
    public string Icon { get; }

    public bool RecipeConsumesCharges => Recipe is { consumesCharges: true };
    public bool Active => Behavior != AbilityBehavior.None && !Passive;

    internal override void ReadKeys()
    {
        base.ReadKeys();
        StockMax = KV.Int(Raw, "ItemStockMax");
        StockInitial = Math.Min(StockMax, KV.Int(Raw, "ItemStockInitial", StockMax));
        StockTime = KV.Float(Raw, "ItemStockTime", DefaultStockTime);
        InitialStockTime = KV.Float(Raw, "ItemInitialStockTime");
        InitialCharges = KV.Int(Raw, "ItemInitialCharges");
        Stackable = KV.Flag(Raw, "ItemStackable");
        StackMax = KV.Int(Raw, "ItemStackableMax");
        Consumable = !Allows("ItemPermanent") || KV.Str(Raw, "ItemShopTags", "").Contains("consumable");
        Sellable = Allows("ItemSellable");
        IsRecipe = KV.Flag(Raw, "ItemRecipe");
        Purchasable = Allows("ItemPurchasable") && (KV.Int(Raw, "ItemCost") >= 1 || StockMax > 0);
        Droppable = Allows("ItemDroppable");
        SecretShop = KV.Flag(Raw, "SecretShop");
        IsNeutralActiveDrop = KV.Flag(Raw, "ItemIsNeutralActiveDrop");
        IsNeutralPassiveDrop = KV.Flag(Raw, "ItemIsNeutralPassiveDrop");
        consumesCharges = KV.Flag(Raw, "ItemRecipeConsumesCharges");
        Shareability = KV.Str(Raw, "ItemShareability") switch
        {
            "ITEM_FULLY_SHAREABLE" => ItemShareability.Fully,
            "ITEM_PARTIALLY_SHAREABLE" => ItemShareability.Partially,
            "ITEM_NOT_SHAREABLE" => ItemShareability.Not,
            _ => ItemShareability.Default,
        };
    }

    private bool Allows(string key) => KV.Str(Raw, key) != "0";

    /// <summary>One way to make an item.</summary>
    public sealed class RecipeSet
    {
        public readonly List<string> Parts = [];

        /// <summary>The index of the part that is upgraded rather than used up, -1 for none.</summary>
        public int Upgrade = -1;
    }
}
