namespace Kelvo.Client.Tests;

public sealed class HeroLookTests : ClientWorldFixture
{
    [SkippableTheory]
    [InlineData(0, null)]
    [InlineData(1, null)]
    [InlineData(0, "models/props_gameplay/pig.qmdl")]
    public void A_hero_is_outlined_and_its_moves_are_heard_whatever_it_wears(int appearance, string? form)
    {
        using var host = OffscreenHost.Open(32, 32);
        new SceneObject("Camera") { Position = new Vector3(0, 1, -5) }.Add<Camera>();

        Send(MyHero() with { Npc = "npc_kelvo_hero_axe", Appearance = appearance, Model = form });
        for (int frame = 0; frame < 3; frame++)
            host.Step(0.05f);

        var hero = ClientWorld.Get(MyId)!;
        var parts = new List<SkinnedMeshRenderer>();
        hero.View!.GetAllInChildren(parts);
        Assert.Equal(
            ["silhouette", "hidden line", "line"],
            parts.Where(part => part.Enabled).Select(part => part.Object.Name).TakeLast(3));
        Assert.True(hero.Anim!.Object.Get<KelvoAnimEvents>()!.Visible);
        Scenes.Clear();
    }

    [Fact]
    public void The_statue_of_a_hero_is_as_large_as_he_is()
    {
        Send(MyHero(), Row(2) with { Npc = HeroNpc });
        Assert.Equal(ClientWorld.Get(MyId)!.View!.LocalScale, ClientWorld.Get(2)!.View!.LocalScale);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_hero_for_whom_there_are_sets_keeps_the_effect_of_its_own(int appearance)
    {
        KelvoQuality.Apply(KelvoQualityLevel.High);

        Send(MyHero() with { Npc = "npc_kelvo_hero_crystal_maiden", Appearance = appearance });

        Assert.NotNull(ClientWorld.Me!.View!.GetInChildren<ParticleEffect>());
    }
}
