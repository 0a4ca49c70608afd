using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The hero's gold and the button of the shop, in the upper right corner.</summary>
internal sealed class HudShopCorner
{
    private const float ShopSize = 150f;
    private const float CoinSize = 36f;
    private const float CoinMargin = 16f;

    private static readonly Vector2 ShopCentre = new(2213f, 101f);
    private static readonly Vector2 GoldCentre = new(2008f, 86f);
    private static readonly Vector2 GoldSize = new(220f, 62f);

    private readonly Label gold;
    private int? shownGold;

    public HudShopCorner(MobileHud hud)
    {
        var pill = Panel(hud.Controls, "Gold", "pill").Rect.Batched(clickable: false);
        At(pill, Anchor.TR, GoldCentre.X, GoldCentre.Y, GoldSize.X, GoldSize.Y);
        Pin(Img(pill, "Coin", "coin").Rect, Anchor.ML, CoinSize, CoinSize, CoinMargin);
        gold = Overprint(pill, "T", 40, Ink, TextAlign.MiddleLeft, shadow: false);
        Fill(gold.Rect, left: CoinMargin + CoinSize + Space10, right: Space8);
        hud.Layout.Register("gold", "Золото", pill);
        hud.Layout.Reserve(pill, HudRoom.Corner);

        string tip = GameData.Localize("KELVO_HUDShop", "ЛАВКА");
        var shop = RoundButton(hud.Controls, "Shop", ShopSize, "ico_shop", hud.OpenShop, tip, "rim_gold");
        hud.Layout.Register("shop", "Лавка", shop.PlaceAt(Anchor.TR, ShopCentre.X, ShopCentre.Y));
        hud.Layout.Reserve(shop, HudRoom.Corner);
    }

    public void Show(int amount)
    {
        if (shownGold == amount)
            return;

        shownGold = amount;
        gold.Print(Draft.Number(amount));
    }
}
