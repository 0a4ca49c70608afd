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
    private readonly RingPlace lastHit;
    private readonly RingPlace deny;
    private readonly HudAbilityArc arc;
    private readonly HudQuickItems items;
    private readonly HudFan fan;
    private readonly HudRingSolver solver = new();
    private (HeroDef? Hero, int[] Extras) begun = (null, []);

    public HudActionCluster(MobileHud hud)
    {
        this.hud = hud;
        Rect = Fill(MobileUi.Rect(hud.Controls, "Actions")).Batched();
        opacity = Rect.Add<OpacityGroup>();
        Attack = HudAttackButton.Build(hud, Rect, AttackSize).Rect.PlaceAt(Anchor.BR, AttackX, AttackY);
        hud.Layout.Register("attack", "Атака", Attack);
        lastHit = SmallAction("LastHit", "Добить", LastHitSize, GameCommand.LastHit(),
            "Ударить самого раненого вражеского крипа. Золото получает тот, кто нанёс последний удар.");
        deny = SmallAction("Deny", "Не отдать", DenySize, GameCommand.Deny(),
            "Добить своего раненого крипа, чтобы золото и часть опыта не достались врагу.");
        arc = new HudAbilityArc(hud, Rect);
        items = new HudQuickItems(hud, Rect);
        fan = new HudFan(items.Rect);
        arc.Refresh();
    }

    public UiRect Rect { get; }

    public UiRect Attack { get; }

    public IReadOnlyList<HudAbilityButton> AbilityButtons => arc.Buttons;

    /// <summary>True when the buttons have to be placed again.</summary>
    public bool Show()
    {
        opacity.Alpha = hud.Hero.IsAlive ? 1f : DeadAlpha;
        return arc.Refresh() | items.Refresh();
    }

    public void CloseFan() => fan.SetOpen(false);

    /// <summary>What the shown buttons cover, in the coordinates of the safe area.</summary>
    public IEnumerable<Rect> ButtonAreas()
    {
        UiRect[] plain = [Attack, lastHit.Rect, deny.Rect, .. items.Rect.Children];
        var abilities = arc.Buttons.Select(button => button.Rect).Where(button => button.ActiveSelf);
        return plain.Where(button => button.ActiveSelf).Select(button => button.AreaIn(hud.Root))
            .Concat(abilities.Select(button => button.AreaIn(hud.Root).Inflated(button.Width * AbilityOverhang)));
    }

    /// <summary>Places the buttons and the cancel zone clear of the given areas. The cluster must be unscaled.</summary>
    public void Arrange(IEnumerable<Rect> avoid)
    {
        var attack = RefRect(Attack.AreaIn(hud.Root));
        solver.Attack = attack.Center;
        solver.AttackD = attack.Width;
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
        RingPlace[] all = [.. main, items.Teleport, .. outer, .. passing];
        solver.Solve(
            [.. main.Select(place => place.Button)],
            items.Teleport.Button,
            outer.Select(place => place.Button),
            passing.Select(place => place.Button));

        foreach (var place in all.Where(place => place.Button.Placed))
            Put(place);
        fan.Hold(all.Where(place => !place.Button.Placed).Select(place => place.Rect), solver.More);
        hud.CancelZone.Rect.PlaceAt(Anchor.BR, solver.Cancel.X, solver.Cancel.Y);
    }

    /// <summary>A companion has the order of the ability whose place it takes.</summary>
    private static int OrderOf(RingPlace ability) => ability.Rect.Object.Get<HudAbilityButton>()!.Slot.Order;

    /// <summary>An area of the safe area on the design canvas, whose lower right corner it shares.</summary>
    private Rect RefRect(Rect area) => new(area.X - hud.Root.Area.XMax + W, hud.Root.Area.Y - area.YMax + H, area.Width, area.Height);

    private void Put(RingPlace place)
    {
        var solved = place.Button;
        place.Rect.SetActive(true);
        place.Rect.PlaceAt(Anchor.BR, solved.Centre.X, solved.Centre.Y).SetScale(solved.Scale);
        hud.Layout.Bind(hud.Layout.Get(place.Key)!, place.Rect);
    }

    private RingPlace SmallAction(string name, string title, float size, GameCommand order, string explanation)
    {
        string key = name.ToLowerInvariant();
        var ring = Ring(Rect, name, size, "ico_" + key, iconScale: 0.5f);
        MenuPress.On(ring.Object.Add(new HudHoldButton(() =>
        {
            hud.Casting.CancelArmed();
            GameClient.Send(order);
        })));
        HudLongPressTip.Add(ring, $"{title}\n{explanation}");
        hud.Layout.Register(key, title, ring);
        return new RingPlace(key, ring);
    }
}
