using static Kelvo.Ui.HudWidgets;
using static Kelvo.Ui.MobileUi;

namespace Kelvo.Ui;

/// <summary>How much of its button a boss's face fills, and how it is greyed out while the boss is dead.</summary>
internal readonly record struct BossTimerLook(float FaceShare, float DeadBrightness, Color DeadWash);

/// <summary>One boss's round icon: in colour while it lives, else grey inside a ring that counts down.</summary>
internal sealed class HudBossTimer
{
    private const float Size = 92f;
    private const float MaybeBrightness = 0.6f;

    // The face pops when the boss is back: from small to large, and then to its own size.
    private const float PopSmall = 0.8f;
    private const float PopLarge = 1.2f;
    private const float PopPeakAt = 0.2f;
    private const float PopEndAt = 0.5f;

    private readonly Image glow;
    private readonly Image face;
    private readonly Image ring;
    private readonly Label caption;
    private readonly Material? deadFilter;
    private readonly Material? maybeFilter = Filter(MaybeBrightness, Color.Hex(0xfffbea));
    private BossStatus shownStatus;
    private int? shownSeconds;
    private float? poppedAt;

    public HudBossTimer(UiRect parent, string name, BossTimerLook look, Action tapped)
    {
        Rect = Ring(parent, name, Size, icon: null);
        MenuPress.On(OnClick(Rect, tapped));
        glow = Disc(Rect, "Glow", "glow", 0.86f * Size);
        Disc(Rect, "Hole", "circle", 0.68f * Size, Scrim.WithAlpha(0.75f));
        face = Img(Rect, "Icon");
        face.KeepAspect = true;
        Center(face.Rect, look.FaceShare * Size, look.FaceShare * Size);
        ring = Filled(Disc(Rect, "Ring", "ring_thin", 0.82f * Size), FillMethod.Radial360);
        caption = Outlined(Caption(Rect, "", Size, Color.White));
        caption.Size = 24;
        deadFilter = Filter(look.DeadBrightness, look.DeadWash);
        Rect.SetActive(false);
    }

    public UiRect Rect { get; }

    public static int SecondsLeft(BossState state) => Math.Max(0, Maths.Ceil(state.Until - GameClient.MatchTime));

    public void Show(BossState state, Sprite? icon)
    {
        face.Sprite = icon;
        if (state.Status != shownStatus)
            ShowStatus(state.Status);
        if (state.Status is not (BossStatus.None or BossStatus.Alive))
            CountDown(state);
        if (poppedAt is { } start)
            Pop(Time.Unscaled - start);
    }

    private static Material? Filter(float brightness, Color wash)
    {
        if (Shader.Find("Kelvo/LumaroUI") is not { } shader)
            return null;

        var material = new Material(shader);
        material.SetFloat("_Saturation", 0);
        material.SetFloat("_Brightness", brightness);
        material.SetFloat("_Contrast", 1.04f);
        material.SetColor("_Wash", wash);
        return material;
    }

    private void ShowStatus(BossStatus status)
    {
        if (status == BossStatus.Alive && shownStatus != BossStatus.None)
            poppedAt = Time.Unscaled;
        shownStatus = status;
        shownSeconds = null;
        Rect.SetActive(status != BossStatus.None);
        ring.Enabled = status != BossStatus.Alive;
        caption.Text = "";
        if (status == BossStatus.Alive)
            Paint(null, Lumaro.BossAliveGlow, Color.White);
        else if (status == BossStatus.MaybeAlive)
            Paint(maybeFilter, Lumaro.BossMaybeGlow, Lumaro.BossMaybeRing);
        else
            Paint(deadFilter, Lumaro.BossDeadGlow, Lumaro.BossDeadRing);
    }

    private void Paint(Material? filter, Color behind, Color countdown)
    {
        face.Material = filter;
        glow.Color = behind;
        ring.Color = countdown;
    }

    private void CountDown(BossState state)
    {
        int seconds = SecondsLeft(state);
        if (seconds == shownSeconds)
            return;

        shownSeconds = seconds;
        var clock = MinutesAndSeconds(seconds);
        caption.Print(state.Status == BossStatus.MaybeAlive ? Draft.Of($"≤{clock}") : clock);
        ring.FillAmount = Share(state.Until - GameClient.MatchTime, state.Until - state.From);
    }

    private void Pop(float age)
    {
        face.Rect.SetScale(age < PopPeakAt
            ? Maths.Lerp(PopSmall, PopLarge, age / PopPeakAt)
            : Maths.Lerp(PopLarge, 1, Maths.InverseLerp(PopPeakAt, PopEndAt, age)));
        if (age >= PopEndAt)
            poppedAt = null;
    }
}
