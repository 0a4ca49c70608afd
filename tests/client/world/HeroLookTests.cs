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
}
