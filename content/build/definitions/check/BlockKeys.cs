using System.Text.RegularExpressions;

namespace Kelvo.Content;

/// <summary>The keys that one kind of block may have, and what may stand under each.</summary>
public sealed partial class BlockKeys
{
    /// <summary>Stands for "Ability1", "Ability2" and so on.</summary>
    public const string Slot = "Ability#";

    /// <summary>Stands for every key that is not listed by name.</summary>
    private const string AnyKey = "*";

    private readonly Dictionary<string, Form> forms;

    private BlockKeys(BlockKeys? basis = null) => forms = basis is null ? [] : new(basis.forms);

    public static BlockKeys Unit { get; } = new BlockKeys()
        .Numbers("StatusHealth StatusHealthRegen StatusMana StatusManaRegen ArmorPhysical MagicalResistance")
        .Numbers("AttackDamageMin AttackDamageMax AttackRate BaseAttackSpeed AttackAnimationPoint ProjectileSpeed")
        .Numbers("AttackRange AttackRangeBuffer AttackAcquisitionRange MovementSpeed MovementTurnRate FollowRange")
        .Numbers("VisionDaytimeRange VisionNighttimeRange BountyGoldMin BountyGoldMax BountyXP")
        .Numbers("ModelScale LoadoutScale HealthBarOffset RingRadius")
        .Numbers("IsAncient CannotDropNeutralItems ImmuneToOmnislash WakesNeutrals DisableDamageDisplay HasAggressiveStance")
        .Texts($"Model ProjectileModel SoundSet AnimationModifier include_keys_from {Slot}")
        .Choice("AttackCapabilities", "KELVO_UNIT_CAP_", "NO_ATTACK MELEE_ATTACK RANGED_ATTACK")
        .Choice("MovementCapabilities", "KELVO_UNIT_CAP_MOVE_", "NONE GROUND FLY")
        .Choice(
            "BoundsHullName", "KELVO_HULL_SIZE_", "SMALLEST SMALL REGULAR SIEGE HERO LARGE BIG_HERO HUGE FILLER TOWER BARRACKS BUILDING")
        .Choice("UnitRelationshipClass", "KELVO_NPC_UNIT_RELATIONSHIP_TYPE_", "DEFAULT HERO BUILDING BARRACKS SIEGE WARD COURIER ATTACHED")
        .Blocks(
            "AttackRangeActivityModifiers AttackSpeedActivityModifiers MovementSpeedActivityModifiers", new BlockKeys().Numbers(AnyKey));

    public static BlockKeys Hero { get; } = new BlockKeys(Unit)
        .Numbers("AttributeBaseStrength AttributeBaseAgility AttributeBaseIntelligence")
        .Numbers("AttributeStrengthGain AttributeAgilityGain AttributeIntelligenceGain Complexity BotImplemented")
        .Texts("particle_folder Role Rolelevels NameAliases HeroSelectSoundEffect PickSound")
        .Choice("AttributePrimary", "KELVO_ATTRIBUTE_", "STRENGTH AGILITY INTELLECT ALL")
        .Blocks("Bot", new BlockKeys()
            .Numbers("AggressionFactor")
            .Texts("HeroType")
            .Blocks("Build", new BlockKeys().Texts("#"))
            .Blocks("Loadout", new BlockKeys().Choice(AnyKey, "ITEM_", "CORE INSTEAD CONSUMABLE")));

