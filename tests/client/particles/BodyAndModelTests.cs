using Kelvo.Client.Particles;

namespace Kelvo.Client.Tests;

/// <summary>Effects that hold on to something or wear a model.</summary>
public sealed class BodyAndModelTests : ParticleTest
{
    [Fact]
    public void A_cord_sags_between_its_ends_and_goes_with_them()
    {
        var fx = Play("particles/units/heroes/hero_lion/lion_spell_mana_drain.qpcf");
        KelvoFx.SetControlPointValue(fx, 1, new Vector3(400, 0, 0));
        Run(0.5f);
        KelvoFx.SetControlPointValue(fx, 1, new Vector3(0, 500, 0));
        Run(2);

        var links = LayerOf(fx, "cord").Live.ToArray();
        Assert.Equal(0, links[0].Pos.Length(), tolerance: 1);
        Assert.Equal(500, links[^1].Pos.Y, tolerance: 1);
        Assert.InRange(links[links.Length / 2].Pos.Z, -80, -1);
        Assert.All(links, link => Assert.InRange(link.Pos.X, -30, 30));
    }

    [Fact]
    public void Particles_on_a_snapshot_go_with_the_bones_of_their_unit()
    {
        var unit = new SceneObject("Hero");
        Figure.Load("axe")!.Build(unit, []);
        var body = ParticleEntity.Of(unit)!;
        var fx = KelvoFx.Create("particles/items_fx/black_king_bar_avatar.qpcf", Vector3.Zero, parent: unit, owner: body);
        Run(0.3f);
        var glints = LayerOf(fx, "glints");
        var before = glints.P[0].Pos;

        body.Bone("hand_l")!.Position += Vector3.UnitY;
        Run(Frame);

        Assert.Equal(1 / PMath.UnitToMeter, glints.P[0].Pos.Z - before.Z, tolerance: 0.1);
    }

    [Fact]
    public void Animated_models_are_worn_again_by_later_particles()
    {
        string path = Define(Burst, Decay, """
            "m_Renderers": [{"_class": "C_OP_RenderModels", "m_bAnimated": true, "m_ModelList": [{"m_model": "models/figures/axe"}]}]
            """);
        int Worn() => Scenes.FindAll<PAnimatedModel>().Count(model => model.Object.ActiveSelf);

        Play(path);
        Run(0.5f);
        var first = Scenes.FindAll<PAnimatedModel>().ToHashSet();
        Assert.Equal(3, Worn());
        Run(1);
        Assert.Equal(0, Worn());
        Play(path);
        Run(0.5f);
        Assert.Equal(first, [.. Scenes.FindAll<PAnimatedModel>()]);
    }

    private static PSystem LayerOf(FxHandle fx, string name) =>
        fx.Effect!.Root.Children.Append(fx.Effect.Root).First(layer => layer.Def.Path.EndsWith($"_{name}.qpcf"));
}
