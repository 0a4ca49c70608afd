/*
 * Places the action buttons, enlarges their cluster as far as it fits, and moves or shrinks the
 * dock to make way. FitActions runs the whole pass: it resets both layers, lets SolveRight place
 * the buttons through the ring solver, measures the result, picks a scale and passes the enlarged
 * areas to FitDock. SolveRight translates screen areas to the solver's canvas, and Put applies
 * each solution or moves the button to fan. Other code asks for a new pass by setting fitDirty.
 * RegisterLayout has to run first, since the pass looks up layout entries by key and expects to
 * find them.
 */
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// Placing the action buttons, scaling their cluster to the player's wish, and making the dock give way to it.
public sealed partial class MobileHud
{
    private const float FitMargin = 6f;
    private const float SmallestDock = 0.75f;

    private static readonly string[] FitFixedNames = ["QuickBuy", "Courier", "Menu", "Shop", "Gold"];
    private static readonly string[] DockNames = ["Level", "Buffs", "Items", "Enchantment", "Madstone", "Bars"];
    /// <summary>
    /// Static fields are initialized in the order they are written, so the two arrays spread here
    /// must stay above this one; otherwise they would still be null.
    /// </summary>
    private static readonly string[] SolveAvoid = [.. FitFixedNames, .. DockNames, "UpgradeChoice", "Zoom"];

    /// <summary>
    /// The paths must match the names given when the controls are built, such as ItemButtons and
    /// Item0 in BuildQuickItems, and the items.quick and tp keys must match those used in
    /// SolveRight. The titles count from 1, the keys from 0.
    /// </summary>
    private static readonly (string Key, string Title, string Part)[] MovableParts =
    [
        ("joystick", "Джойстик", "JoystickZone"),
        ("attack", "Атака", "Actions/Attack"),
        ("lasthit", "Добить", "Actions/LastHit"),
        ("deny", "Не отдать", "Actions/Deny"),
        .. Enumerable.Range(0, QuickItemCount)
            .Select(i => ($"items.quick.{i}", $"Кнопка предмета {i + 1}", $"Actions/ItemButtons/Item{i}")),
        ("tp", "Телепорт", "Actions/ItemButtons/Tp"),
        ("items", "Инвентарь", "Items"),
        ("items.enchant", "Зачарование", "Enchantment"),
        ("madstone", "Безумруды", "Madstone"),
        ("bars", "Здоровье и мана", "Bars"),
        ("level", "Уровень героя", "Level"),
        ("buffs", "Эффекты", "Buffs"),
        ("minimap", "Мини-карта", "Minimap"),
        ("zoom", "Приближение камеры", "Zoom"),
        ("kda", "Счёт героя", "Kda"),
        ("ping", "Сигнал", "Ping"),
        ("glyph", "Укрепление построек", "Glyph"),
        ("topbar", "Верхняя панель", "TopBar"),
        ("gold", "Золото", "Gold"),
        ("shop", "Лавка", "Shop"),
        ("quickbuy", "Быстрая покупка", "QuickBuy"),
        ("courier", "Курьер", "Courier"),
        ("courier.panel", "Способности курьера", "CourierPanel"),
        ("menu", "Настройки", "Menu"),
    ];

    private readonly HudRingSolver solver = new();
    private float buttonScale = 1f;
    private bool fitDirty = true;

    public HudLayout Layout { get; private set; } = null!;

    /// <summary>How large the player wants joystick and action buttons; the cluster grows only as far as the screen allows.</summary>
    public void SetScale(float scale)
    {
        // The joystick takes its scale at once, while the action buttons wait for the next fitting
        // pass, which has to test the scale against the screen.
        buttonScale = scale;
        var joystick = Layout.Get("joystick")!;
        joystick.ExtraScale = scale;
        Layout.Apply(joystick);
        fitDirty = true;
    }

    /// <summary>A piece of the HUD or of its dock, by name or path.</summary>
    public UiRect? Part(string name) => Controls.Find(name) ?? dock.Find(name);

