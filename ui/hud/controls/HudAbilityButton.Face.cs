using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

// What the button shows of its ability.
public sealed partial class HudAbilityButton
{
    private const float PictureShare = 0.9f;
    private const float LearnSize = 58f;
    private const float ReadyFlashTime = 0.35f;

    private static readonly string[] Tenths = [.. Enumerable.Range(0, 11).Select(tenth => $"{tenth / 10f:0.0}")];

    private Image icon = null!;
    private Image noManaOverlay = null!;
    private Image cooldownOverlay = null!;
    private Image stateRing = null!;
    private Image frame = null!;
    private Image readyFlash = null!;
    private HudLevelArc levelArc = null!;
    private Label cooldownText = null!;
    private Label counterText = null!;
    private Label manaText = null!;
    private UiRect learnButton = null!;
    private float coolingUntil = float.NegativeInfinity;

    /// <summary>What "+" teaches.</summary>
    private AbilityMirror Taught => Slot.Replaced ?? Slot;

    public static HudAbilityButton Build(MobileHud hud, UiRect parent, AbilityMirror slot, float size)
    {
        var root = Ring(parent, "Ability", size, icon: null, rim: "btn_fill").Batched();
        var button = root.Object.Add(new HudAbilityButton
        {
            hud = hud,
            stateRing = StateRing(root),
            icon = RoundIcon(root, size * PictureShare),
            noManaOverlay = Disc(root, "NoMana", "circle", size * PictureShare, NoMana),
            cooldownOverlay = Sweep(Disc(root, "Cd", "circle", size * PictureShare, CdAbility)),
            frame = Disc(root, "Rim", "rim", size),
            levelArc = Fill(MobileUi.Rect(root, "Level")).Add<HudLevelArc>(),
            readyFlash = Disc(root, "Ready", "ring_thin", size),
            cooldownText = Outlined(Overprint(root, "CdT", 54, Color.White, font: Heading)),
            counterText = Pill(root, "Count", new Vector2(46, 34), new Vector2(20 - size / 2), GlassSolid, Gold2),
            manaText = Pill(root, "ManaBg", new Vector2(64, 30), new Vector2(0, 2 - size / 2), MpBg, MpRegen),
        });
        button.BuildLearn(size);
        button.Bind(slot);
        return button;
    }

    private static Label Pill(UiRect root, string name, Vector2 size, Vector2 offset, Color back, Color ink) =>
        Overprint(Center(Img(root, name, "pill_dark", back).Rect, size.X, size.Y, offset.X, offset.Y), "T", 22, ink, shadow: false);

    private static void ShowPill(Label text, bool shown, int value)
    {
        text.Rect.Parent!.SetActive(shown);
        if (shown)
            text.Text = Digits(value);
    }

    private void BuildLearn(float size)
    {
        float side = MathF.Min(size * LearnSize / 150f, LearnSize);
        float offset = size / 2 - 16 * side / LearnSize;
        learnButton = Center(Img(Rect, "Learn", "plus", raycast: true).Rect, side, side, offset, offset);
        OnClick(learnButton, Learn);
        HudLongPressTip.Add(learnButton, "Изучить способность");
    }

    private void Learn()
    {
        GameClient.Send(GameCommand.Learn(Taught.Index));
        KelvoSound.PlayUi("learn");
    }

    private void Redraw()
    {
        bool learned = Slot.Level >= 1;
        float left = Slot.CooldownLeft;
        icon.Color = learned ? Color.White : IconOff;
        cooldownOverlay.FillAmount = learned ? Slot.CooldownFraction : 0f;
        cooldownText.Text = left is > 0f and < 1f ? Tenths[Maths.RoundEven(left * 10f)] : Countdown(left);
        noManaOverlay.Enabled = learned && !Slot.Passive && Slot.Owner.Mana < Slot.ManaCost && left <= 0f;

        int cost = Slot.Passive ? 0 : Maths.RoundEven(Slot.ManaCost);
        ShowPill(manaText, cost > 0, cost);
        ShowPill(counterText, learned && Slot.Counter >= 0, Slot.Counter);

        int total = Slot.Learnable ? Math.Max(0, Slot.Def!.MaxLevelFor(Slot.Owner)) : 0;
        levelArc.Set(total, Math.Clamp(LevelWithScepter, 0, total));
        learnButton.SetActive(Taught.CanLearn);

        frame.Sprite = S(Slot.Passive ? "rim_grey" : "rim");
        ShowState(stateRing, Armed, Slot.Active);
        FlashWhenReady(left);
    }

    private void FlashWhenReady(float cooldownLeft)
    {
        if (cooldownLeft > 0f)
            coolingUntil = Time.Unscaled;

        float progress = (Time.Unscaled - coolingUntil) / ReadyFlashTime;
        readyFlash.Enabled = progress is > 0f and < 1f;
        if (!readyFlash.Enabled)
            return;

        float eased = Curve.EaseOut.Evaluate(progress);
        readyFlash.Rect.SetScale(Maths.Lerp(1f, 1.22f, eased));
        readyFlash.Color = Gold2.WithAlpha(0.9f * (1f - eased));
    }
}
