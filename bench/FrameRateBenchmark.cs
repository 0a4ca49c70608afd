namespace Kelvo.Bench;

/// <summary>Whole frames of a ten-hero fight with the time of the GPU, or of the software rasteriser that stands in for it.</summary>
internal sealed class FrameRateBenchmark : Benchmark
{
    private const int FramesToEngage = 120;

    public override string Name => "rate";

    public override string Summary =>
        "frames per second in a fight at 1280 x 720 (budget: 15 on a software rasteriser); --quality low --frames 120 --picture FILE";

    public override void Run(CommandLine options)
    {
        using var host = new GameHost(new HostOptions(1280, 720, Offscreen: true));
        var fight = new Fight(host, seed: 1, options.Choice("quality", KelvoQualityLevel.Low));

        void Frame()
        {
            fight.Advance();
            host.Step();
            Gpu.Finish();
        }

        Console.WriteLine($"device: {Gpu.Name}");
        for (int frame = 0; frame < FramesToEngage; frame++)
            Frame();
        MeasureRate("frame", options.Number("frames", 120), Frame);
        if (options.Text("picture") is { } file)
            host.Screenshot(file);
    }
}
