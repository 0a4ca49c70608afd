using System.Runtime.CompilerServices;

namespace Kelvo.Platform.Tests;

public sealed class SceneTests : PlatformTest
{
    private readonly List<string> calls = [];

    [Fact]
    public void Hooks_run_in_order_and_wait_for_the_first_activation()
    {
        var parent = new SceneObject("parent", active: false);
        var probe = new SceneObject("child", parent).Add(new Probe("a", calls));
        RunFrames();
        Assert.Empty(calls);

        parent.SetActive(true);
        Assert.Equal(["a create", "a enable"], Drain());
        RunFrames();
        Assert.Equal(["a start", "a frame", "a late"], Drain());

        probe.Enabled = false;
        RunFrames();
        probe.Enabled = true;
        RunFrames();
        Assert.Equal(["a disable", "a enable", "a frame", "a late"], Drain());
    }

    [Fact]
    public void A_destroyed_object_is_gone_at_once_and_finishes_at_the_end_of_the_frame()
    {
        var parent = new SceneObject("parent");
        var child = new SceneObject("child", parent);
        var probe = new SceneObject("grandchild", child).Add(new Probe("a", calls));
        Drain();

        child.Destroy();
        child.Destroy();

        Assert.False(Exists(probe));
        Assert.False(Exists((object)probe.Object));
        Assert.Empty(parent.Children);
        Assert.Equal(["a disable"], Drain());
        RunFrames(2);
        Assert.Equal(["a destroy"], Drain());
    }

    [Fact]
    public void Frames_go_by_order_and_then_by_creation()
    {
        var holder = new SceneObject("holder");
        holder.Add(new Probe("last", calls, order: 1000));
        holder.Add(new Probe("b", calls));
        holder.Add(new Probe("c", calls));
        holder.Add(new Probe("first", calls, order: -100));

        RunFrames();

        Assert.Equal(["first frame", "b frame", "c frame", "last frame"], calls.Where(call => call.EndsWith("frame")));
    }

    [Fact]
    public void A_failing_hook_is_logged_with_its_component_and_stops_nobody()
    {
        new SceneObject("broken").Add<Failing>();
        new SceneObject("sound").Add(new Probe("a", calls));

        RunFrames();

        Assert.Contains("a late", calls);
        Assert.Contains("Failing.OnFrame", Assert.Single(Errors));
    }

    [Fact]
    public void Transforms_compose_and_can_keep_their_place_under_a_new_parent()
    {
        var parent = new SceneObject("parent", new Vector3(10f, 0f, 0f), Maths.YawRotation(90f)) { LocalScale = new Vector3(2f) };
        var child = new SceneObject("child", parent) { LocalPosition = Vector3.UnitZ };
        AssertNear(new Vector3(12f, 0f, 0f), child.Position);

        parent.Position = Vector3.Zero;
        child.SetParent(null, keepWorld: true);

        AssertNear(new Vector3(2f, 0f, 0f), child.LocalPosition);
        AssertNear(Vector3.UnitX, child.Forward);
        AssertNear(new Vector3(2f), child.LocalScale);
        Assert.Equal(90f, Maths.YawOf(Maths.LookRotation(new Vector3(3f, 1f, 0f))), 0.01f);
    }

    [Fact]
    public void A_new_scene_leaves_nothing_of_the_old_one_but_what_was_kept()
    {
        var old = LoadSceneWithProbe();
        var kept = new SceneObject("kept");
        kept.KeepAcrossScenes();
        Scenes.Register("second", () => new SceneObject("new").Add(new Probe("new", calls)));
        Drain();

        var load = Scenes.LoadAsync("second");
        load.Completed += () => calls.Add("completed");
        RunFrames(2);
        GC.Collect();

        Assert.Equal(["old disable", "old destroy", "new create", "new enable", "completed", "new start"], calls[3..9]);
        Assert.Equal(["kept", "new"], Scenes.Roots.Select(root => root.Name));
        Assert.False(old.IsAlive);
    }

    [Fact]
    public void Creating_and_destroying_in_a_loop_does_not_grow_memory_even_without_frames()
    {
        static long Churn()
        {
            for (int i = 0; i < 250_000; i++)
            {
                new SceneObject("brief").Add<Failing>().Object.Destroy();
                FrameLoop.FlushStarts();
                FrameLoop.FlushDestroyed();
            }
            return GC.GetTotalMemory(forceFullCollection: true);
        }

        long settled = Churn();
        Assert.InRange(Churn() - settled, long.MinValue, 1_000_000);
    }

    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-4f, $"{actual}");

    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference LoadSceneWithProbe()
    {
        Scenes.Register("first", () => new SceneObject("old").Add(new Probe("old", calls)));
        Scenes.Load("first");
        return new WeakReference(Scenes.Find<Probe>());
    }

    private string[] Drain()
    {
        string[] seen = [.. calls];
        calls.Clear();
        return seen;
    }

    private sealed class Failing : Component
    {
        protected override void OnFrame() => throw new InvalidOperationException("on purpose");
    }

    private sealed class Probe(string name, List<string> calls, int order = 0) : Component
    {
        protected override int FrameOrder => order;

        protected override void OnCreate() => calls.Add($"{name} create");

        protected override void OnEnable() => calls.Add($"{name} enable");

        protected override void OnStart() => calls.Add($"{name} start");

        protected override void OnFrame() => calls.Add($"{name} frame");

        protected override void OnLateFrame() => calls.Add($"{name} late");

        protected override void OnDisable() => calls.Add($"{name} disable");

        protected override void OnDestroy() => calls.Add($"{name} destroy");
    }
}
