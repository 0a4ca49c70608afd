namespace Kelvo.Client.Tests;

public sealed class SoundscapeTests : IDisposable
{
    public SoundscapeTests()
    {
        Scenes.Clear(includeKept: true);
        new SceneObject("camera", new Vector3(0f, 30f, 0f), Maths.Euler(60f, 0f, 0f)).Add<Camera>();
        KelvoSound.Prepare();
    }

    public void Dispose()
    {
        VisionMap.DayOverride = null;
        Scenes.Clear(includeKept: true);
    }

    [Fact]
    public void Day_and_night_cross_at_dusk_and_a_damaged_entry_costs_only_itself()
    {
        Play("""
            {
              "default_day": { "fadetime": 4,
                "loops": [{ "wave": "burn__loop", "volume": "loud" }, { "wave": "wind__loop", "volume": 1 }] },
              "default_night": { "fadetime": 4, "loops": [{ "wave": "pool__loop", "volume": 1 }], "random": [{ "waves": [] }] }
            }
            """);
        VisionMap.DayOverride = true;
        Run(5);
        var day = Assert.Single(Sources("loop"));
        Assert.Equal(("loop wind__loop", 1), (day.Object.Name, day.Volume));

        VisionMap.DayOverride = false;
        Run(2);
        Assert.Equal(2, Sources("loop").Count(source => source.Volume is > 0.45f and < 0.55f));

        Run(3);
        Assert.True(day.Paused);
    }

    [Fact]
    public void A_source_that_is_used_again_has_the_volume_of_its_new_sound()
    {
        Play("""
            { "default_day": { "fadetime": 0, "loops": [], "random": [
                { "waves": ["ui_click"], "time": [2, 2], "volume": [1, 1] },
                { "waves": ["ui_tab"], "time": [6, 6], "volume": [0.25, 0.25] }] } }
            """);
        HashSet<(string, float)> heard = [];
        for (int second = 0; second < 20; second++)
        {
            FrameLoop.Run(1);
            heard.UnionWith(Sources("random").Select(source => (source.Clip!.Name, source.Volume)));
        }

        Assert.Equal([("Sounds/ui_click", 1), ("Sounds/ui_tab", 0.25f)], heard.Order());
    }

    [Theory]
    [InlineData(75, 36, 0.9988)]
    [InlineData(75, 2024.4, 0.1)]
    [InlineData(75, 30366, 0.005)]
    [InlineData(75, 90000, 0.001)]
    [InlineData(0, 90000, 0.9997)]
    public void Gain_falls_with_distance_but_never_to_nothing(float decibels, float units, double gain) =>
        Assert.Equal(gain, SoundLevel.Gain(new Vector3(KelvoUnits.U(units), 0, 0), decibels, Vector3.Zero), tolerance: 0.0002);

    private static void Play(string soundscapes) => new SceneObject("scape").Add<KelvoSoundscape>().Choose(Json.Parse(soundscapes), null);

    private static List<AudioSource> Sources(string name) =>
        [.. Scenes.FindAll<AudioSource>().Where(source => source.Object.Name.StartsWith(name))];

    private static void Run(float seconds)
    {
        for (int frame = 0; frame < seconds * 20; frame++)
            FrameLoop.Run(0.05f);
    }
}
