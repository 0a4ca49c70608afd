using static Kelvo.Data.GameData;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The sheet where the player crafts the next tier of neutral items and chooses a trinket and an enhancement of it.</summary>
public sealed class MobileNeutralPicker : MobilePanel
{
    private const float SheetW = 2000;
    private const float SheetH = 960;
    private const float SideX = 1440;
    private const float InfoX = SideX + 22;
    private const float InfoW = 516;
    private const float ChipGap = 12;
    private const string TierMark = "{d:neutral_item_tier}";

    private NeutralOfferRow trinkets = null!;
    private NeutralOfferRow enhancements = null!;
    private Label madChip = null!;
    private Label limitChip = null!;
    private Button craft = null!;
    private Button confirm = null!;
    private (int Tier, bool Pending)? shown;

    private NeutralState State => hud.Hero.Neutral;

    private bool Pending => State.PendingTier >= 0 && State.PendingTier == State.OptionsTier;

    private bool CanConfirm => Pending && trinkets.Selected >= 0 && enhancements.Selected >= 0;

    public static MobileNeutralPicker Build(MobileHud hud, UiRect parent)
    {
        var picker = Create<MobileNeutralPicker>(hud, parent, "NeutralPicker");
        picker.Sheet("", SheetW, SheetH);
        picker.headTitle.Size = 34;
        picker.BuildBody();
        return picker;
    }

    /// <summary>The level at which a tier hands an enhancement out.</summary>
    public static int EnhancementLevel(ItemDef def, int tier) =>
        Math.Clamp(NeutralItemsDef.Get(Math.Max(tier, 0))?.EnhancementLevel(def.Name) ?? 1, 1, Math.Max(1, def.MaxLevel));

    public override void Refresh()
    {
        if (Change(ref shown, (State.OptionsTier, Pending)) || !Pending)
        {
            trinkets.Selected = Pending ? -1 : State.ChosenTrinket;
            enhancements.Selected = Pending ? -1 : State.ChosenEnhancement;
        }

        int tier = State.OptionsTier >= 0 ? State.OptionsTier : State.CraftTier;
        headTitle.Print(Draft.Upper(KelvoText.Html(TierName("KELVO_NeutralItemPicker_Title", tier))));
        ShowChips();
        trinkets.Show(hud.Hero.NeutralTrinkets.AsSpan(0, State.TrinketCount), Pending, enhancementTier: null);
        enhancements.Show(hud.Hero.NeutralEnhancements.AsSpan(0, State.EnhancementCount), Pending, tier);

        confirm.SetActive(Pending);
        SetCapsule(confirm, Localize("KELVO_ChooseUpgrade_Confirm", "Подтвердить"), CanConfirm, gold: true);
        craft.SetActive(!Pending);
        string next = TierName(HasPrice(State) ? "KELVO_NeutralCraft_TierName" : "KELVO_NeutralItemPicker_Title", State.CraftTier);
        SetCapsule(craft, HasPrice(State) ? $"{next}: {State.Current} / {State.Price}" : next, State.CanCraft, gold: State.CanCraft);
    }

    /// <summary>Sends the choice. The sheet stays open and shows the outcome when it arrives.</summary>
    public void Confirm()
    {
        if (CanConfirm)
            GameClient.Send(GameCommand.ChooseNeutral(State.PendingTier, trinkets.Selected, enhancements.Selected));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        hud.Hero.NeutralChanged += Refresh;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        hud.Hero.NeutralChanged -= Refresh;
    }

    private static bool HasPrice(NeutralState state) => state.Price != int.MaxValue;

    private static string TierName(string key, int tier) =>
        Localize(key, "{d:neutral_item_tier}-й разряд").Replace(TierMark, HudWidgets.Digits(tier + 1));

    private static string CountText(NeutralState state) => HasPrice(state)
        ? Localize("KELVO_MadstoneStatus_MadstoneCount", "<b>{d:current_madstone}</b>/{d:madstone_craft_amount}")
            .Replace("{d:current_madstone}", $"{state.Current}").Replace("{d:madstone_craft_amount}", $"{state.Price}")
        : $"{state.Current}";

    private static string LimitText(NeutralState state) => state.Limit >= 0
        ? Localize("KELVO_MadstoneStatus_AcquiredMax", "Лимит безумрудов: {d:madstone_acquired}/{d:max_madstone_acquired}")
            .Replace("{d:madstone_acquired}", $"{state.Acquired}").Replace("{d:max_madstone_acquired}", $"{state.Limit}")
        : "";

    /// <summary>Puts a chip at a place in the head and returns the place of the next one.</summary>
    private static float PlaceChip(Label chip, string text, float x)
    {
        chip.Text = text;
        float width = chip.PreferredWidth + 36;
        Pin(chip.Rect.Parent!, Anchor.ML, width, 50, x).SetActive(text.Length > 0);
        return x + width + ChipGap;
    }

    private void BuildBody()
    {
        trinkets = new NeutralOfferRow(body, "T", y: 63, Description("TrinketInfo", y: 63), Refresh);
        enhancements = new NeutralOfferRow(body, "E", y: 338, Description("EnhInfo", y: 343), Refresh);
        Header("TrinketHeader", Caps("KELVO_NeutralCraft_TrinketHeader", "Артефакт"), NeutralOfferRow.RowX, 28);
        Header("EnhHeader", Caps("KELVO_NeutralCraft_EnhancementHeader", "Чары"), NeutralOfferRow.RowX, 306);
        Header("Chosen", "ВЫБРАНО", InfoX, 28);
        Pos(Img(body, "Divider", "white", A(Gold2, 0.14f)).Rect, SideX, 0, 2, SheetH - HeadHeight - 2);
        madChip = Chip("MadstoneChip", Ink);
        limitChip = Chip("LimitChip", Muted);

        craft = Capsule(body, "Craft", "", gold: true, 25);
        Pos(craft.Rect, InfoX, 635, InfoW, 74);
        craft.Clicked += static () => GameClient.Send(GameCommand.CraftNeutral());
        confirm = Capsule(body, "Confirm", "", gold: true, 30);
        Pos(confirm.Rect, InfoX, 727, InfoW, 96);
        confirm.Clicked += Confirm;
        confirm.Once = true;
    }

    private void Header(string name, string text, float x, float y) =>
        Pos(Txt(body, name, text, 19, Muted, TextAlign.LowerLeft, Semi).Rect, x, y, InfoW, 26);

    private Label Description(string name, float y)
    {
        var card = Pos(Panel(body, name, "card").Rect, InfoX, y, InfoW, 266);
        var text = Fitted(Txt(card, "T", "", 21, Ink, TextAlign.UpperLeft, Regular), minSize: 15);
        Fill(text.Rect, 18, 14, 18, 14);
        return text;
    }

    private Label Chip(string name, Color color) =>
        HudWidgets.Overprint(Panel(head, name, "pill_dark").Rect, "T", 23, color, shadow: false);

    private void ShowChips()
    {
        string stones = ItemDef.Get(ItemNames.MadstoneBundle)?.LocalizedName ?? "Madstone";
        float next = PlaceChip(madChip, $"{stones} {CountText(State)}", headTitle.PreferredWidth + 28 + 24);
        PlaceChip(limitChip, LimitText(State), next);
    }
}
