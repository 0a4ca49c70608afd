namespace Kelvo.Ui;

/// <summary>Loads the pictures that a match's heroes can bring onto the HUD, so that none is read from its file in a fight.</summary>
internal static class HudIcons
{
    private static readonly string[] CommonBuffs = ["fountain_", "flagbearer_", "rune_"];

    public static void Preload()
    {
        var heroes = GameClient.Players.Select(player => player.Npc).OfType<string>().Select(GameData.Hero).OfType<HeroDef>().ToList();
        var spells = heroes.SelectMany(hero => hero.Abilities.Except(hero.Talents)).Select(name => GameData.Ability(name)?.Texture);
        var items = heroes.SelectMany(hero => QuickBuyPlan.Recommended(hero).Concat(ItemBuilds.For(hero.Name, "starting")))
            .SelectMany(WithParts).Select(item => item.Icon);
        var buffs = Resources.List("SpellIcons").Select(path => Path.GetFileName(path)).Where(name => CommonBuffs.Any(name.StartsWith));
        foreach (string? spell in spells.Concat(buffs))
            MobileUi.SpellIcon(spell);
        foreach (string item in items)
            ItemSprites.Named(item);
    }

    private static IEnumerable<ItemDef> WithParts(string name) =>
        ItemDef.Get(name) is { } item ? item.Components.SelectMany(WithParts).Append(item) : [];
}
