namespace Kelvo.Ui;

public static partial class MobileUi
{
    /// <summary>The icon of one of the hero's abilities, as the hero's present appearance shows it.</summary>
    public static Sprite? SpellIcon(AbilityMirror? slot)
    {
        string? swap = slot?.Owner is { } hero ? CosmeticsDef.SwapIcon(hero.Npc, hero.Appearance, slot.Def?.Name) : null;
        return (swap is null ? null : Load("SpellIcons/" + Path.GetFileName(swap))) ?? SpellIcon(slot?.Def?.Texture);
    }
}