    /// <summary>
    /// A negative amount shrinks the rectangle: by -6 each side moves in by 6 and the size drops by
    /// 12.
    /// </summary>
    private static Rect Inflate(Rect rect, float by) => new(rect.Min - new Vector2(by), rect.Size + new Vector2(2 * by));

    /// <summary>
    /// The pivot comes in the coordinates of the parent's area and is turned into a fraction of it,
    /// so (0.5, 0.5) is the middle.
    /// </summary>
    private static void ScaleAbout(UiRect layer, Vector2 pivot, float scale, Vector2 shift)
    {
        var area = layer.Parent!.Area;
        layer.Pivot = (pivot - area.Min) / area.Size;
        layer.SetScale(scale);
        layer.Position = shift;
    }

    private void RegisterLayout()
    {
        foreach ((string key, string title, string part) in MovableParts)
            Layout.Register(key, title, Part(part)!);
    }

    /// <summary>
    /// Hidden parts are left out, so they block nothing. The query is lazy and reads the areas when
    /// it is enumerated, not when it is called.
    /// </summary>
    private IEnumerable<Rect> AreasOf(string[] names) =>
        names.Select(name => Part(name)!).Where(part => part.ActiveSelf).Select(part => part.AreaIn(Root));

    private IEnumerable<UiRect> ActionButtons() =>
        ((UiRect[])[attackButton, lastHitButton, denyButton, tpButton, moreButton, .. quickSlots, .. arcCluster.Children])
            .Where(button => button.ActiveSelf);

    private void FitActions()
    {
        fitDirty = false;
        // Both layers go back to scale 1 without a shift, so that the measurements below do not
        // include the previous fit.
        ScaleAbout(actions, Vector2.Zero, 1f, Vector2.Zero);
        ScaleAbout(dock, Vector2.Zero, 1f, Vector2.Zero);
        SolveRight();

        // An ability's "+" and its pills reach a little beyond its circle.
        float Overhang(UiRect button) => button.Parent == arcCluster ? button.Width * 0.08f : 0f;
        // Copied into an array because the areas must be those from before the cluster is scaled;
        // a lazy query would measure again later.
        Rect[] cluster = [.. ActionButtons().Select(button => Inflate(button.AreaIn(Root), Overhang(button)))];
        Rect[] obstacles = [.. AreasOf(FitFixedNames).Select(area => Inflate(area, FitMargin))];
        var pivot = attackButton.AreaIn(Root).Center;
        var room = Inflate(Root.Area, -FitMargin);

        // How far the scaled cluster must rise to keep its lowest button inside the room. With the
        // pivot at 100, a button's bottom at 20 and the room starting at 6, a scale of 1.5 puts
        // that bottom at -20, so the lift is 26.
        float Lift(float scale) => MathF.Max(0f, room.Y - cluster.Min(area => pivot.Y + (area.Y - pivot.Y) * scale));
        IEnumerable<Rect> Scaled(float scale) =>
            cluster.Select(area => new Rect(pivot + (area.Min - pivot) * scale + new Vector2(0f, Lift(scale)), area.Size * scale));

        float fitting = buttonScale;
        // Steps down by 0.01 until the cluster fits, but stops at 1, which is accepted untested. A
        // wish of 1 or less is used as it is. The bottom edge needs no test because Lift already
        // takes care of it.
        while (fitting > 1f && Scaled(fitting).Any(area => area.XMax > room.XMax || area.YMax > room.YMax || obstacles.Any(area.Overlaps)))
            fitting = MathF.Max(fitting - 0.01f, 1f);

        ScaleAbout(actions, pivot, fitting, new Vector2(0f, Lift(fitting)));
        FitDock(Scaled(fitting));
    }

