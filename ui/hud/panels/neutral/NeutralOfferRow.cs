using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The cards of the trinkets or of the enhancements on offer, and the description of the selected one.</summary>
internal sealed class NeutralOfferRow
{
    public const float RowX = 30;

    private const int MaxCards = 5;
    private const float CardW = 196;
    private const float CardH = 214;
    private const float Gap = 18;

    private readonly List<Card> cards = [];
    private readonly Label description;

    /// <summary>The cards are named by the prefix and their index.</summary>
    public NeutralOfferRow(UiRect parent, string prefix, float y, Label description, Action selectionChanged)
    {
        this.description = description;
        foreach (int index in Enumerable.Range(0, MaxCards))
        {
            var face = Panel(parent, prefix + index, "card", raycast: true);
            Pos(face.Rect, RowX + (CardW + Gap) * index, y, CardW, CardH);
            var button = OnClick(face.Rect, () =>
            {
                Selected = index;
                selectionChanged();
            });
            cards.Add(BuildCard(face, button));
        }
    }

    /// <summary>An index into the offer, or -1.</summary>
    public int Selected { get; set; } = -1;

    /// <summary>Enhancements show the level that their tier gives them; trinkets have none.</summary>
    public void Show(ReadOnlySpan<string?> offer, bool pending, int? enhancementTier)
    {
        description.Text = "";
        string selectedFace = pending ? "card_gold" : "card_green";
        foreach (var (index, card) in cards.Index())
        {
            var def = index < offer.Length ? ItemDef.Get(offer[index]) : null;
            card.Face.SetActive(def is not null);
            if (def is null)
                continue;

            int level = enhancementTier is { } tier ? MobileNeutralPicker.EnhancementLevel(def, tier) : 1;
            card.Face.Sprite = S(index == Selected ? selectedFace : "card");
            card.Button.Interactable = pending;
            card.Icon.Sprite = def.IconSprite;
            card.Name.Text = def.LocalizedName;
            card.Level.Text = enhancementTier is null ? "" : HudWidgets.Digits(level);
            if (index == Selected)
                description.Text = $"<b>{def.LocalizedName}</b>\n{MobileTooltip.ItemText(def, level)}";
        }
    }

    private static Card BuildCard(Image face, Button button)
    {
        var icon = Img(face.Rect, "Icon");
        icon.KeepAspect = true;
        Pos(icon.Rect, 28, 16, 140, 102.2f);
        var name = Fitted(Txt(face.Rect, "Name", "", 20, Ink, TextAlign.UpperCenter, Semi), minSize: 15);
        Pos(name.Rect, 8, 132, 180, 56);
        var level = Txt(face.Rect, "Lv", "", 18, Gold2, TextAlign.LowerCenter, shadow: true);
        Pos(level.Rect, 8, 182, 180, 26);
        return new Card(face, button, icon, name, level);
    }

    private sealed record Card(Image Face, Button Button, Image Icon, Label Name, Label Level);
}
