using static Kelvo.Ui.MobileUi;

namespace Marvessa;

/// <summary>The bar over everything that says what the benchmark is doing.</summary>
internal sealed class BenchOverlay
{
    private const int SortOrder = 31000;

    private readonly Label status;
    private readonly UiRect cancel;
    private (bool Recording, int Seconds)? shown;

    public BenchOverlay(SceneObject owner, Action cancelled)
    {
        var canvas = RootCanvas("BenchOverlay", SortOrder);
        canvas.Object.SetParent(owner);
        var bar = Pin(Img(canvas.Rect, "Bar", "white", A(Color.Black, 0.65f)).Rect, Anchor.TC, 1240, 76, 0, -16);
        status = Txt(bar, "T", "", 28, Ink, TextAlign.MiddleLeft, Semi);
        Fill(status.Rect, left: 28, right: 250);
        cancel = Pin(Img(bar, "Cancel", "white", A(Color.White, 0.12f), raycast: true).Rect, Anchor.MR, 220, 56, -12);
        Fill(Txt(cancel, "T", "ОТМЕНИТЬ", 24, Gold2, font: Bold).Rect);
        OnClick(cancel, cancelled);
        CanCancel = false;
    }

    public bool CanCancel
    {
        set => cancel.SetActive(value);
    }

    public string Status
    {
        set => status.Text = value;
    }

    public void ShowSkipping(int matchSeconds)
    {
        if (IsNews(recording: false, matchSeconds))
            Status = $"Замер: перемотка матча {BenchReport.Clock(matchSeconds)} / {BenchReport.Clock(KelvoBench.SkipTo)} — не трогай экран";
    }

    public void ShowRecording(int seconds)
    {
        if (IsNews(recording: true, seconds))
            Status = $"Замер: запись {seconds} / {KelvoBench.SampleSec:0} с — не трогай экран";
    }

    private bool IsNews(bool recording, int seconds)
    {
        bool changed = shown != (recording, seconds);
        shown = (recording, seconds);
        return changed;
    }
}
