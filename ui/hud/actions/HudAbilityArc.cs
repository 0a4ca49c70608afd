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

    private static readonly string[] Keys = [.. Enumerable.Range(0, MaxArc).Select(position => $"ability.{position}")];

    private readonly UiRect arc = MobileUi.Fill(MobileUi.Rect(cluster, "Arc"));
    private readonly List<HudAbilityButton> buttons = [];
    private readonly List<AbilityMirror> shown = new(MaxArc);
    private int? shownVersion;

    /// <summary>In arc order: the ultimates come last.</summary>
    public IReadOnlyList<HudAbilityButton> Buttons => buttons;

    /// <summary>The first three abilities and the ultimates, or else the extra ones, which go further out.</summary>
    public IEnumerable<RingPlace> Places(bool extra) => buttons.Index()
        .Where(entry => IsExtra(entry.Item.Slot, entry.Index) == extra)
        .Select(entry => new RingPlace(hud.Layout.Get(Keys[entry.Index])!));

    /// <summary>
    /// True when the buttons have to be placed again. They stay where they are while their sizes stay the same, so that swapping one
    /// ability moves nothing under the thumb.
    /// </summary>
    public bool Refresh()
    {
        if (shownVersion == hud.Hero.VisibleVersion)
            return false;

        shownVersion = hud.Hero.VisibleVersion;
        CollectShown();
        bool sameSizes = shown.Count == buttons.Count;
        for (int position = 0; sameSizes && position < shown.Count; position++)
            sameSizes = ButtonSize(shown[position], position) == buttons[position].Rect.Width;
        if (!sameSizes)
            Rebuild();

        for (int position = 0; position < shown.Count; position++)
        {
            buttons[position].Bind(shown[position]);
            hud.Layout.Get(Keys[position])!.Title = shown[position].Def!.LocalizedName;
        }
        return !sameSizes;
    }

    private static (bool Ultimate, int Order) Rank(AbilityMirror ability) => (ability.Def!.IsUltimate, ability.Order);

    /// <summary>A passive that only keeps a place free on the arc.</summary>
    private static bool EmptySlot(AbilityMirror ability) => ability.Def is { MaxLevel: <= 0, Learnable: false };

    private static bool IsExtra(AbilityMirror ability, int position) => position >= MainArc && !ability.Def!.IsUltimate;

    private static float ButtonSize(AbilityMirror ability, int position)
    {
        if (ability.Def!.IsUltimate)
            return UltSize;
        if (IsExtra(ability, position))
            return ExtraSize;

        // A companion is as large as what it replaces, or the other buttons would move under the thumb.
        return HudAbilityButton.IsImmediate(ability.Replaced ?? ability) ? OrbSize : AbilitySize;
    }

    /// <summary>Makes no garbage: one hero swaps his spells all through a fight.</summary>
    private void CollectShown()
    {
        shown.Clear();
        foreach (var ability in hud.Hero.Abilities)
        {
            if (ability is not { Def: not null, Visible: true } || (ability.Passive && !EmptySlot(ability)))
                continue;

            int position = shown.Count;
            while (position > 0 && Rank(shown[position - 1]).CompareTo(Rank(ability)) > 0)
                position--;
            shown.Insert(position, ability);
        }

        if (shown.Count > MaxArc)
            shown.RemoveRange(MaxArc, shown.Count - MaxArc);
    }

    /// <summary>Keeps the buttons of abilities that stay: a finger may be aiming with one while another comes or goes.</summary>
    private void Rebuild()
    {
        HudAbilityButton[] old = [.. buttons];
        buttons.Clear();

        // A button that stays may get another place, with what the player has set for that.
        foreach (string key in Keys)
            hud.Layout.Get(key)?.Rect = null;

        foreach (var (position, ability) in shown.Index())
        {
            float size = ButtonSize(ability, position);
            var button = Array.Find(old, kept => kept.Slot == ability && kept.Rect.Width == size)
                ?? HudAbilityButton.Build(hud, arc, ability, size);
            button.Rect.Object.Get<OpacityGroup>()?.Alpha = 1f;
            HudActionCluster.PutHome(button.Rect, radius: 264f, angle: 192f - 36f * position);
            hud.Layout.Register(Keys[position], ability.Def!.LocalizedName, button.Rect);
            buttons.Add(button);

            // Each "+" reaches towards the next button and must lie above it.
            button.Rect.MoveToBack();
        }

        foreach (var gone in old.Except(buttons))
            gone.Object.Destroy();
    }
}
