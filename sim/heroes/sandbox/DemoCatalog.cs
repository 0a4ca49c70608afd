using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Sim;

/// <summary>What the sandbox can spawn.</summary>
public static class DemoCatalog
{
    public const int CreepsPerTier = 4;

    /// <summary>The hero that the panel proposes first.</summary>
    public const string DefaultEnemy = "npc_kelvo_hero_axe";

    /// <summary>Three tiers: base, upgraded and mega.</summary>
    public static IReadOnlyList<string> LaneCreepUnits { get; } =
    [
        "npc_kelvo_creep_goodguys_melee", "npc_kelvo_creep_goodguys_ranged",
        "npc_kelvo_creep_goodguys_flagbearer", "npc_kelvo_goodguys_siege",
        "npc_kelvo_creep_goodguys_melee_upgraded", "npc_kelvo_creep_goodguys_ranged_upgraded",
        "npc_kelvo_creep_goodguys_flagbearer_upgraded", "npc_kelvo_goodguys_siege_upgraded",
        "npc_kelvo_creep_goodguys_melee_upgraded_mega", "npc_kelvo_creep_goodguys_ranged_upgraded_mega",
        "npc_kelvo_creep_goodguys_flagbearer_upgraded_mega", "npc_kelvo_goodguys_siege_upgraded_mega",
    ];

    /// <summary>By the size of their camps: small, medium, large and ancient.</summary>
    public static IReadOnlyList<IReadOnlyList<string>> NeutralUnits { get; } =
    [
        [
            "npc_kelvo_neutral_kobold", "npc_kelvo_neutral_kobold_tunneler", "npc_kelvo_neutral_kobold_taskmaster",
            "npc_kelvo_neutral_forest_troll_berserker", "npc_kelvo_neutral_forest_troll_high_priest", "npc_kelvo_neutral_gnoll_assassin",
            "npc_kelvo_neutral_ghost", "npc_kelvo_neutral_fel_beast", "npc_kelvo_neutral_harpy_scout", "npc_kelvo_neutral_harpy_storm",
            "npc_kelvo_neutral_tadpole",
        ],
        [
            "npc_kelvo_neutral_alpha_wolf", "npc_kelvo_neutral_giant_wolf", "npc_kelvo_neutral_ogre_mauler",
            "npc_kelvo_neutral_ogre_magi", "npc_kelvo_neutral_mud_golem", "npc_kelvo_neutral_froglet", "npc_kelvo_neutral_froglet_mage",
        ],
        [
            "npc_kelvo_neutral_centaur_khan", "npc_kelvo_neutral_centaur_outrunner", "npc_kelvo_neutral_polar_furbolg_ursa_warrior",
            "npc_kelvo_neutral_polar_furbolg_champion", "npc_kelvo_neutral_satyr_hellcaller", "npc_kelvo_neutral_satyr_soulstealer",
            "npc_kelvo_neutral_satyr_trickster", "npc_kelvo_neutral_warpine_raider", "npc_kelvo_neutral_wildkin",
            "npc_kelvo_neutral_enraged_wildkin", "npc_kelvo_neutral_dark_troll_warlord", "npc_kelvo_neutral_dark_troll",
            "npc_kelvo_neutral_grown_frog", "npc_kelvo_neutral_grown_frog_mage",
        ],
        [
            "npc_kelvo_neutral_black_dragon", "npc_kelvo_neutral_black_drake", "npc_kelvo_neutral_granite_golem",
            "npc_kelvo_neutral_rock_golem", "npc_kelvo_neutral_big_thunder_lizard", "npc_kelvo_neutral_small_thunder_lizard",
            "npc_kelvo_neutral_ice_shaman", "npc_kelvo_neutral_frostbitten_golem", "npc_kelvo_neutral_prowler_shaman",
            "npc_kelvo_neutral_prowler_acolyte", "npc_kelvo_neutral_ancient_frog", "npc_kelvo_neutral_ancient_frog_mage",
        ],
    ];

    public static bool SpawnableHero([NotNullWhen(true)] string? name) => name is not null && HeroPool.Ported().Contains(name);

    public static bool SpawnableUnit([NotNullWhen(true)] string? name) =>
        name is not null && GameData.HasUnit(name) && (LaneCreepUnits.Contains(name) || NeutralUnits.Any(camp => camp.Contains(name)));
}
