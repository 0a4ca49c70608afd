using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>The buttons under the right thumb: attack, and on rings round it last hit, deny, abilities and usable items.</summary>
internal sealed class HudActionCluster
{
    private const float AttackX = 2136f;
    private const float AttackY = 896f;
    private const float AttackSize = 224f;
    private const float LastHitSize = 88f;
    private const float DenySize = 80f;
    private const float DeadAlpha = 0.45f;

    /// <summary>An ability's "+" and its pills reach beyond its circle by this share of its width.</summary>
    private const float AbilityOverhang = 0.08f;

    private readonly MobileHud hud;
    private readonly OpacityGroup opacity;
    private readonly HudLayout.Element attack;
    private readonly RingPlace lastHit;
    private readonly RingPlace deny;
    private readonly HudAbilityArc arc;
    private readonly HudQuickItems items;
    private readonly HudFan fan;
    private readonly HudRingSolver solver = new();
    private (HeroDef? Hero, int[] Extras) begun = (null, []);
    private RingPlace[] places = [];

    public HudActionCluster(MobileHud hud)
    {
        this.hud = hud;
        Rect = Fill(MobileUi.Rect(hud.Controls, "Actions")).Batched();
        opacity = Rect.Add<OpacityGroup>();
        Attack = HudAttackButton.Build(hud, Rect, AttackSize).Rect.PlaceAt(Anchor.BR, AttackX, AttackY);
        attack = hud.Layout.Register("attack", "Атака", Attack);
        lastHit = SmallAction("LastHit", "Добить", LastHitSize, home: 196f, GameCommand.LastHit(),
            "Ударить самого раненого вражеского крипа. Золото получает тот, кто нанёс последний удар.");
        deny = SmallAction("Deny", "Не отдать", DenySize, home: 183f, GameCommand.Deny(),
            "Добить своего раненого крипа, чтобы золото и часть опыта не достались врагу.");
        arc = new HudAbilityArc(hud, Rect);
        items = new HudQuickItems(hud, Rect);
        fan = new HudFan(items.Rect);
        arc.Refresh();
    }

    public UiRect Rect { get; }

    public UiRect Attack { get; }

    public IReadOnlyList<HudAbilityButton> AbilityButtons => arc.Buttons;

    /// <summary>Also the hidden buttons of items still to come, where their places stay free.</summary>
    private IEnumerable<RingPlace> Placed => places.Union(items.AllPlaces).Where(place => place.Button.Placed);

    /// <summary>Puts a button about where most heroes have it: the player's own place is counted from there, whoever his hero is.</summary>
    public static UiRect PutHome(UiRect button, float radius, float angle)
    {
        var centre = new Vector2(AttackX, AttackY) + radius * Maths.Heading(-angle);
        return button.PlaceAt(Anchor.BR, centre.X, centre.Y);
    }

    /// <summary>True when the buttons have to be placed again.</summary>
    public bool Show()
    {
        opacity.Alpha = hud.Hero.IsAlive ? 1f : DeadAlpha;
        return arc.Refresh() | items.Refresh();
    }

    public void CloseFan() => fan.SetOpen(false);

    /// <summary>What the buttons cover, in the coordinates of the safe area.</summary>
    public IEnumerable<Rect> ButtonAreas()
    {
        UiRect[] plain = [Attack, lastHit.Rect, deny.Rect, .. items.Rect.Children];
        var abilities = arc.Buttons.Select(button => button.Rect).Where(button => button.ActiveSelf);
        var itemButtons = items.AllPlaces.Where(place => place.Button.Placed).Select(place => place.Rect);
        return plain.Where(button => button.ActiveSelf).Union(itemButtons).Select(button => button.AreaIn(hud.Root))
            .Concat(abilities.Select(button => button.AreaIn(hud.Root)).Select(area => area.Inflated(area.Width * AbilityOverhang)));
    }

