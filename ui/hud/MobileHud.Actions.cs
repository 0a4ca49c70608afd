using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// The cluster under the right thumb: attack, last hit, deny, abilities and usable items. The ring solver places them.
public sealed partial class MobileHud
{
    private const float AttackX = 2136f;
    private const float AttackY = 896f;
    private const float AttackSize = 224f;
    private const float LastHitSize = 88f;
    private const float DenySize = 80f;
    private const float AbilitySize = 144f;
    private const float UltSize = 164f;
    private const float OrbSize = 124f;
    private const float ExtraSize = 152f;
    private const int MainArc = 3;
    private const int MaxArc = 8;

    private readonly List<HudAbilityButton> abilityButtons = [];
    private UiRect actions = null!;
    private OpacityGroup actionsGroup = null!;
    private UiRect attackButton = null!;
    private UiRect lastHitButton = null!;
    private UiRect denyButton = null!;
    private UiRect arcCluster = null!;
    private int arcVersion = -1;

    /// <summary>In arc order: the ultimates come last.</summary>
    public IReadOnlyList<HudAbilityButton> AbilityButtons => abilityButtons;

    internal void Learn(AbilityMirror ability)
    {
        GameClient.Send(GameCommand.Learn(ability.Index));
        KelvoSound.PlayUi("learn");
    }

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

    private void BuildActions()
    {
        actions = Fill(MobileUi.Rect(Controls, "Actions")).Batched();
        actionsGroup = actions.Add<OpacityGroup>();
        attackButton = Ring(actions, "Attack", AttackSize, "ico_sword", iconScale: 0.6f).PlaceAt(Anchor.BR, AttackX, AttackY);
        attackButton.Object.Add(new HudAttackButton(this));
        lastHitButton = SmallAction("LastHit", "ico_lasthit", LastHitSize, GameCommand.LastHit(),
            "Добить\nУдарить самого раненого вражеского крипа. Золото получает тот, кто нанёс последний удар.");
        denyButton = SmallAction("Deny", "ico_deny", DenySize, GameCommand.Deny(),
            "Не отдать\nДобить своего раненого крипа, чтобы золото и часть опыта не достались врагу.");
        arcCluster = Fill(MobileUi.Rect(actions, "Arc"));
        BuildQuickItems();
        BuildAbilityArc();
    }

    private UiRect SmallAction(string name, string icon, float size, GameCommand order, string tip)
    {
        var ring = Ring(actions, name, size, icon, iconScale: 0.5f).PlaceAt(Anchor.BR, AttackX, AttackY);
        ring.Object.Add(new HudHoldButton(() =>
        {
            CancelArmed();
            SendOrder(order);
        }));
        MenuPress.On(ring.Get<Image>()!);
        HudLongPressTip.Add(ring, tip);
        return ring;
    }

    // Buttons are kept while their sizes stay the same, so that swapping one ability moves nothing under the thumb.
    private void BuildAbilityArc()
    {
        arcVersion = Hero.VisibleVersion;
        AbilityMirror[] shown =
        [
            .. Hero.Abilities
                .Where(ability => ability is { Def: not null, Visible: true } && (!ability.Passive || EmptySlot(ability)))
                .OrderBy(ability => (ability.Def!.IsUltimate, ability.Order))
                .Take(MaxArc),
        ];

        if (shown.Select(ButtonSize).SequenceEqual(abilityButtons.Select(button => button.Rect.Width)))
        {
            foreach (var (button, ability) in abilityButtons.Zip(shown))
                button.Bind(ability);
            return;
        }

        Clear(arcCluster);
        abilityButtons.Clear();
        foreach (var (position, ability) in shown.Index())
        {
            var button = HudAbilityButton.Build(this, arcCluster, ability, ButtonSize(ability, position));
            abilityButtons.Add(button);
            Layout.Register($"ability.{position}", ability.Def!.LocalizedName, button.Rect.PlaceAt(Anchor.BR, AttackX, AttackY));

            // Each "+" reaches towards the next button and must lie above it.
            button.Rect.MoveToBack();
        }
        fitDirty = true;
    }
}
