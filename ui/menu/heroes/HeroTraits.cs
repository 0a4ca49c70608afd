using static Kelvo.Ui.MenuWidgets;

namespace Kelvo.Ui;

/// <summary>What heroes are sorted by in the menu: roles, complexity and the kind of attack, with their icons and explanations.</summary>
internal static class HeroTraits
{
    public const int MostComplex = 3;

    public static readonly string[] AllRoles = ["Carry", "Support", "Nuker", "Disabler", "Durable", "Escape", "Pusher", "Initiator"];

    public static string[] RolesOf(HeroDef hero) =>
        (hero.S("Role") ?? "").Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    /// <summary>How well a hero fills a role, up to 3; 0 for one that it does not have.</summary>
    public static int RoleLevel(HeroDef hero, string role)
    {
        int index = Array.IndexOf(RolesOf(hero), role);
        if (index < 0)
            return 0;

        return int.TryParse(hero.S("Rolelevels")?.Split(',').ElementAtOrDefault(index), out int level) ? level : 1;
    }

    public static int ComplexityOf(HeroDef hero) => (int)hero.F("Complexity", 1);

    public static Trait Role(string role) => new(
        role, "filter_" + role.ToLowerInvariant(), L("KELVO_HeroRole_" + role, role), L("KELVO_HeroRole_Description_" + role, ""));

    public static Trait Complexity(int level) => new(
        $"Complexity{level}",
        "filter_complexity",
        L($"KELVO_HeroComplexity_Title_{level}", ""),
        L($"KELVO_HeroComplexity_Description_{level}", ""));

    public static Trait Attack(bool melee) => melee
        ? new Trait("Melee", "filter_melee", L("KELVO_HeroSelectorCategory_AttackRange_Melee", "Ближ. бой"), "")
        : new Trait("Ranged", "filter_ranges", L("KELVO_HeroSelectorCategory_AttackRange_Ranged", "Дальн. бой"), "");

    /// <summary>The icon of a trait, which explains itself when it is held.</summary>
    public static Image Icon(UiRect parent, Trait trait, Color color, MenuTip tip)
    {
        var icon = MobileUi.Img(parent, trait.Id, MenuPictures.Icon(trait.Sprite), color, raycast: true);
        icon.KeepAspect = true;
        tip.Attach(icon, trait.Title, trait.Description);
        return icon;
    }

    public sealed record Trait(string Id, string Sprite, string Title, string Description);
}
