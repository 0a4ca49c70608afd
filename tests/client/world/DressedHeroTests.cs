namespace Kelvo.Client.Tests;

public sealed class DressedHeroTests : ClientWorldFixture
{
    [SkippableTheory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_hero_is_outlined_and_its_moves_are_heard_whatever_it_wears(int appearance)
    {
        using var host = OffscreenHost.Open(32, 32);
        new SceneObject("Camera") { Position = new Vector3(0, 1, -5) }.Add<Camera>();

        Send(MyHero() with { Npc = "npc_kelvo_hero_axe", Appearance = appearance });
        for (int frame = 0; frame < 3; frame++)
            host.Step(0.05f);

        var view = ClientWorld.Get(MyId)!.View!;
        var drawn = new List<SkinnedMeshRenderer>();
        view.GetAllInChildren(drawn);
        Assert.Equal(["silhouette", "over effects", "own line"], drawn.Select(part => part.Object.Name).TakeLast(3));
        Assert.True(view.Get<KelvoAnimEvents>()!.Visible);
        Scenes.Clear();
    }
}
