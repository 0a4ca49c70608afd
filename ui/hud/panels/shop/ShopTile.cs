using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>An item's picture with its cost under it.</summary>
internal sealed class ShopTile
{
    private readonly Image frame;
    private readonly Image icon;
    private readonly Label cost;

    public ShopTile(UiRect parent, ItemDef item, Vector2 size, Action<ItemDef> tapped)
    {
        Item = item;
        var root = Rect(parent, item.Name);
        (frame, icon) = Picture(root, item, tapped);
        Pos(frame.Rect, 0, 0, size.X, size.Y);
        cost = Txt(root, "Cost", Num(item.Cost), size.X > 120 ? 23 : 20, Gold);
        Pos(cost.Rect, 0, size.Y + 2, size.X, 32);
    }

    public ItemDef Item { get; }

    /// <summary>An item's picture in a frame; any but a recipe can be tapped.</summary>
    public static (Image Frame, Image Icon) Picture(UiRect parent, ItemDef item, Action<ItemDef> tapped)
    {
        var frame = Panel(parent, "Bg", "slot", raycast: true);
        var icon = Img(frame.Rect, "Icon", item.IconSprite);
        Fill(icon.Rect, 3, 3, 3, 3);
        if (!item.IsRecipe)
            OnClick(frame.Rect, () => tapped(item)).Target = icon;
        return (frame, icon);
    }

    public void Show(bool affordable, bool owned, bool selected)
    {
        frame.Sprite = HudWidgets.CardFace(selected, owned, plain: "slot");
        int inset = selected || owned ? 5 : 3;
        Fill(icon.Rect, inset, inset, inset, inset);
        icon.Color = affordable ? Color.White : IconDim;
        cost.Color = affordable ? Gold : Muted;
    }
}
