namespace Kelvo.Client.Tests;

public sealed class PhoneServicesTests : DeviceTest
{
    [Theory]
    [InlineData(28, WifiLockMode.HighPerformance)]
    [InlineData(29, WifiLockMode.LowLatency)]
    public void One_radio_lock_is_held_while_the_game_is_in_the_foreground(int api, WifiLockMode mode)
    {
        Phone.Api = api;
        WifiLowLatency.Boot();
        WifiLowLatency.Apply(true);
        Assert.Equal((true, "вкл, держится"), (Phone.IsHeld, WifiLowLatency.State));

        Device.ReportPause(true);
        Assert.Equal((false, "вкл, игра свёрнута"), (Phone.IsHeld, WifiLowLatency.State));

        Device.ReportPause(false);
        Assert.True(Phone.IsHeld);
        WifiLowLatency.Apply(false);
        Assert.Equal((false, "выкл"), (Phone.IsHeld, WifiLowLatency.State));
        Assert.Equal([mode], Phone.Locks);
    }

    [Fact]
    public void The_link_is_asked_at_most_every_two_seconds()
    {
        Phone.Connection = new WifiConnection(5180, -50, 400);
        Assert.Equal("5 ГГц, -50 дБм, 400 Мбит/с", WifiLowLatency.Link);

        Phone.Connection = new WifiConnection(2412, -127, 1);
        Assert.StartsWith("5 ГГц", WifiLowLatency.Link);
        FrameLoop.Run(2.1f);
        Assert.Equal("Wi-Fi не подключён — режим не действует", WifiLowLatency.Link);
    }

    [Fact]
    public void The_frame_rates_are_those_of_the_display_at_its_present_size_and_each_is_requested_once()
    {
        Phone.Modes.AddRange(
            [new(100, 50, 59.94f, 1), new(100, 50, 90, 2), new(100, 50, 240, 3), new(100, 50, 48, 4), new(200, 100, 144, 5)]);

        Assert.Equal([90, 60], KelvoQuality.FpsOptions);
        KelvoQuality.ApplyFps();
        KelvoQuality.ApplyFps();
        DisplayRefresh.Request(30);
        DisplayRefresh.Request(60);
        Assert.Equal([2, 1], Phone.Requested.Select(mode => mode.Id));
    }

    [Fact]
    public void Only_high_pressure_trims_the_memory_and_not_twice_in_a_row()
    {
        KelvoCrashReport.Boot();
        int TrimsAfter(float seconds, MemoryUsage level)
        {
            FrameLoop.Run(seconds);
            KelvoMemory.OnUsage(level);
            return KelvoCrashReport.BugReportText().Split("уборка памяти").Length - 1;
        }

        Assert.Equal(0, TrimsAfter(0, MemoryUsage.Medium));
        Assert.Equal(1, TrimsAfter(0, MemoryUsage.High));
        Assert.Equal(1, TrimsAfter(10, MemoryUsage.Critical));
        Assert.Equal(2, TrimsAfter(15, MemoryUsage.High));
    }
}
