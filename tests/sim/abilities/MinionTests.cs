namespace Kelvo.Sim.Tests;

public class MinionTests : KitTest
{
    [Theory]
    [InlineData("techies", "techies_minefield_sign")]
    [InlineData("juggernaut", "juggernaut_healing_ward")]
    public void One_that_goes_without_a_death_takes_its_effects_along(string name, string ability)
    {
        var hero = Hero(name);
        var link = RecordingLink.For(hero);
        Cast(Learn(hero, ability), point: At(100));
        Run(1);
        Unit.All.OfType<Minion>().Single().Object.DestroyNow();
        Run(0.2f);
        Assert.Contains(link.Events, e => e.Kind == SimEventKind.FxRelease);
    }
}
