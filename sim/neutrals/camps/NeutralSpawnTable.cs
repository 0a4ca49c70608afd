namespace Kelvo.Sim;

/// <summary>Which creeps a camp releases, by its tier and the variant that it drew.</summary>
public static class NeutralSpawnTable
{
    public const string Prefix = "npc_kelvo_neutral_";

    private static readonly string[][][] Table =
    [
        [
            ["kobold", "kobold", "kobold", "kobold_tunneler", "kobold_taskmaster"],
            ["gnoll_assassin", "gnoll_assassin", "gnoll_assassin"],
            ["forest_troll_berserker", "forest_troll_berserker", "forest_troll_high_priest"],
            ["forest_troll_berserker", "forest_troll_berserker", "kobold_taskmaster"],
            ["fel_beast", "fel_beast", "ghost"],
            ["harpy_scout", "harpy_scout", "harpy_storm"],
            ["tadpole", "tadpole", "tadpole"],
        ],
        [
            ["ogre_mauler", "ogre_mauler", "ogre_magi"],
            ["giant_wolf", "giant_wolf", "alpha_wolf"],
            ["mud_golem", "mud_golem"],
            ["satyr_trickster", "satyr_trickster", "satyr_soulstealer", "satyr_soulstealer"],
            ["centaur_outrunner", "centaur_khan"],
            [],
            ["froglet_mage", "froglet", "froglet"],
        ],
        [
            ["centaur_outrunner", "centaur_khan", "centaur_outrunner"],
            ["dark_troll", "dark_troll", "dark_troll_warlord"],
            ["polar_furbolg_champion", "polar_furbolg_ursa_warrior"],
            ["satyr_trickster", "satyr_soulstealer", "satyr_hellcaller"],
            ["wildkin", "wildkin", "enraged_wildkin"],
            ["warpine_raider", "warpine_raider"],
            ["grown_frog_mage", "grown_frog", "grown_frog"],
        ],
        [
            ["black_drake", "black_drake", "black_dragon"],
            ["rock_golem", "rock_golem", "granite_golem"],
            ["small_thunder_lizard", "small_thunder_lizard", "big_thunder_lizard"],
            ["frostbitten_golem", "frostbitten_golem", "ice_shaman"],
            ["prowler_acolyte", "prowler_acolyte", "prowler_shaman"],
            [],
            ["ancient_frog_mage", "ancient_frog", "ancient_frog"],
        ],
    ];

    /// <summary>The number of variants of a tier.</summary>
    public static int Count(int tier) => Row(tier).Length;

    public static int Size(int tier, int index) => index >= 0 && index < Count(tier) ? Row(tier)[index].Length : 0;

    /// <summary>A creep's name without <see cref="Prefix"/>; null outside the table.</summary>
    public static string? Unit(int tier, int index, int slot) => slot >= 0 && slot < Size(tier, index) ? Row(tier)[index][slot] : null;

    public static HashSet<string> AllKinds() => [.. Table.SelectMany(row => row).SelectMany(variant => variant)];

    private static string[][] Row(int tier) => Table[Math.Clamp(tier, 0, Table.Length - 1)];
}
