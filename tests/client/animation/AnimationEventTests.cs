namespace Kelvo.Client.Tests;

public sealed class AnimationEventTests : IDisposable
{
    private const string Manifest = """
        {
          "attachments": [{"name": "attach_hand", "bone": "hand"}],
          "animations": [
            {"name": "cast", "activity": "CAST", "events": [
              {"frame": 3, "class": "AE_CL_CREATE_ANIM_SCOPE_PROP", "keys": {"name": "models/pet.qmdl", "attachment": "attach_hand",
                  "activity": "ACT_KELVO_IDLE"}},
              {"frame": 6, "class": "AE_CL_CREATE_PARTICLE_EFFECT", "keys": {"name": "particles/generic_gameplay/generic_stunned.qpcf",
                  "attach_type": "attach_hand"}},
              {"frame": 6, "class": "AE_CL_PLAYSOUND", "keys": {"name": "heal"}}]}
          ]
        }
        """;

    private readonly SceneObject view;
    private readonly SceneObject hand;
    private readonly KelvoAnimator animator;

    public AnimationEventTests()
    {
        Scenes.Clear(includeKept: true);
        view = Primitives.Create(Primitives.Cube);
        hand = new SceneObject("hand", view);
        var still = new PoseFrames(1, 1, (_, _) => new BonePose(Vector3.Zero, Quaternion.Identity));
        view.Add(new AnimationPlayer([hand], [new AnimationClip("cast", 1, still)]));
        animator = view.Add<KelvoAnimator>();
        animator.Load(Manifest);
        view.Add<KelvoAnimEvents>();
    }

    public void Dispose()
    {
        Scenes.Clear(includeKept: true);
        Resources.ClearOverrides();
        GameData.Unload();
        Screen.SetSize(1920, 1080);
    }

    [Fact]
    public void A_prop_sits_on_its_attachment_and_plays_for_as_long_as_the_clip_runs()
    {
        var models = Resources.Json("FigureModels")!.Clone();
        models.Set("models/prop/pet.qmdl", UnitTemplates.FigureOf("lion_frog")!.Name);
        Resources.Override("FigureModels", System.Text.Encoding.UTF8.GetBytes(models.ToString()));
        GameData.Unload();

        animator.Play("CAST");
        Run(frames: 4, FrameLoop.Run);
        Assert.Equal(Activities.Idle, Assert.Single(hand.Children).GetInChildren<KelvoAnimator>()!.CurrentActivity);

        Run(frames: 8, FrameLoop.Run);
        Assert.Empty(hand.Children);
    }

    [SkippableTheory]
    [InlineData(5, true)]
    [InlineData(-5, false)]
    public void Effects_and_sounds_come_only_from_a_view_on_screen(float ahead, bool shown)
    {
        using var host = OffscreenHost.Open(32, 32);
        new SceneObject("Camera").Add<Camera>();
        view.Position = Vector3.UnitZ * ahead;

        animator.Play("CAST");
        Run(frames: 4, delta => host.Step(delta));

        Assert.Equal((shown, shown), (hand.GetInChildren<ParticleEffect>() is not null, view.GetInChildren<AudioSource>() is not null));
    }

    private static void Run(int frames, Action<float> step)
    {
        for (int i = 0; i < frames; i++)
            step(0.1f);
    }
}
