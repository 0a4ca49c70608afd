namespace Kelvo.Content.Tests;

public sealed class DefinitionCheckTests
{
    private const string Hero = "heroes/crystal_maiden.json";
    private const string Magics = "items/magics.json";
    private const string Creeps = "units/lane_creeps.json";

    /// <summary>
    /// Each row: the file, a mistake as pattern and replacement, a part of the finding, and a part of the line it points at.
    /// </summary>
    [Theory]
    [InlineData(Hero, "\"AttackRate\"", "\"AtackRate\"", "Unknown key", "AtackRate")]
    [InlineData(Hero, "affected_by_aoe_increase", "affected_by_area", "Unknown key", "affected_by_area")]
    [InlineData(Hero, "BEHAVIOR_AOE", "BEHAVIOR_AREA", "known flags", "BEHAVIOR_AREA")]
    [InlineData(Creeps, "HULL_SIZE_HERO", "HULL_SIZE_VAST", "must be one of", "VAST")]
    [InlineData(Creeps, "(?<key>\"StatusHealth\": )\"\\d+\"", "${key}4321", "must be a string", "4321")]
    [InlineData(Hero, "(?<key>\"hop_duration\": )\".*\"", "${key}0.25", "must be a string", "hop_duration")]
    [InlineData(Magics, "(?<key>\"bonus_intellect\": )\"\\d+\"", "${key}5", "must be a string", "bonus_intellect")]
    [InlineData("texts/items.json", "(?<key>Alias_Ability_item_blade_mail\": )\".*\"", "${key}{}", "must be a string", "blade_mail")]
    [InlineData(Hero, "(?<key>\"hop_duration\": )\".*\"", "${key}\"0,25\"", "list of numbers", "hop_duration")]
    [InlineData(Hero, "\"hop_distance\".*", "", "\"hop_distance\", which nobody wrote", "\"crystal_maiden_crystal_clone\": {")]
    [InlineData(Hero, "\"attack_slow\".*", "", "FreezingFieldSlow asks", "\"crystal_maiden_freezing_field\": {")]
    [InlineData(Hero, "\"explosion_min_dist\".*", "", "Blizzard asks", "\"crystal_maiden_freezing_field\": {")]
    [InlineData("items/support.json", "bonus_aoe_radius", "radius", "\"bonus_aoe_radius\", which nobody wrote", "\"item_buckler\": {")]
    [InlineData("abilities/neutrals.json", "\"non_hero_stun_duration\".*", "\"x\": \"1\",", "CentaurWarStomp asks", "khan_war_stomp")]
    [InlineData(Magics, "bonus_intellect", "bonus_wisdom", "Nothing reads", "bonus_wisdom")]
    [InlineData(Magics, "\"bonus_health\"", "\"spell_lifesteal\"", "Nothing reads", "spell_lifesteal")]
    [InlineData("items/artifacts.json", "\"ItemCommonValuesMeant\": \"bonus_movement\",", "", "only carried", "\"bonus_movement\"")]
    [InlineData(Creeps, "\"creep_siege\"", "\"creep_sieve\"", "no ability", "creep_sieve")]
    [InlineData("units/neutrals.json", "\"kobold_disarm\"", "\"roshan_bash\"", "No class serves", "roshan_bash")]
    [InlineData(Hero, "\"Ability3\": \"\\w+\"", "\"Ability3\": \"kobold_disarm\"", "nobody could pick", "kobold_disarm")]
    [InlineData(Hero, "\"Ability3\": \"\\w+\",", "", "Nobody has", "\"crystal_maiden_brilliance_aura\": {")]
    [InlineData(Hero, "(?<key>\"AbilityTextureName\": \"crystal_maiden_)crystal_nova", "${key}frostbite", "the icon of", "_nova\": {")]
    [InlineData(Hero, "110 125 140", "125 140", "3 numbers for the 4 levels", "AbilityManaCost")]
    [InlineData(Hero, "\"AbilityCastAnimation\": \"\\w+\",", "", "without moving", "\"crystal_maiden_crystal_nova\": {")]
    [InlineData(Creeps, "(?<key>\"include_keys_from\": )\"\\w+\"", "${key}\"npc_nobody\"", "no unit", "npc_nobody")]
    [InlineData(Hero, "field_explosions\": \"", "field_bangs\": \"", "no ability or talent", "field_bangs")]
    [InlineData(Hero, "\"1\": \"crystal\\w+\"", "\"1\": \"lion_impale\"", "no ability or talent", "lion_impale")]
    [InlineData(Magics, "\"item_cyclone\": ", "\"item_kaya\": ", "written twice", "\"item_kaya\": ")]
    [InlineData(Magics, "item_nightcap", "item_daycap", "no item", "item_daycap")]
    [InlineData(Magics, "; item_nightcap", "; item_nightcap; item_branches", "but item_kaya costs", "item_branches")]
    [InlineData(Magics, "; item_nightcap", "; item_kaya", "part of itself", "; item_kaya")]
    [InlineData("documents/shops.json", "item_gem", "item_aegis", "not on sale", "item_aegis")]
    [InlineData("items/neutral/trinkets_5.json", "item_fallen_sky", "item_fallen_star", "in no tier", "\"item_fallen_star\": {")]
    [InlineData(Hero, "\"late\": \\[", "$0\"item_cheese\", ", "not on sale", "item_cheese")]
    [InlineData(Hero, "\"npc_kelvo_hero_crystal_maiden\": \".*", "", "is missing", "\"npc_kelvo_hero_crystal_maiden\": {")]
    [InlineData(Hero, ".*frostbite_Description.*", "", "_Description\" is missing", "\"crystal_maiden_frostbite\": {")]
    [InlineData(Hero, ".*aura_mana_regen_amp.*", "", "The label", "\"mana_regen_amp\"")]
    [InlineData(Hero, ".*ability_special_bonus_unique_crystal_maiden_field.*", "", "is missing", "field_explosions\": {")]
    [InlineData("texts/items.json", "(?<key>mekansm_bonus_health\": )\".*\"", "${key}\"Здоровье\"", "must be like", "mekansm_bonus_health")]
    [InlineData(Hero, "%clone_duration%", "%clone_life%", "names no value", "%clone_life%")]
    [InlineData(Hero, "s:bonus_num_explosions", "s:bonus_radius", "names no value", "s:bonus_radius")]
    public void A_mistake_is_found_with_its_file_and_line(string file, string pattern, string replacement, string finding, string line)
    {
        using var content = new SpoiltContent(Definitions.Root);
        content.Replace($"{Definitions.Root}/{file}", pattern, replacement);

        ContentError error = Assert.Single(content.Build(new DefinitionsStep()), error => error.Message.Contains(finding));

        Assert.Equal($"{Definitions.Root}/{file}", error.File);
        Assert.Contains(line, content.LineOf(error));
    }
}
