using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// The panel that always offers the next thing to buy.
public sealed partial class MobileHud
{
    private const int DeepestPart = 4;

    private readonly List<string> missing = new(8);
    private UiRect quickPanel = null!;
    private Image quickGlow = null!;
    private Image quickIcon = null!;
    private Image quickBar = null!;
    private Label quickInfo = null!;
    private Label quickName = null!;
    private (HeroDef? Hero, List<string> Starting, List<string> Items) build = (null, [], []);
    private ItemDef? quickPart;
    private (ItemDef? Goal, ItemDef? Part, int Price, int Gold, bool Waits) shownOffer;

    /// <summary>The item that the player pinned in the shop; it goes before the recommended ones.</summary>
    public string? QuickItem
    {
        get;
        set
        {
            field = value;
            RefreshQuickBuy();
        }
    }

    /// <summary>The hero's build, or else the finished items of the loadout that its bot buys.</summary>
    public static List<string> Recommended(HeroDef? hero)
    {
        if (hero is null)
            return [];

        List<string> build = [.. ItemBuilds.For(hero.Name, "early", "mid", "late")];
        if (build.Count > 0)
            return build.FindAll(name => ItemDef.Get(name) is not null);

        var loadout = hero.Raw["Bot"]?["Loadout"] ?? Json.NewObject();
        bool IsGoal(string name, string flags) => !name.StartsWith("item_recipe") && !flags.Contains("ITEM_CONSUMABLE")
            && (flags.Contains("ITEM_DERIVED") || (flags.Contains("ITEM_CORE") && ItemDef.Get(name)?.BuildsInto.Any(loadout.Has) != true));
        return [.. loadout.Members.Where(entry => IsGoal(entry.Key, entry.Value.AsString())).Select(entry => entry.Key)];
    }

    public string? NextRecommended()
    {
        if (!string.IsNullOrEmpty(QuickItem) && !Covered(QuickItem))
            return QuickItem;
        if (build.Hero != Hero.Def)
            build = (Hero.Def, ItemBuilds.For(Hero.Npc ?? "", "starting"), Recommended(Hero.Def));

        // The first gold goes into the starting items: the build's own first item may be out of reach for minutes.
        foreach (string name in build.Starting)
        {
            if (GameClient.MatchTime < 0f && Hero.Items.InShop && !Covered(name) && Hero.Items.CanBuy(ItemDef.Get(name)))
                return name;
        }

        foreach (string name in build.Items)
        {
            if (!Covered(name))
                return name;
        }
        return null;
    }

    /// <summary>Whether the hero has the item, by itself, built into a bigger one, on its way, or consumed for good.</summary>
    public bool Covered(string id) => (id == ItemNames.Scepter && Hero.HasScepter) || (id == ItemNames.Shard && Hero.HasShard)
        || Hero.Items.Tp?.Def?.Name == id || AnyContains(Hero.Items.Bag, id) || AnyContains(Hero.Items.Stash, id)
        || CourierBrings(id);

    public void RefreshQuickBuy()
    {
        var goal = ItemDef.Get(NextRecommended());
        quickPanel.SetActive(goal is not null);
        if (goal is null)
            return;

        int number = 0;
        quickPart = Hero.Gold < Hero.Items.PriceFor(goal) ? QuickPart(goal, out number) : null;
        var offer = quickPart ?? goal;
        int price = Hero.Items.PriceFor(offer);
        bool waits = CourierBringsPartOf(goal);
        if (!Change(ref shownOffer, (goal, quickPart, price, Hero.Gold, waits)))
            return;

        quickIcon.Sprite = offer.IconSprite;
        quickName.Text = offer.LocalizedName;
        quickGlow.Enabled = Hero.Gold >= price && !waits;
        quickBar.FillAmount = price >= 1 ? Hero.Gold / (float)price : 1f;
        quickInfo.Print(waits ? "Курьер несёт часть"
            : quickPart is null ? GoldLine(Hero.Gold - price)
            : Draft.Of($"{number}/{goal.Components.Count + (goal.RecipeCost > 0 ? 1 : 0)} · {goal.LocalizedName}"));
    }

