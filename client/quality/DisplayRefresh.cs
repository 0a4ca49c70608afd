namespace Kelvo.Client;

/// <summary>A handheld's display runs faster than 60 Hz only when it is asked to. This finds the rates it has, and asks.</summary>
public static class DisplayRefresh
{
    public const int UsualHz = 60;

    private static (DeviceServices Device, int[] Rates)? detected;
    private static (DeviceServices Device, int Hz)? requested;

    /// <summary>Whole hertz at the present resolution, highest first; never empty.</summary>
    public static int[] Rates
    {
        get
        {
            if (detected?.Device != Device.Services)
                detected = (Device.Services, Detect());
            return detected.Value.Rates;
        }
    }

    /// <summary>Asks once for the fastest mode that is not faster than this.</summary>
    public static void Request(int hz)
    {
        if (requested == (Device.Services, hz))
            return;

        requested = (Device.Services, hz);
        DeviceQuery.Try("[DisplayRefresh] режим экрана: ", () => Switch(hz));
    }

    private static int[] Detect()
    {
        List<DisplayMode> modes = [];
        DeviceQuery.Try("[DisplayRefresh] режимы экрана: ", () =>
        {
            if (Device.Services.CurrentMode is { } current)
                modes.Add(current);
            modes.AddRange(ModesOfThisSize());
        });
        var rates = modes.Select(mode => Maths.RoundEven(mode.RefreshRate)).Where(rate => rate >= UsualHz);
        return [.. rates.Distinct().OrderDescending().DefaultIfEmpty(UsualHz)];
    }

    private static void Switch(int hz)
    {
        if (ModesOfThisSize().Where(mode => mode.RefreshRate <= hz + 1).ToList() is not [_, ..] slowEnough)
            return;

        var best = slowEnough.MaxBy(mode => mode.RefreshRate);
        Device.Services.RequestMode(best);
        Log.Info($"[DisplayRefresh] режим экрана {best.Width}×{best.Height} {best.RefreshRate:0} Гц (просили {hz})");
    }

    private static IEnumerable<DisplayMode> ModesOfThisSize() => Device.Services.CurrentMode is { } current
        ? Device.Services.SupportedModes.Where(mode => mode.Width == current.Width && mode.Height == current.Height)
        : [];
}
