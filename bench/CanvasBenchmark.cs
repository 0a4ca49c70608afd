/*
 * Builds a canvas with a grid of item cards and a clock, then times changes of different reach,
 * each followed by a refresh of the canvases. Beside the time, each case tells how often the large
 * canvas was rebuilt, which shows whether a small change stays small. With the draw option the
 * canvas is finally rendered offscreen to find the price of its pixels.
 */
namespace Kelvo.Bench;

/// <summary>The CPU time of the interface: at rest, with one text changing, and with everything moving.</summary>
internal sealed class CanvasBenchmark : Benchmark
{
    /// <summary>
    /// Each card is a panel, an icon, a coin and a price, so 125 cards make the 500 elements of the
    /// summary.
    /// </summary>
    private const int Cards = 125;
    private const int Frames = 2000;

    public override string Name => "canvas";

    public override string Summary =>
        "a canvas of 500 elements: no rebuild and no garbage while unchanged (--draw: also rendered at 1280 x 720)";

    public override void Run(CommandLine options)
    {
        var canvas = MobileUi.RootCanvas("Bench", 0);
        var grid = MobileUi.Fill(MobileUi.Rect(canvas.Rect, "Grid")).Object.Add(new GridLayout { CellSize = new Vector2(130, 110) }).Rect;
        var icons = Resources.List("Items");
        var prices = Enumerable.Range(0, Cards).Select(i => BuildCard(grid, Resources.Load<Sprite>(icons[i % icons.Count]), i)).ToList();
        var clock = MobileUi.Txt(canvas.Rect, "Clock", "", 40, MobileUi.Ink, shadow: true);
        // The clock gets a canvas of its own, so that changing it can be compared with changing a
        // price inside the large one.
        MobileUi.OwnCanvas(clock.Rect);
        // Two texts take turns, so that each run brings a real change; setting the same text again
        // might cost nothing.
        string[] texts = ["12:34", "12:35"];
        int frame = 0;

        Case("unchanged", () => { });
        Case("one text in a part of its own", () => clock.Text = texts[frame++ % 2]);
        Case("one text in the large part", () => prices[0].Text = texts[frame++ % 2]);
        Case("everything moving", () => grid.Position = new Vector2(frame++ % 2));
        Figure("draws", canvas.DrawCalls, "");
        if (options.Has("draw"))
            MeasureDrawing(canvas);

        void Case(string name, Action change)
        {
            // The combined delegate calls its parts in order: first the change, then the refresh
            // that has to deal with it.
            var work = change + Canvases.Refresh;
            WarmUp(work, 0.7);
            // Read after the warm-up, whose rebuilds would otherwise be counted too.
            int before = canvas.Rebuilds;
            Measure(name, Frames, work);
            Figure($"{name}, rebuilds of the large part", (canvas.Rebuilds - before) / (double)Frames, "per frame");
        }
    }

    /// <summary>The processor time of all threads, which on a software rasteriser is the price of the pixels.</summary>
    private static void MeasureDrawing(Canvas canvas)
    {
        const int Pictures = 30;
        using var host = new GameHost(new HostOptions(1280, 720, Offscreen: true));
        MobileUi.Fill(MobileUi.Panel(canvas.Rect, "Sheet", "panel_solid").Rect).MoveToBack();
        // One picture ahead of the measurement, so that the costs of the first one stay out of the
        // mean.
        host.Capture();
        var before = Environment.CpuUsage.TotalTime;
        for (int i = 0; i < Pictures; i++)
            host.Capture();
        Figure("drawn on a full sheet, all threads", (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / Pictures, "ms");
    }

    private static Label BuildCard(UiRect grid, Sprite? icon, int number)
    {
        var card = MobileUi.Panel(grid, "Card", "card").Rect;
        MobileUi.Pos(MobileUi.Img(card, "Icon", icon).Rect, 10, 6, 110, 70);
        MobileUi.Pos(MobileUi.Img(card, "Coin", "coin").Rect, 8, 80, 24, 24);
        var price = MobileUi.Txt(card, "Price", MobileUi.Num(1000 + 25 * number), 23, MobileUi.Gold, shadow: true);
        MobileUi.Pos(price.Rect, 32, 76, 96, 32);
        return price;
    }
}