    private static ReadOnlySpan<char> GoldLine(int surplus)
    {
        string key = surplus >= 0 ? "KELVO_HUD_QuickbuyCost_Surplus" : "KELVO_HUD_QuickbuyCost_Needed";
        string label = GameData.Localize(key, "Быстрая покупка:");
        return Draft.Of($"{label} {Draft.Colored(Draft.Number(Math.Abs(surplus)), surplus >= 0 ? Radiant : Gold)}");
    }

    private static bool AnyContains(ItemMirror?[] slots, string id)
    {
        foreach (var item in slots)
        {
            if (Contains(item?.Def, id, DeepestPart))
                return true;
        }
        return false;
    }

    private static bool Contains(ItemDef? item, string id, int depth)
    {
        if (item is null || item.Name == id)
            return item is not null;

        for (int i = 0; depth > 0 && i < item.Components.Count; i++)
        {
            if (Contains(ItemDef.Get(item.Components[i]), id, depth - 1))
                return true;
        }
        return false;
    }

    private bool CourierBrings(string id)
    {
        foreach (string? carried in Hero.Items.CourierItems)
        {
            if (Contains(ItemDef.Get(carried), id, DeepestPart))
                return true;
        }
        return false;
    }

    /// <summary>The shop does not count what the courier carries, so buying the item now would buy that part a second time.</summary>
    private bool CourierBringsPartOf(ItemDef? goal)
    {
        foreach (string? carried in Hero.Items.CourierItems)
        {
            if (carried is not null && Contains(goal, carried, DeepestPart))
                return true;
        }
        return false;
    }

    /// <summary>
    /// The first part that is missing, with its number; the item itself when only its recipe is; null when it has no parts.
    /// </summary>
    private ItemDef? QuickPart(ItemDef goal, out int number)
    {
        missing.Clear();
        missing.AddRange(goal.Components);
        foreach (var item in Hero.Items.Bag)
            missing.Remove(item?.Def?.Name ?? "");
        foreach (var item in Hero.Items.Stash)
            missing.Remove(item?.Def?.Name ?? "");

        number = goal.Components.Count - missing.Count + 1;
        return goal.Components.Count == 0 ? null : missing.Count > 0 ? ItemDef.Get(missing[0]) : goal;
    }

    private void BuildQuickBuy()
    {
        quickPanel = At(Panel(Controls, "QuickBuy", raycast: true).Rect, Anchor.TR, 2096, 266, 400, 112).Batched();
        OnClick(quickPanel, QuickBuy);
        HudLongPressTip.Add(quickPanel,
            "Быстрая покупка\nНажмите, чтобы купить следующий рекомендованный предмет. Вдали от лавки его принесёт курьер.");

        quickGlow = Img(quickPanel, "Glow", "slot_frame", Gold);
        Pos(quickGlow.Rect, 10, 14, 114, 84);
        quickIcon = Img(quickPanel, "Icon");
        Pos(quickIcon.Rect, 12, 16, 110, 80);
        quickInfo = QuickLine("Info", 20, Muted, Regular, y: 10, height: 26);
        quickName = QuickLine("Name", 25, Ink, Semi, y: 36, height: 32);
        quickBar = HudWidgets.BarFill(Pos(Img(quickPanel, "BarBg", "bar_bg", BarBack).Rect, 136, 74, 246, 10), "Bar", "bar_gold");
    }

    private Label QuickLine(string name, float size, Color color, Font font, float y, float height)
    {
        var line = Txt(quickPanel, name, "", size, color, TextAlign.MiddleLeft, font);
        line.BestFit(size * 0.7f, size);
        line.Truncate = true;
        Pos(line.Rect, 136, y, 250, height);
        return line;
    }

    private void QuickBuy()
    {
        var goal = ItemDef.Get(NextRecommended());
        var purchase = goal is not null && Hero.Gold >= Hero.Items.PriceFor(goal) ? goal : quickPart;

        // What the gold suffices for is ordered even when it cannot be had here: the refusal says why.
        if (purchase is not null && Hero.Gold >= Hero.Items.PriceFor(purchase) && !CourierBringsPartOf(goal))
            GameClient.Send(GameCommand.Buy(purchase.Name));
        else
            OpenShop();
    }
}
