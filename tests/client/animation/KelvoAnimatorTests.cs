namespace Kelvo.Client.Tests;

public sealed class KelvoAnimatorTests : IDisposable
{
    private const string Manifest = """
        {
          "attachments": [{"name": "plain", "bone": "HAND"}, {"name": "tip", "bone": "hand", "origin": [100, 0, 0]},
              {"name": "lost", "bone": "tail"}],
          "masks": {"wave": ["hand"], "orbit": ["hand"]},
          "animations": [
            {"name": "run", "activity": "RUN", "looping": true, "events": [{"frame": 29, "class": "late"}, {"frame": 1, "class": "early"}]},
            {"name": "limp", "activity": "RUN", "looping": true, "weight": 3, "modifiers": ["injured", "anim"]},
            {"name": "hit", "activity": "HIT", "events": [{"frame": 6, "class": "swing"}, {"frame": 24, "class": "impact"}]},
            {"name": "stab", "activity": "HIT", "weight": 3},
            {"name": "roar", "activity": "ROAR", "events": [{"frame": 15, "class": "sound"}]},
            {"name": "wave", "activity": "WAVE"},
            {"name": "orbit", "activity": "ACT_KELVO_CONSTANT_LAYER"},
            {"name": "absent", "activity": "ABSENT"}
          ]
        }
        """;

    private static readonly string[] ClipNames = ["run", "limp", "hit", "stab", "roar", "wave", "orbit"];

    private readonly List<string> events = [];
    private readonly SceneObject hand;
    private readonly AnimationPlayer player;
    private readonly KelvoAnimator animator;

    public KelvoAnimatorTests()
    {
        GameData.Load();
        var view = new SceneObject("View");
        hand = new SceneObject("hand", view);
        var still = new PoseFrames(1, 1, (_, _) => new BonePose(Vector3.Zero, Quaternion.Identity));
        player = view.Add(new AnimationPlayer([hand], ClipNames.Select(name => new AnimationClip(name, 1, still))));
        animator = view.Add<KelvoAnimator>();
        animator.Load(Manifest);
        animator.OnAnimEvent += (eventClass, _) => events.Add(eventClass);
    }

    public void Dispose() => Scenes.Clear();

    [Theory]
    [InlineData(false, "RUN", null, -1, "run")]
    [InlineData(false, "RUN", "injured", -1, "limp")]
    [InlineData(true, "RUN", "haste", 1, "run")]
    [InlineData(true, "HIT", null, 7, "stab")]
    [InlineData(true, "HIT", null, 8, "hit")]
    [InlineData(false, "ABSENT", null, -1, null)]
    public void The_variant_follows_modifiers_and_seed(bool exact, string activity, string? modifier, int seed, string? clip)
    {
        animator.Load(Json.Parse(Manifest).Set("modifiersExact", exact).ToString());

        animator.Play(activity, 1, modifier is null ? null : [modifier], seed);

        Assert.Equal(clip, animator.CurrentClip);
    }

    [Fact]
    public void A_loop_raises_every_event_in_every_cycle_also_when_one_frame_passes_the_last_event_and_the_wrap()
    {
        animator.Play("RUN");

        Run(9, 0.3f);

        Assert.Equal(["early", "late", "early", "late", "early"], events);
    }

    [Fact]
    public void Continuing_keeps_the_time_and_skips_the_events_before_it()
    {
        animator.Load(Json.Parse(Manifest).Set("modifiersExact", true).ToString());
        animator.Play("ROAR");
        Run(3, 0.1f);

        animator.Continue("HIT", 2, null, 0);

        Assert.Equal(0.35f, animator.CurrentRemaining, 0.001f);
        Run(10, 0.1f);
        Assert.Equal(["impact"], events);
    }

    [Fact]
    public void A_full_gesture_plays_over_the_base_and_leaves_it_running()
    {
        animator.Play("RUN", 1, ["injured"]);
        Assert.False(animator.GestureFull("RUN"));
        Assert.True(animator.GestureFull("ROAR"));

        Run(12, 0.1f);

        Assert.Equal(["sound"], events);
        Assert.Equal((false, 0, true), (player["roar"]!.Enabled, player["roar"]!.Layer, player["limp"]!.Enabled));
    }

    [Fact]
    public void A_gesture_that_becomes_the_base_clip_is_not_stopped_when_the_gesture_would_have_ended()
    {
        animator.Play("RUN");
        animator.GestureFull("ROAR");
        Run(9, 0.1f);

        animator.Play("ROAR");
        Run(5, 0.1f);

        Assert.Equal((true, 1f, 0), (player["roar"]!.Enabled, player["roar"]!.Weight, player["roar"]!.Layer));
        Assert.False(player["run"]!.Enabled);
    }

    [Fact]
    public void Masked_clips_are_gestures_or_the_constant_layer_which_stays_off_once_switched_off()
    {
        Assert.True(!animator.Has("WAVE") && animator.Gesture("WAVE", 2));
        Assert.Equal(1, player["orbit"]!.Weight);

        animator.ConstantLayer = false;
        Run(6, 0.1f);
        Assert.Equal((0f, false), (player["orbit"]!.Weight, player["wave"]!.Enabled));

        animator.ConstantLayer = true;
        Assert.Equal(1, player["orbit"]!.Weight);
    }

    [Fact]
    public void Attachments_are_bones_or_mirrored_offsets_from_them()
    {
        Assert.Same(hand, animator.Attachment("plain"));
        Assert.Equal(new Vector3(-2.54f, 0, 0), animator.Attachment("tip")!.Position);
        Assert.Null(animator.Attachment("lost"));
        Assert.Null(animator.Attachment("gift"));

        animator.AddWearableAttachment("gift", "hand", Vector3.UnitY, Vector3.Zero);

        Assert.True(animator.IsAttachment(animator.Attachment("gift")));
    }

    private static void Run(int frames, float delta)
    {
        for (int i = 0; i < frames; i++)
            FrameLoop.Run(delta);
    }
}
