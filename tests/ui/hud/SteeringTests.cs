namespace Kelvo.Ui.Tests;

/// <summary>A hero who is steered by a held mouse through the running match.</summary>
public sealed class SteeringTests : IDisposable
{
    private const float FrameTime = 0.05f;
    private const int Places = 32;

    public void Dispose() => Scenes.Clear();

    [Fact]
    public void A_mouse_held_still_does_not_turn_the_hero_to_and_fro()
    {
        Scenes.Clear();
        Screen.SetSize(1280, 720);
        Input.ReleaseAll();
        var rig = new WatchedMatch(seed: 1, player: 0).Show(KelvoQualityLevel.Low);
        MobileUi.EnsureEventSystem();
        MobileHud.Create(GameClient.Hero, rig);
        var hero = MatchServer.Players[0].Hero!;
        hero.Object.Get<BotBrain>()!.Enabled = false;
        hero.Orders.autoAcquire = false;

        var random = new Random(1);
        List<int> turns = [];
        for (int place = 0; place < Places; place++)
        {
            var point = KelvoNav.NearestWalkable(new Vector3(random.Next(-60, 60), 0, random.Next(-60, 60)));
            hero.Orders.Stop();
            hero.RestoreFull();
            hero.Teleport(KelvoHeight.Snap(point));
            rig.Recenter();
            Run(0.5f);
            var way = Vector2.Normalize(new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f));
            var mouse = Screen.Size / 2 + 200 * way;
            Input.PostPointer(InputKind.PointerDown, mouse);
            turns.Add(TurnsOf(hero, seconds: 8));
            Input.PostPointer(InputKind.PointerUp, mouse);
        }

        Assert.All(turns, static count => Assert.InRange(count, 0, 3));
    }

    private static int TurnsOf(HeroUnit hero, float seconds)
    {
        const float Glance = 0.25f;
        int turns = 0;
        var heading = hero.Object.Forward;
        for (float time = 0; time < seconds; time += Glance)
        {
            Run(Glance);
            if (Vector3.Dot(heading, hero.Object.Forward) < -0.2f)
                turns++;
            heading = hero.Object.Forward;
        }
        return turns;
    }

    private static void Run(float seconds)
    {
        for (float time = 0; time < seconds; time += FrameTime)
        {
            Input.BeginFrame();
            FrameLoop.Run(FrameTime);
        }
    }
}
