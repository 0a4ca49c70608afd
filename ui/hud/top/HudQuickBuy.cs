using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The panel that always offers the next thing to buy: the whole item, or its next part while that is too dear.</summary>
internal sealed class HudQuickBuy
{
    private const float TextLeft = 136f;
    private const float TextWidth = 250f;
    private const float GlowWidth = 2f;

    private static readonly Vector2 Centre = new(2096f, 266f);
    private static readonly Vector2 Size = new(400f, 112f);
    private static readonly Vector2 IconSize = new(110f, 80f);

    private readonly MobileHud hud;
    private readonly UiRect panel;
    private readonly Image glow;
    private readonly Image icon;
    private readonly Image bar;
    private readonly Label info;
    private readonly Label name;
    private QuickBuyPlan.NextPart? part;
    private int? shownGold;
    private (ItemDef? Goal, QuickBuyPlan.NextPart? Part, int Price, int Gold, string? Wait) shownOffer;

    public HudQuickBuy(MobileHud hud)
    {
        this.hud = hud;
        Plan = new QuickBuyPlan(hud.Hero);
        panel = At(Panel(hud.Controls, "QuickBuy", raycast: true).Rect, Anchor.TR, Centre.X, Centre.Y, Size.X, Size.Y).Batched();
        OnClick(panel, Buy).Once = true;
        HudLongPressTip.Add(panel, "Быстрая покупка\nНажмите, чтобы купить следующий рекомендованный предмет.");

        glow = Img(panel, "Glow", "slot_frame", Gold);
        Pin(glow.Rect, Anchor.ML, IconSize.X + 2 * GlowWidth, IconSize.Y + 2 * GlowWidth, Space10);
        icon = Img(panel, "Icon");
        Pin(icon.Rect, Anchor.ML, IconSize.X, IconSize.Y, Space10 + GlowWidth);
        info = TextLine("Info", size: 20, Muted, Regular, y: 10, height: 26);
        name = TextLine("Name", size: 25, Ink, Semi, y: 36, height: 32);
        var track = Pos(Img(panel, "BarBg", "bar_bg", BarBack).Rect, TextLeft, y: 74, TextWidth - Space4, height: 10);
        bar = HudWidgets.BarFill(track, "Bar", "bar_gold");

        hud.Layout.Register("quickbuy", "Быстрая покупка", panel);
        hud.Layout.Reserve(panel, HudRoom.Corner);
    }

    public QuickBuyPlan Plan { get; }

    private HeroMirror Hero => hud.Hero;

    public void PinItem(string? item)
    {
        Plan.QuickItem = item;
        Refresh();
    }

    public void Show()
    {
        if (shownGold != Hero.Gold)
            Refresh();
    }

    public void Refresh()
    {
        shownGold = Hero.Gold;
        var goal = ItemDef.Get(Plan.NextRecommended());
        panel.SetActive(goal is not null);
        if (goal is null)
            return;

        part = Hero.Gold < Hero.Items.PriceFor(goal) ? Plan.QuickPart(goal) : null;
        var offer = part?.Item ?? goal;
        int price = Hero.Items.PriceFor(offer);
        string? wait = WaitFor(goal, offer);
        if (shownOffer == (goal, part, price, Hero.Gold, wait))
            return;

        shownOffer = (goal, part, price, Hero.Gold, wait);
        icon.Sprite = offer.IconSprite;
        name.Text = part is { IsRecipe: true } ? GameData.Localize("KELVO_Tooltip_ability_item_recipe", "Рецепт") : offer.LocalizedName;
        glow.Enabled = Hero.Gold >= price && wait is null;
        bar.FillAmount = price >= 1 ? Hero.Gold / (float)price : 1f;
        if (wait is not null)
            info.Text = wait;
        else if (part is { } next)
            info.Print($"{next.Number}/{next.Total} · {goal.LocalizedName}");
        else
            info.Print(GoldLine(Hero.Gold - price));
    }

    /// <summary>What keeps the offer from being bought, whatever gold there is; null if nothing does.</summary>
    private string? WaitFor(ItemDef goal, ItemDef offer)
    {
        if (Plan.CourierBringsPartOf(goal))
        {
            if (Array.TrueForAll(Hero.Items.Bag, static item => item is not null))
                return "Сумка полна";
            return Hero.Items.Courier.State == CourierState.Delivering ? "Курьер несёт часть" : "Часть у курьера";
        }

        if (Hero.Items.StockCount(offer) < 1)
            return "Пока нет в лавке";
        return Hero.Items.CanBuySecret || !Hero.Items.PartsNeedSecret(offer) ? null : "В потайной лавке";
    }

    private static ReadOnlySpan<char> GoldLine(int surplus)
    {
        string key = surplus >= 0 ? "KELVO_HUD_QuickbuyCost_Surplus" : "KELVO_HUD_QuickbuyCost_Needed";
        string label = GameData.Localize(key, "Быстрая покупка:");
        return Draft.Of($"{label} {Draft.Colored(Draft.Number(Math.Abs(surplus)), surplus >= 0 ? Radiant : Gold)}");
    }

    private Label TextLine(string lineName, float size, Color color, Font font, float y, float height)
    {
        var line = Fitted(Txt(panel, lineName, "", size, color, TextAlign.MiddleLeft, font), size * 0.7f);
        Pos(line.Rect, TextLeft, y, TextWidth, height);
        return line;
    }

    private void Buy()
    {
        if (ItemDef.Get(Plan.NextRecommended()) is not { } goal)
            return;

        bool courierBringsPart = Plan.CourierBringsPartOf(goal);
        var offer = courierBringsPart || Hero.Items.CanBuy(goal) ? goal : part?.Item ?? goal;
        if (!courierBringsPart && Hero.Items.CanBuy(offer))
            GameClient.Send(GameCommand.Buy(offer.Name));
        else
            hud.OpenShopAt(offer);
    }
}