    /// <summary>Places the buttons and the cancel zone clear of the given areas, as if the player had moved none of the buttons.</summary>
    public void Arrange(IEnumerable<Rect> avoid)
    {
        hud.Layout.Place(attack, attack.Home);
        var attackArea = RefRect(Attack.AreaIn(hud.Root));
        solver.Attack = attackArea.Center;
        solver.AttackD = attackArea.Width;
        solver.Area = RefRect(hud.Root.Area);
        solver.Rects.Clear();
        solver.Rects.AddRange(avoid.Select(RefRect));

        RingPlace[] main = [.. arc.Places(extra: false)];
        RingPlace[] extras = [.. arc.Places(extra: true)];
        if (begun.Hero != hud.Hero.Def)
            begun = (hud.Hero.Def, [.. extras.Select(OrderOf)]);

        // An ability that the hero didn't begin with takes a place that the items leave, so that they stay where they are.
        RingPlace[] passing = [.. extras.Where(place => !begun.Extras.Contains(OrderOf(place)))];
        RingPlace[] outer = [lastHit, deny, .. extras.Except(passing), .. items.Places];

        // The editor shows every item, and what the player has arranged there must not change with each item that he buys.
        bool arranged = hud.Layout.Elements.Any(element => element.Moved && element.Rect?.Object.IsChildOf(Rect.Object) == true);
        solver.Solve(
            [.. main.Select(place => place.Button)],
            items.Teleport.Button,
            outer.Union(arranged ? items.AllPlaces : []).Select(place => place.Button),
            passing.Select(place => place.Button));

        places = [.. main, items.Teleport, .. outer, .. passing];
        Put(scale: 1f);
        hud.CancelZone.Rect.PlaceAt(Anchor.BR, solver.Cancel.X, solver.Cancel.Y);
    }

    /// <summary>Lets the buttons grow away from the attack button, lifts them, and moves them off those placed by the player.</summary>
    public void Grow(float scale, float lift)
    {
        hud.Layout.Place(attack, attack.Home + new Vector2(0f, lift), scale);
        solver.Grow(scale, lift);
        RingPlace[] moved = [.. places.Union(items.AllPlaces).Where(place => place.Element.Moved)];
        foreach (var place in moved)
        {
            hud.Layout.Place(place.Element, place.Element.Home, scale);
            var area = RefRect(place.Rect.AreaIn(hud.Root));
            solver.Put(place.Button, area.Center, area.Width / place.Rect.Width);
        }
        solver.MakeRoom([.. moved.Select(place => place.Button)]);
        Put(scale);
        foreach (var place in Placed)
            hud.Layout.Place(place.Element, place.Rect.Position, place.Element.Moved ? scale : place.Button.Scale);
    }

    /// <summary>A companion has the order of the ability whose place it takes.</summary>
    private static int OrderOf(RingPlace ability) => ability.Rect.Object.Get<HudAbilityButton>()!.Slot.Order;

    /// <summary>An area of the safe area on the design canvas, whose lower right corner it shares.</summary>
    private Rect RefRect(Rect area) => new(area.X - hud.Root.Area.XMax + W, hud.Root.Area.Y - area.YMax + H, area.Width, area.Height);

    private void Put(float scale)
    {
        foreach (var place in Placed)
        {
            place.Rect.SetActive(places.Contains(place));
            place.Rect.PlaceAt(Anchor.BR, place.Button.Centre.X, place.Button.Centre.Y)
                .SetScale(place.Button.Scale * place.Element.Placement.Scale);
        }
        fan.Hold(places.Where(place => !place.Button.Placed).Select(place => place.Rect), solver.More, scale);
    }

    private RingPlace SmallAction(string name, string title, float size, float home, GameCommand order, string explanation)
    {
        string key = name.ToLowerInvariant();
        var ring = Ring(Rect, name, size, "ico_" + key, iconScale: 0.5f);
        MenuPress.On(ring.Object.Add(new HudHoldButton(() =>
        {
            hud.Casting.CancelArmed();
            GameClient.Send(order);
        })));
        HudLongPressTip.Add(ring, $"{title}\n{explanation}");
        return new RingPlace(hud.Layout.Register(key, title, PutHome(ring, radius: 456f, home)));
    }
}