    public static BlockKeys Ability { get; } = new BlockKeys()
        .Numbers(string.Join(' ', AbilityDef.TopLevelValues))
        .Numbers("MaxLevel RequiredLevel Innate OnLearnbar IsGrantedByScepter IsGrantedByShard ScepterUpgradeID ShardUpgradeID")
        .Texts("AbilityTextureName AbilityCastAnimation AbilityChannelAnimation AbilitySharedCooldown LinkedAbility")
        .Flags("AbilityBehavior", word => AbilityDef.ParseBehavior(word) != 0)
        .Flags("AbilityUnitTargetTeam", word => AbilityDef.ParseTeam(word) != 0)
        .Flags("AbilityUnitTargetType", word => AbilityDef.ParseType(word) != 0)
        .Flags("AbilityUnitTargetFlags", word => AbilityDef.ParseFlags(word) != 0)
        .Choice("AbilityType", "ABILITY_TYPE_", "BASIC ULTIMATE")
        .Choice("AbilityUnitDamageType", "DAMAGE_TYPE_", "PHYSICAL MAGICAL PURE")
        .Choice("SpellImmunityType", "SPELL_IMMUNITY_", "ENEMIES_YES ENEMIES_NO ALLIES_YES ALLIES_NO ALLIES_YES_ENEMIES_NO")
        .Choice("SpellDispellableType", "SPELL_DISPELLABLE_", "YES YES_STRONG NO")
        .Blocks("AbilityValues", new BlockKeys().Add(AnyKey, new Form("a list of numbers", IsNumbers, new BlockKeys()
            .Numbers("value hero_levelup levelup_interval RequiresScepter RequiresShard")
            .Numbers("affected_by_aoe_increase apply_curio_bonus show_absolute_values")
            .Texts("levelkey")
            .Add(HeroDef.TalentPrefix, new Form("a bonus such as \"+10 +20\", \"+15%\", \"x2\" or \"=5\"", Bonuses().IsMatch)))));

    public static BlockKeys Item { get; } = new BlockKeys(Ability)
        .Numbers("ItemCost ItemPurchasable ItemSellable ItemDroppable ItemPermanent SecretShop ItemBaseLevel MaxUpgradeLevel")
        .Numbers("ItemInitialCharges ItemRequiresCharges ItemStackable ItemStackableMax ItemRecipe ItemRecipeConsumesCharges IsObsolete")
        .Numbers("ItemStockMax ItemStockInitial ItemStockTime ItemInitialStockTime")
        .Numbers("ItemIsNeutralActiveDrop ItemIsNeutralPassiveDrop ItemCastOnPickup AutoPickup")
        .Texts($"ItemResult ItemShopTags AutoPickupSound Model {ValueCheck.MeantKey}")
        .Choice("ItemShareability", "ITEM_", "FULLY_SHAREABLE PARTIALLY_SHAREABLE NOT_SHAREABLE")
        .Blocks("ItemRequirements", new BlockKeys().Texts("#"));

    public static BlockKeys BotRoles { get; } = new BlockKeys().Numbers(string.Join(' ', Enum.GetNames<BotRole>()));

    /// <summary>A key with "#" in place of the number that it ends in.</summary>
    public static string WithoutNumber(string key) => key.TrimEnd("0123456789".ToCharArray()) is var stem && stem != key ? stem + "#" : key;

    /// <summary>Null for a key that nothing reads.</summary>
    public Form? FormOf(string key) =>
        forms.GetValueOrDefault(key.StartsWith(HeroDef.TalentPrefix, StringComparison.Ordinal) ? HeroDef.TalentPrefix : WithoutNumber(key))
        ?? forms.GetValueOrDefault(AnyKey);

    private static bool IsNumbers(string text) => text.Split(' ').All(word => KV.TryNumber(word, out _));

    [GeneratedRegex(@"^([-+=x]?-?\d+(\.\d+)?%?( |$))+$")]
    private static partial Regex Bonuses();

    private BlockKeys Numbers(string keys) => Add(keys, new Form("a list of numbers", IsNumbers));

    private BlockKeys Texts(string keys) => Add(keys, new Form("a text", _ => true));

    private BlockKeys Blocks(string keys, BlockKeys inner) => Add(keys, new Form("an object", _ => false, inner));

    private BlockKeys Flags(string key, Func<string, bool> isFlag) =>
        Add(key, new Form("a list of known flags", text => text.Split('|').All(isFlag)));

    private BlockKeys Choice(string key, string prefix, string words) =>
        Add(key, new Form($"one of {prefix}{{{words}}}", text => words.Split(' ').Any(word => text == prefix + word)));

    private BlockKeys Add(string keys, Form form)
    {
        foreach (string key in keys.Split(' '))
            forms.Add(key, form);

        return this;
    }

    /// <summary>What may stand under a key: a string that it accepts or, where it has inner keys, an object.</summary>
    public sealed record Form(string Description, Func<string, bool> Accepts, BlockKeys? Inner = null);
}
