/*
 * Compares the icon names given by definitions, by the Icon getters of modifiers and by calls in
 * the client with the names in the built resource folders. Check gathers each group as requests
 * and hands it to Require, which skips empty names and reports unknown ones. Names from
 * definitions bring their place in the data along if it is found.
 */
using Kelvo.Sim;

namespace Kelvo.Content;

/// <summary>Every ability, item and buff has its icon, and every sprite that the interface names was painted.</summary>
public sealed class IconNames : NameCheck
{
    private const string Kind = "icon";

    protected override void Check()
    {
        var spells = NamesIn("SpellIcons");
        var items = NamesIn("Items");
        Require(AbilityIcons(), spells, Kind);
        Require(ItemDef.All.Values.Select(item => Defined(item.Icon, item.Name)), items, Kind);

        var simulation = Askers.Simulation;
        // A modifier may also give the key of an item, whose own icon the check above covers.
        Require(
            simulation.Flow.OutOf(simulation.Methods(nameof(Modifier), "get_" + nameof(Modifier.Icon))).Select(Request.Of),
            spells.Union(ItemDef.All.Keys).ToHashSet(),
            Kind);
        Require(Asked("MobileUi", "SpellIcon"), spells, Kind);
        Require(Asked("MobileUi", "S"), NamesIn("HudIcons", "UI/Mobile"), "sprite");
        Require(Asked("MinimapIcons", "Get"), NamesIn("MinimapIcons"), Kind);
    }

    /// <summary>
    /// Cuts off the folder and its slash, so "UI/Mobile/a" becomes "a"; deeper folders stay part of
    /// the name.
    /// </summary>
    private static HashSet<string> NamesIn(params string[] folders) =>
        [.. folders.SelectMany(folder => Resources.List(folder).Select(path => path[(folder.Length + 1)..]))];

    private IEnumerable<Request> AbilityIcons() =>
        from member in Resources.Json(GameData.Folder + "abilities")!.Members
        where member.Value.IsObject && !member.Key.StartsWith(HeroDef.TalentPrefix) && member.Key != "generic_hidden"
        select Defined(GameData.Ability(member.Key)!.Texture, member.Key);

    /// <summary>
    /// If no word of the data equals the definition, the place stays null and Refuse searches the
    /// source code instead.
    /// </summary>
    private Request Defined(string icon, string definition) =>
        new(icon, definition, Array.Find(Askers.DataWords, word => word.Name == definition)?.Place);

    private IEnumerable<Request> Asked(string type, string method) =>
        Askers.Client.Flow.Into(Askers.Client.Methods(type, method)).Select(Request.Of);
}
