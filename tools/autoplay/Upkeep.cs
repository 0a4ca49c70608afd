/*
 * Looks after the hero's points, gold and items through the same buttons a person would use.
 * Tactics calls Learn and SpendGold at each turn, and BuyScroll when the hero goes home and stands
 * in the shop. Purchases and talents are counted in Seen from the change in gold or points, not
 * from the taps.
 */
using System.Collections;
using static Kelvo.Tools.Script;

namespace Kelvo.Tools;

/// <summary>What a player does for the hero between fights: learn, buy, and send for what lies in the stash.</summary>
internal sealed class Upkeep(MobileHud hud, Album album)
{
    private const float Typing = 0.3f;

    /// <summary>An item that sells for less is given up when the bag is full.</summary>
    private const int KeepsFrom = 300;

    public Tally Seen { get; } = new();

    private HeroMirror Hero => hud.Hero;

    private bool CanLearn =>
        Hero.Abilities.Exists(ability => ability.CanLearn) || Enumerable.Range(0, Hero.Talents.Count).Any(Hero.CanLearnTalent);

    private bool CourierIsFree => Hero.Items.Courier is { Alive: true, State: CourierState.AtBase or CourierState.Idle };

    public IEnumerator Learn()
    {
        // A button without a "Learn" child gives null, which CanReach turns down. The last
        // reachable plus wins, and the panel is opened only when there is none but something can
        // be learned.
        if (hud.AbilityButtons.Select(button => button.Rect.Find("Learn")).LastOrDefault(Hand.CanReach) is { } plus)
            yield return Hand.Tap(plus);
        else if (CanLearn)
            yield return LearnInPanel();
    }

    /// <summary>Buys what quick buy offers, or sends for what it has bought.</summary>
    public IEnumerator SpendGold()
    {
        // One errand a call: nothing more is bought until the stash is empty, and a full stash
        // waits for a courier that is free.
        if (!Hero.Items.StashEmpty && CourierIsFree)
            yield return SendCourier();
        else if (Hero.Items.StashEmpty && hud.Part("QuickBuy/Glow")!.Get<Image>()!.IsActiveAndEnabled)
            yield return BuyWhatIsOffered();
    }

    /// <summary>Makes room in the bag by selling the cheapest thing, and finds a scroll through the shop's search.</summary>
    public IEnumerator BuyScroll()
    {
        // A bag with one empty slot needs no sale. In a full one the cheapest item goes if it
        // sells for less than 300; at 300 or more it stays.
        if (Hero.Items.Bag.All(item => item is not null)
            && Hero.Items.Bag.MinBy(item => item!.SellPrice) is { SellPrice: < KeepsFrom } trinket)
        {
            // The long press opens the item's menu, whose first row is tapped next.
            yield return Hand.Hold(hud.Part($"Items/Slot{trinket.Slot}")!, () => album.Take("item-tooltip"));
            album.Take("item-menu");
            yield return Hand.Tap(hud.Root.Find("ItemMenu/Panel/Row0")!);
        }

        var scroll = ItemDef.Get(ItemNames.TpScroll)!;
        if (Hero.Items.Tp is not null || !Hero.Items.CanBuy(scroll))
            yield break;

        yield return Hand.Tap(hud.Part("Shop")!);

        // The shop remembers the last search.
        if (!Reachable(hud.Overlays, scroll.Name).Any())
        {
            yield return Hand.Tap(Reachable(hud.Overlays, "Search").First());
            Input.PostText(scroll.LocalizedName);
            yield return new WaitRealSeconds(Typing);
        }

        // Searched for again, because typing has changed what the shop shows.
        yield return Hand.Tap(Reachable(hud.Overlays, scroll.Name).First().Find("Bg")!);
        album.Take("search");
        yield return Hand.Tap(Reachable(hud.Overlays, "Buy").First());
        yield return ClosePanel(hud);
    }

    private IEnumerator LearnInPanel()
    {
        // Kept for the count at the end: 2 points before and 1 after add one talent.
        int talents = Hero.TalentPoints;
        yield return Hand.Tap(hud.Part("Level")!);
        List<UiRect> choices = [.. Reachable(hud.Overlays, "Plus").Take(1)];
        if (talents > 0)
        {
            album.Take("talents");
            choices.AddRange(Reachable(hud.Overlays, "Talent"));
        }

        foreach (var choice in choices)
        {
            // A choice made earlier in this loop may have hidden or covered this one.
            if (Hand.CanReach(choice))
                yield return Hand.Tap(choice);
        }
        yield return ClosePanel(hud);
        Seen.Talents += talents - Hero.TalentPoints;
    }

    private IEnumerator BuyWhatIsOffered()
    {
        // The fall in gold proves the purchase: 600 before and 150 after count as one, while a tap
        // that buys nothing runs into Answer's time limit and counts nothing.
        int gold = Hero.Gold;
        yield return Hand.Tap(hud.Part("QuickBuy")!);
        yield return ClosePanel(hud);
        yield return Answer(() => Hero.Gold < gold);
        if (Hero.Gold < gold)
            Seen.Purchases++;
    }

    private IEnumerator SendCourier()
    {
        yield return Hand.Tap(hud.Part("Courier")!);
        album.Take("courier");
        yield return Hand.Tap(hud.Part("CourierPanel/TakeStashAndDeliver")!);
        // The courier's button is tapped once before the order, to reach the panel, and once more
        // after it.
        yield return Hand.Tap(hud.Part("Courier")!);
    }
}
