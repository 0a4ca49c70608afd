namespace Kelvo.Bench;

/// <summary>The CPU time of the interface: at rest, with one text changing, and with everything moving.</summary>
internal sealed class CanvasBenchmark : Benchmark
{
    private const int Cards = 125;
    private const int Frames = 2000;

    public override string Name => "canvas";

    public override string Summary => "a canvas of 500 elements: no rebuild and no garbage while unchanged, one text rebuilds only its own part";

    public override void Run(CommandLine options)
    {
        var canvas = MobileUi.RootCanvas("Bench", 0);
        var grid = MobileUi.Fill(MobileUi.Rect(canvas.Rect, "Grid")).Object.Add(new GridLayout { CellSize = new Vector2(130, 110) }).Rect;
        var icons = Resources.List("Items");
        var prices = Enumerable.Range(0, Cards).Select(i => BuildCard(grid, Resources.Load<Sprite>(icons[i % icons.Count]), i)).ToList();
        var clock = MobileUi.Txt(canvas.Rect, "Clock", "", 40, MobileUi.Ink, shadow: true);
        MobileUi.OwnCanvas(clock.Rect);
        string[] texts = ["12:34", "12:35"];
        var frame = 0;

        Case("unchanged", () => { });
        Case("one text in a part of its own", () => clock.Text = texts[frame++ % 2]);
        Case("one text in the large part", () => prices[0].Text = texts[frame++ % 2]);
        Case("everything moving", () => grid.Position = new Vector2(frame++ % 2));
        Figure("draws", canvas.DrawCalls, "");

        void Case(string name, Action change)
        {
            var work = change + Canvases.Refresh;
            WarmUp(work, 0.7);
            var before = canvas.Rebuilds;
            Measure(name, Frames, work);
            Figure($"{name}, rebuilds of the large part", (canvas.Rebuilds - before) / (double)Frames, "per frame");
        }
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
