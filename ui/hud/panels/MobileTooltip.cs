using System.Text.RegularExpressions;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>
/// The HUD's one tooltip: an ability, an item or a line of text beside the element that asked for it. It takes no touches.
/// </summary>
public sealed partial class MobileTooltip : UiComponent
{
    private const float FullWidth = 780;
    private const float GapAbove = 28;
    private const float GapBeside = 40;

    /// <summary>The share of the screen's width at which its right part begins.</summary>
    private const float RightPart = 0.6f;

    private static readonly Vector2 LeadingMargin = new(80, 20);
    private static readonly Vector2 TrailingMargin = new(50, 20);

    private static MobileTooltip? instance;

    public static void Hide()
    {
        if (Exists(instance))
            instance.SetActive(false);
    }

    public static void ShowAbility(AbilityMirror? slot, UiRect anchor)
    {
        if (!Exists(instance) || slot?.Def is not { } def)
            return;
        var text = KelvoText.Ability(def, slot.Level < 1 ? 0 : slot.Level + def.ScepterBonusLevels(slot.Owner), slot.Owner);
        instance.Show(anchor, new Content(KelvoText.AbilityName(def), SpellIcon(slot))
        {
            Meta = KindLines(def, text.Target),
            Body = text.Description,
            Attributes = text.Attributes,
            Cooldown = text.Cooldown,
            Mana = text.Mana,
            Lore = text.Lore,
        });
    }

    public static void ShowItem(ItemMirror? item, UiRect anchor)
    {
        if (!Exists(instance) || item?.Def is not { } def)
            return;

        bool textHasCosts = KelvoText.TextOf(def, "Description").Contains("%AbilityCooldown%");
        instance.Show(anchor, new Content(def.LocalizedName, def.IconSprite)
        {
            Meta = def.Cost > 0 ? Colored(Num(def.Cost), Gold) : "",
            Body = ItemText(def, Math.Max(1, item.Level)),
            Cooldown = textHasCosts ? "" : Cost(item.CooldownTotal),
            Mana = textHasCosts ? "" : Cost(item.ManaCost),
            Lore = KelvoText.Html(KelvoText.TextOf(def, "Lore")),
        });

        static string Cost(float value) => value > 0 ? KelvoText.Paint(KelvoText.Num(value), current: true) : "";
    }

    /// <summary>A short text; lines after the first explain it in smaller type.</summary>
    public static void ShowText(string? text, UiRect anchor)
    {
        if (!Exists(instance) || string.IsNullOrEmpty(text))
            return;
        string[] lines = text.Split('\n', 2);
        instance.Show(anchor, new Content(lines[0], null) { HeadOnly = true, Meta = lines.ElementAtOrDefault(1) ?? "" });
    }

    /// <summary>What an item adds, line by line, and then its description.</summary>
    public static string ItemText(ItemDef def, int level = 1)
    {
        string lines = string.Join('\n', def.Values.Keys.Select(key => ValueLine(def, key, level)).OfType<string>());
        string description = KelvoText.FillRich(KelvoText.TextOf(def, "Description"), def, null, level);
        return lines.Length > 0 && description.Length > 0 ? $"{lines}\n\n{description}" : lines + description;
    }

    private static string? ValueLine(ItemDef def, string key, int level)
    {
        if (Var().Match(KelvoText.TextOf(def, key)) is not { Success: true, Groups: var groups })
            return null;
        string percent = groups[1].Value.Contains('%') || groups[3].Value.Contains('%') ? "%" : "";
        string label = GameData.Localize("kelvo_ability_variable_" + groups[2].Value, groups[2].Value);
        return $"{Colored("+", Gold2)}{KelvoText.Num(def.Value(key, level))}{percent} {KelvoText.Html(label)}";
    }

    /// <summary>How the ability is used and what damage it deals.</summary>
    private static string KindLines(AbilityDef def, List<string> targetLines)
    {
        string use = GameData.Localize("KELVO_ToolTip_Ability", "СПОСОБНОСТЬ:");
        string damage = GameData.Localize("KELVO_ToolTip_Damage", "УРОН:");
        bool innate = def.Is(AbilityBehavior.Innate);
        var lines = targetLines.Where(line => line.StartsWith(damage) || (!innate && line.StartsWith(use)));
        return string.Join('\n', innate ? lines.Prepend(GameData.Localize("KELVO_InnateAbilityTag", "Врождённая способность")) : lines);
    }

    /// <summary>Signs, a variable's name, and the rest of a line.</summary>
    [GeneratedRegex(@"^\s*([+\-%]*)\$(\w+)(.*)$")]
    private static partial Regex Var();

    /// <summary>To the left of an anchor in the right part of the screen; else above it, or below when there is no room.</summary>
    private void Place(UiRect anchor)
    {
        var target = anchor.AreaIn(Rect);
        var room = Rect.Size;
        var size = panel.Size;
        float left = target.X + room.X / 2;
        float top = room.Y / 2 - target.YMax;
        float above = top - size.Y - GapAbove;
        float below = top + target.Height + GapAbove;
        var beside = new Vector2(left - size.X - GapBeside, top + (target.Height - size.Y) / 2);
        var over = new Vector2(left + (target.Width - size.X) / 2, above >= LeadingMargin.Y ? above : below);
        var wanted = left > RightPart * room.X ? beside : over;
        var corner = Vector2.Max(LeadingMargin, Vector2.Min(wanted, room - size - TrailingMargin));
        panel.Position = new Vector2(corner.X, -corner.Y);
    }

    /// <summary>Rich text for each part; an empty part is left out.</summary>
    private sealed record Content(
        string Title, Sprite? Icon, bool HeadOnly = false, string Meta = "",
        string Body = "", string Attributes = "", string Cooldown = "", string Mana = "", string Lore = "");
}
