namespace Kelvo.Sim;

/// <summary>The items that the rules know by name.</summary>
public static class ItemNames
{
    public const string TpScroll = "item_tpscroll";
    public const string Aegis = "item_aegis";
    public const string Gem = "item_gem";
    public const string Scepter = "item_ultimate_scepter";
    public const string ScepterBlessing = "item_ultimate_scepter_2";
    public const string Shard = "item_aghanims_shard";
    public const string ObserverWard = "item_ward_observer";
    public const string SentryWard = "item_ward_sentry";
    public const string WardDispenser = "item_ward_dispenser";
    public const string Mango = "item_enchanted_mango";
    public const string MadstoneBundle = "item_madstone_bundle";
    public const string FaerieFire = "item_faerie_fire";
}
