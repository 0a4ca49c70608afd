namespace Kelvo.Ui.Tests;

/// <summary>The menu with a service whose answers the test decides.</summary>
public abstract class OnlineTest : MenuTest, IAsyncLifetime
{
    protected FakeService Service { get; private set; } = null!;

    public Task InitializeAsync()
    {
        Service = new FakeService();
        return Task.CompletedTask;
    }

    public Task DisposeAsync()
    {
        Service.Dispose();
        return Task.CompletedTask;
    }

    /// <summary>Runs frames so short that no time-out of the game can come before the network has answered.</summary>
    protected static void Until(Func<bool> condition)
    {
        for (double end = Clock.Seconds + 60; !condition(); Thread.Sleep(2))
        {
            Assert.True(Clock.Seconds < end, "Waited in vain.");
            Input.BeginFrame();
            FrameLoop.Run(0.001f);
        }
    }

    protected void Type(string field, string text)
    {
        Tap(field);
        Input.PostText(text);
        Run(0.5f);
    }

    /// <summary>Has a matchmaking route send the game to that room.</summary>
    protected void SendTo(LocalRoom room, string route, string? lobbyCode = null)
    {
        string ticket = Convert.ToBase64String(room.Ticket("Аня", lobbyCode));
        Service.Answer(route, 200, $$"""{"host": "127.0.0.1", "port": {{room.Port}}, "ticket": "{{ticket}}"}""");
    }
}