    /// <summary>Moves the dock left as far as the joystick allows, then shrinks it, until it is clear of the cluster.</summary>
    private void FitDock(IEnumerable<Rect> cluster)
    {
        if (HudLayout.Union(AreasOf(DockNames)) is not { } area)
            return;

        // Only buttons level with the dock count. The dock's own right edge is added so that Min
        // has a value when there are none, and so that a button further right causes no change.
        float limit = cluster.Where(button => button.YMax > area.Y && button.Y < area.YMax)
            .Select(button => button.X).Append(area.XMax).Min();
        // Say the dock spans 300 to 900, the limit is 780 and the joystick leaves 60 free. It
        // needs 120, shifts by 60 and gets the scale (780 - 300 + 60) / 600 = 0.9, which ends it
        // exactly at 780. SmallestDock takes precedence over clearing the cluster.
        float shift = MathF.Min(area.XMax - limit, MathF.Max(0f, area.X - (Joystick.BaseRect.AreaIn(Root).XMax + 8f)));
        ScaleAbout(dock, area.Min, Maths.Clamp((limit - area.X + shift) / area.Width, SmallestDock, 1f), new Vector2(-shift, 0f));
    }

    /// <summary>An area of the safe area on the design canvas, whose lower right corner it shares.</summary>
    private Rect RefRect(Rect area) => new(area.X - Root.Area.XMax + W, Root.Area.Y - area.YMax + H, area.Width, area.Height);

    private void SolveRight()
    {
        var attack = RefRect(attackButton.AreaIn(Root));
        solver.Attack = attack.Center;
        solver.AttackD = attack.Width;
        solver.Area = RefRect(Root.Area);
        // The courier panel is avoided even while hidden, so that opening it does not cover
        // buttons. AreasOf would skip it then, hence the separate Append below; its layout is
        // applied first to give it a current area.
        if (!courier.PanelRect.ActiveSelf)
            Layout.Apply(Layout.Get("courier.panel")!);
        solver.Rects.Clear();
        solver.Rects.AddRange(AreasOf(SolveAvoid).Append(courier.PanelRect.AreaIn(Root)).Select(RefRect));

        // ToLookup and the arrays below create each RingPlace once. The solver writes its answer
        // into the Button of that instance and Put reads it there, so a query evaluated twice
        // would lose the answer.
        var abilities = abilityButtons.Index()
            .ToLookup(entry => IsExtra(entry.Item.Slot, entry.Index), entry => new RingPlace($"ability.{entry.Index}", entry.Item.Rect));
        var teleport = new RingPlace("tp", tpButton);
        RingPlace[] main = [.. abilities[false]];
        RingPlace[] outer =
        [
            new("lasthit", lastHitButton),
            new("deny", denyButton),
            .. abilities[true],
            .. quickSlots.Take(quickList.Count).Select((slot, i) => new RingPlace($"items.quick.{i}", slot)),
        ];
        solver.Solve([.. main.Select(place => place.Button)], teleport.Button, outer.Select(place => place.Button));

        fan.Clear();
        foreach (var place in (RingPlace[])[.. main, teleport, .. outer])
            Put(place);
        // These slots were not given to the solver, so Put never hides them.
        foreach (var unused in quickSlots.Skip(quickList.Count))
            unused.SetActive(false);

        moreButton.PlaceAt(Anchor.BR, solver.More.X, solver.More.Y).SetActive(fan.Count > 0);
        moreText.Text = $"+{fan.Count}\n<size=18>ещё</size>";
        // Comes after the Put calls and the solve, because it positions the collected buttons
        // beside solver.More.
        SetFan(open: false);
        cancel.PlaceAt(Anchor.BR, solver.Cancel.X, solver.Cancel.Y);
    }

    private void Put(RingPlace place)
    {
        var solved = place.Button;
        place.Rect.SetActive(solved.Placed);
        if (!solved.Placed)
        {
            // The order of these additions is the order in the fan: the first button left over
            // sits nearest to the "more" button.
            fan.Add(place.Rect);
            return;
        }

        place.Rect.PlaceAt(Anchor.BR, solved.Centre.X, solved.Centre.Y).SetScale(solved.Scale);
        Layout.Bind(Layout.Get(place.Key)!, place.Rect);
    }

    /// <summary>
    /// Ties a layout key and a control to the solver's view of it, whose size is the control's
    /// width at the moment of creation.
    /// </summary>
    private sealed record RingPlace(string Key, UiRect Rect)
    {
        public HudRingSolver.Button Button { get; } = new(Rect.Width);
    }
}
