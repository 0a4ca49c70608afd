using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The row of effects on the player's hero: green-edged when they help, red-edged when they harm.</summary>
internal sealed class HudBuffs
{
    private const int Capacity = 10;
    private const float Pitch = 68f;

    private static readonly Dictionary<string, Sprite?> sprites = [];

    private readonly (Image Back, Image Icon, Label Stacks)[] slots = new (Image, Image, Label)[Capacity];

    public HudBuffs(UiRect row)
    {
        for (int i = 0; i < Capacity; i++)
        {
            var back = Img(row, $"Buff{i}", "circle");
            Pos(back.Rect, Pitch * i, 0, SizeBuff, SizeBuff);
            slots[i] = (back, RoundIcon(back.Rect, 50), Overprint(back.Rect, "N", 18, Ink));
            Center(slots[i].Stacks.Rect, 40, 26, 20, -22);
        }
    }

    public void Show(IReadOnlyList<BuffMirror> buffs)
    {
        for (int i = 0; i < Capacity; i++)
        {
            var (back, icon, stacks) = slots[i];
            back.SetActive(i < buffs.Count);
            if (i >= buffs.Count)
                continue;

            back.Color = buffs[i].IsDebuff ? Dire : Radiant;
            icon.Sprite = BuffSprite(buffs[i].Icon);
            icon.Color = icon.Sprite is null ? Slot : Color.White;
            stacks.Text = buffs[i].Stacks >= 1 ? Digits(buffs[i].Stacks) : "";
        }
    }

    private static Sprite? BuffSprite(string? name)
    {
        if (name is null)
            return null;
        if (!sprites.TryGetValue(name, out var sprite))
            sprites[name] = sprite = name.StartsWith("item_") ? ItemDef.Get(name)?.IconSprite : SpellIcon(name);
        return sprite;
    }
}
