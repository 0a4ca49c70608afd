namespace Kelvo.Client.Tests;

public sealed class MapObjectViewTests : ClientWorldFixture
{
    [Theory]
    [InlineData(MapObjectKind.Watcher, Watcher.Neutral, Watcher.Destroyed)]
    [InlineData(MapObjectKind.WisdomShrine, WisdomShrine.Charged, WisdomShrine.Empty)]
    public void What_refuses_for_now_is_darker_than_what_can_be_used(MapObjectKind kind, int usable, int spent)
    {
        var model = new SceneObject("Model").Add(new MeshRenderer());
        var view = model.Object.Add(new KelvoMapObjectView());
        view.Init(kind);

        Assert.True(TintIn(usable) > TintIn(spent));

        float TintIn(int state)
        {
            view.Apply(state, level: 0, Team.None, progress: 0);
            var block = new MaterialBlock();
            model.GetBlock(block);
            return block.GetVector("_ObjectTint").X;
        }
    }
}
