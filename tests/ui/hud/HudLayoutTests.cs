namespace Kelvo.Ui.Tests;

public sealed class HudLayoutTests : IDisposable
{
    public HudLayoutTests() => Settings.Open(null);

    public void Dispose()
    {
        Settings.Open(null);
        Scenes.Clear();
    }

    [Theory]
    [InlineData(2, "minimap=10,20,3,0.1", "minimap=10,20,2,0.2")]
    [InlineData(2, "a=1,2,3;=1,2,1,1;b=1,x,1,1;c=1,2,1,1,9", "c=1,2,1,1")]
    [InlineData(2, "a=NaN,0,1,1;b=0,Infinity,1,1;c=1e99,0,1,1;attack=1,1,1,1", "attack=1,1,1,1")]
    [InlineData(1, "madstone=0,0,1,1", "madstone=84,0,1,1")]
    [InlineData(0, "items=100,0,1,1;ability.2=5,5,1,1;attack=1,1,1,1;taunt=0,0,1.5,1", "items=140,0,1,1;taunt=-264,0,1.5,1")]
    public void A_stored_layout_is_cleaned_and_brought_up_to_date(int revision, string stored, string expected)
    {
        Settings.SetString(HudLayoutStore.PrefsKey, stored);
        Settings.SetInt(HudLayoutStore.RevKey, revision);

        HudLayoutStore.Save(HudLayoutStore.Load());

        Assert.Equal(expected, Settings.GetString(HudLayoutStore.PrefsKey));
        Assert.Equal(2, Settings.GetInt(HudLayoutStore.RevKey));
    }

    [Fact]
    public void An_element_is_kept_on_screen_without_losing_its_offset_or_those_of_absent_elements()
    {
        const string Stored = "shop=9000,0,1,1;ability.4=5,5,1,1";
        Settings.SetString(HudLayoutStore.PrefsKey, Stored);
        Settings.SetInt(HudLayoutStore.RevKey, 2);
        var space = MobileUi.RootCanvas("Test", 0).Rect;
        var layout = new HudLayout(space);

        var shop = layout.Register("shop", "", MobileUi.Center(MobileUi.Rect(space, "Shop"), 100, 100));
        layout.Save();

        Assert.Equal(space.Area.XMax, layout.Bounds(shop)!.Value.XMax, 0.01f);
        Assert.Equal(Stored, Settings.GetString(HudLayoutStore.PrefsKey));
    }

    [Theory]
    [InlineData(8, 0)]
    [InlineData(60, 1)]
    public void The_solver_never_lets_buttons_touch_and_counts_those_without_a_place(int items, int leastOverflow)
    {
        var solver = new HudRingSolver { Attack = new Vector2(2136, 896), AttackD = 224, Area = new Rect(0, 0, 2340, 1080) };
        var dock = new Rect(540, 830, 1000, 250);
        solver.Rects.Add(dock);
        HudRingSolver.Button[] main = [new(144), new(144), new(144), new(164)];
        HudRingSolver.Button[] others = [new(88), .. Enumerable.Range(0, items).Select(_ => new HudRingSolver.Button(108))];

        solver.Solve(main, others[0], others[1..], passing: []);

        HudRingSolver.Button[] placed = [.. main.Concat(others).Where(button => button.Placed)];
        Assert.All(main, button => Assert.True(button.Placed));
        Assert.Equal(others.Count(button => !button.Placed), solver.Overflow);
        Assert.Equal(leastOverflow, Math.Min(solver.Overflow, 1));
        Assert.All(placed, a => Assert.All(placed.Except([a]),
            b => Assert.True(Vector2.Distance(a.Centre, b.Centre) > (a.D * a.Scale + b.D * b.Scale) / 2)));
        Assert.All(placed, button => Assert.True(solver.Area.Contains(button.Centre) && !dock.Contains(button.Centre)));
    }
}
