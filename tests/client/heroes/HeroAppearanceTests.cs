namespace Kelvo.Client.Tests;

public sealed class HeroAppearanceTests : TemplateEffectFixture
{
    private const string Cosmetics = """
        {"knight": {
          "defaults": {"weapon": {"part": "SWORD", "particles": ["sword_glint"]}, "head": {"part": "hat", "particles": ["hat_glint"]}},
          "sets": [{"id": 1, "items": [{"def": 1, "slot": "weapon", "model": "flail", "particles": ["flail_glint"]},
              {"def": 2, "slot": "charm", "model": "ribbon"}, {"def": 3, "slot": "back", "model": "missing"}]}],
          "personas": [{"id": 100, "defaults": {"weapon": {"particles": ["persona_glint"]}}}]
        }}
        """;

    private readonly SceneObject view;
    private readonly SceneObject hand;
    private readonly KelvoAnimator animator;

    static HeroAppearanceTests() => Resources.Provide(path => path switch
    {
        "Cosmetics/flail" => new Template(path, BuildFlail),
        "Cosmetics/ribbon" => new Template(path, root => AddSkin("cloth", root, new SceneObject("Ball", root))),
        _ => null,
    });

    public HeroAppearanceTests()
    {
        Resources.Override(GameData.Folder + "cosmetics", System.Text.Encoding.UTF8.GetBytes(Cosmetics));
        Reload();
        view = new SceneObject("knight");
        hand = new SceneObject("hand", view);
        AddSkin("sword", view, hand);
        animator = view.Add<KelvoAnimator>();
    }

    public override void Dispose()
    {
        Resources.ClearOverrides();
        Reload();
        base.Dispose();
    }

    [Theory]
    [InlineData(0, "sword", "sword_glint hat_glint")]
    [InlineData(1, "flail ribbon", "hat_glint flail_glint")]
    [InlineData(100, "sword", "persona_glint")]
    public void A_look_decides_which_parts_and_effects_are_shown(int appearance, string parts, string effects)
    {
        List<FxHandle> started = [];

        Assert.True(HeroAppearance.Apply(view, "knight", appearance, animator, started));

        Assert.Equal(parts.Split(' '), Scenes.FindAll<SkinnedMeshRenderer>().Select(part => part.Object.Name).Order());
        Assert.Equal(effects.Split(' '), started.Select(effect => Path.GetFileName(effect.Object!.Name)));
    }

    [Fact]
    public void An_item_shares_the_heros_bones_and_adds_its_own_for_later_items_and_attachments()
    {
        HeroAppearance.Apply(view, "knight", 1, animator);
        Wait(0.1f);

        var ball = hand.Find("ball")!;
        Assert.Equal(Vector3.UnitZ, ball.LocalPosition);
        Assert.Equal([hand, ball], view.Find("flail")!.Get<SkinnedMeshRenderer>()!.Bones);
        Assert.Equal([ball], view.Find("ribbon")!.Get<SkinnedMeshRenderer>()!.Bones);
        Assert.NotNull(ball.Find("spike"));
        Assert.Same(ball, animator.Attachment("attach_ball"));
    }

    private static void Reload()
    {
        GameData.Unload();
        GameData.Load();
    }

    private static void BuildFlail(SceneObject root)
    {
        var grip = new SceneObject("HAND", root);
        var ball = new SceneObject("ball", grip) { LocalPosition = Vector3.UnitZ };
        new SceneObject("spike", ball).Add<MeshRenderer>();
        AddSkin("links", root, grip, ball);
        root.Add<CosmeticAttachments>().Entries.Add(("attach_ball", "ball", default, default));
    }

    private static void AddSkin(string name, SceneObject parent, params SceneObject[] bones) =>
        new SceneObject(name, parent).Add(new SkinnedMeshRenderer { Bones = bones });
}
