namespace Kelvo.Ui;

/// <summary>Keeps one button for each ability that the hero can cast.</summary>
internal sealed class HudAbilityArc(MobileHud hud, UiRect cluster)
{
    private const float AbilitySize = 144f;
    private const float UltSize = 164f;
    private const float OrbSize = 124f;
    private const float ExtraSize = 152f;
    private const int MainArc = 3;
    private const int MaxArc = 8;

    private readonly UiRect arc = MobileUi.Fill(MobileUi.Rect(cluster, "Arc"));
    private readonly List<HudAbilityButton> buttons = [];
    private int? shownVersion;

    /// <summary>In arc order: the ultimates come last.</summary>
    public IReadOnlyList<HudAbilityButton> Buttons => buttons;

    /// <summary>The first three abilities and the ultimates, or else the extra ones, which go further out.</summary>
    public IEnumerable<RingPlace> Places(bool extra) => buttons.Index()
        .Where(entry => IsExtra(entry.Item.Slot, entry.Index) == extra)
        .Select(entry => new RingPlace(KeyOf(entry.Index), entry.Item.Rect));

    /// <summary>
    /// True when the buttons were built anew. They are kept while their sizes stay the same, so that swapping one ability moves nothing
    /// under the thumb.
    /// </summary>
    public bool Refresh()
    {
        if (shownVersion == hud.Hero.VisibleVersion)
            return false;

        shownVersion = hud.Hero.VisibleVersion;
        var shown = ShownAbilities();
        bool sameSizes = shown.Select(ButtonSize).SequenceEqual(buttons.Select(button => button.Rect.Width));
        if (!sameSizes)
            Rebuild(shown);

        foreach (var (position, ability) in shown.Index())
        {
            buttons[position].Bind(ability);
            hud.Layout.Get(KeyOf(position))!.Title = ability.Def!.LocalizedName;
        }
        return !sameSizes;
    }

    private static string KeyOf(int position) => $"ability.{position}";

    /// <summary>A passive that only keeps a place free on the arc.</summary>
    private static bool EmptySlot(AbilityMirror ability) => ability.Def is { MaxLevel: <= 0, Learnable: false };

    private static bool IsExtra(AbilityMirror ability, int position) => position >= MainArc && !ability.Def!.IsUltimate;

    private static float ButtonSize(AbilityMirror ability, int position)
    {
        if (ability.Def!.IsUltimate)
            return UltSize;
        if (IsExtra(ability, position))
            return ExtraSize;
        return HudAbilityButton.IsImmediate(ability) ? OrbSize : AbilitySize;
    }

    private AbilityMirror[] ShownAbilities() =>
    [
        .. hud.Hero.Abilities
            .Where(ability => ability is { Def: not null, Visible: true } && (!ability.Passive || EmptySlot(ability)))
            .OrderBy(ability => (ability.Def!.IsUltimate, ability.Order))
            .Take(MaxArc),
    ];

    private void Rebuild(AbilityMirror[] shown)
    {
        MobileUi.Clear(arc);
        buttons.Clear();
        foreach (var (position, ability) in shown.Index())
        {
            var button = HudAbilityButton.Build(hud, arc, ability, ButtonSize(ability, position));
            buttons.Add(button);
            hud.Layout.Register(KeyOf(position), ability.Def!.LocalizedName, button.Rect);

            // Each "+" reaches towards the next button and must lie above it.
            button.Rect.MoveToBack();
        }
    }
}
