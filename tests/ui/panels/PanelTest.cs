namespace Kelvo.Ui.Tests;

/// <summary>The HUD of a match that stands still. Commands are collected instead of executed; tests change the hero by hand.</summary>
public abstract class PanelTest : ICommandSink, IDisposable
{
    private readonly int errorsBefore = Log.ErrorCount;
    private readonly PointerRouter pointer = new();

    protected PanelTest()
    {
        Scenes.Clear();
        Screen.SetSize(1280, 720);
        var rig = new WatchedMatch(seed: 1, player: 0).Show(KelvoQualityLevel.Low);
        GameWorld.Instance!.Hold = true;
        GameClient.Sink = this;
        Input.ReleaseAll();
        Hud = MobileHud.Create(GameClient.Hero, rig);
        Sync();
    }

    protected static HeroUnit Hero => MatchServer.Players[0].Hero!;

    protected MobileHud Hud { get; }

    protected List<GameCommand> Sent { get; } = [];

    public void Submit(GameCommand command) => Sent.Add(command);

    public virtual void Dispose()
    {
        GC.SuppressFinalize(this);
        Scenes.Clear();
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);
    }

    /// <summary>Brings the hero's state to the mirrors and runs the HUD.</summary>
    protected static void Sync()
    {
        MatchServer.Publish();
        Frame(0);
        Frame(0);
    }

    protected static void Frame(float seconds)
    {
        Input.BeginFrame();
        FrameLoop.Run(seconds);
    }

    protected static void GiveItem(string name)
    {
        Hero.AddGold(ItemDef.Get(name)!.Cost);
        Assert.True(Hero.Items.Buy(ItemDef.Get(name)));
        Sync();
    }

    protected static string TextOf(UiRect element) => element.Object.GetInChildren<Label>()!.Text;

    /// <summary>The element at a path below the HUD's safe area.</summary>
    protected UiRect At(string path) => Hud.Root.Find(path) ?? throw new ArgumentException($"There is no element \"{path}\".");

    protected void Tap(UiRect element, Action? whilePressed = null)
    {
        var point = Reach.PointOn(element);
        pointer.Press(0, point);
        whilePressed?.Invoke();
        pointer.Release(0, point);
    }
}
