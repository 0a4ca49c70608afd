using Kelvo.Client.Particles;

namespace Kelvo.Client.Tests;

public sealed class EffectContentTests : ParticleTest
{
    /// <summary>Nobody whose effects rightly stay on the ground, as a web does.</summary>
    private static readonly string[] Brawlers =
        ["axe", "lina", "lion", "pudge", "sniper", "juggernaut", "crystal_maiden", "earthshaker", "nevermore", "tinker"];

    [Fact]
    public void Every_effect_shows_something_and_ends_soon_after_its_release()
    {
        List<string> faults = [];
        foreach (string path in EffectPreview.Paths)
        {
            var preview = new EffectPreview(path);
            var fx = preview.Play(Vector3.Zero);
            bool shown = false;
            for (float age = 0; fx.Live && age < 12; age += Frame)
            {
                if (age >= (preview.ReleaseTime ?? 1))
                    fx.Release();
                ParticleWorld.Tick(Frame);
                shown |= ParticleWorld.LastSystems > 0;
            }

            if (fx.Live || !shown)
            {
                faults.Add($"{path} {(shown ? "does not end" : "shows nothing")}");
                fx.Release(immediate: true);
            }
        }

        Assert.Empty(faults.Concat(Logged));
    }

    [Theory]
    [InlineData(false, 130)]
    [InlineData(true, 410)]
    public void A_rim_lies_at_the_radius_it_is_given_and_has_the_shape_of_its_side(bool hostile, float radius)
    {
        var fx = Play("particles/units/heroes/hero_pudge/pudge_rot.qpcf");
        KelvoFx.SetControlPointValue(fx, 1, new Vector3(radius, 1, radius));
        KelvoFx.SetHostile(fx, hostile);
        Run(0.5f);
        PSystem Layer(string name) => fx.Effect!.Root.Children.First(child => child.Def.Path.EndsWith($"_{name}.qpcf"));

        Assert.All(Layer("line").Live.ToArray(), p => Assert.Equal(radius, p.Pos.AsVector2().Length(), tolerance: 0.1));
        Assert.Equal((hostile, !hostile), (Layer("teeth").Count > 0, Layer("stitches").Count > 0));
    }

    [Theory]
    [InlineData("neutral_fx/tornado_ambient", "line", 0.2f, "tornado_tempest", "far_radius")]
    [InlineData("neutral_fx/satyr_hellcaller", "crest", 0, "satyr_hellcaller_shockwave", "radius_start")]
    [InlineData(
        "units/heroes/hero_crystalmaiden/maiden_freezing_field_explosion", "blast", 0.2f, "crystal_maiden_freezing_field",
        "explosion_radius")]
    public void What_hurts_is_drawn_as_wide_as_it_hurts(string path, string layer, float age, string ability, string radius)
    {
        const float ShapeInItsCell = 0.93f;
        GameData.Load();
        var fx = Play($"particles/{path}.qpcf");
        Run(age + Frame);
        var shape = fx.Effect!.Root.Children.First(child => child.Def.Path.EndsWith($"_{layer}.qpcf"));

        float drawn = shape.Live.ToArray().Max(p => MathF.Abs(p.Pos.X) + ShapeInItsCell * p.Radius);
        Assert.Equal(GameData.Ability(ability)!.Value(radius, 1), drawn, tolerance: 8);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(240)]
    public void A_projectile_flies_at_the_speed_it_is_given(int framesPerSecond)
    {
        var fx = Play("particles/base_attacks/tower_crystal.qpcf");
        KelvoFx.SetControlPointValue(fx, 1, new Vector3(2000, 0, 0));
        KelvoFx.SetControlPointValue(fx, 2, new Vector3(900, 0, 0));
        for (int i = 0; i < framesPerSecond / 2; i++)
            ParticleWorld.Tick(1f / framesPerSecond);

        Assert.Equal(450, fx.Effect!.Root.P[0].Pos.X, tolerance: 1);
    }

    [Fact]
    public void The_tail_of_a_spirit_does_not_reach_back_to_where_it_jumped_from()
    {
        var spirit = new SceneObject("Spirit");
        var fx = KelvoFx.Create("particles/units/heroes/hero_wisp/wisp_guardian.qpcf", Vector3.Zero, parent: spirit);
        Run(0.5f);
        spirit.Position = new Vector3(60, 0, 0);
        Run(0.2f);

        var tail = fx.Effect!.Root.Children.Append(fx.Effect.Root).First(layer => layer.Def.Path.EndsWith("_tail.qpcf"));
        Assert.NotEqual(0, tail.Count);
        Assert.All(tail.Live.ToArray(), p => Assert.InRange(PMath.ToOstra(p.Pos).X, 30, 60.1f));
    }

    [Fact]
    public void Playing_effects_again_makes_no_garbage()
    {
        EffectPreview[] previews = [.. EffectPreview.Paths.Where(path => path.Contains("hero_l")).Select(path => new EffectPreview(path))];
        var playing = new FxHandle[previews.Length];
        long Round()
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int i = 0; i < previews.Length; i++)
                playing[i] = previews[i].Play(Vector3.Zero);
            Run(1);
            Array.ForEach(playing, static fx => fx.Release());
            Run(2);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }

        // Chance decides how far the arrays grow, so a round may still find one too short.
        Assert.Equal(0, Enumerable.Range(0, 8).Min(_ => Round()));
    }

    /// <summary>
    /// The simulation forgets an effect that it expects to end by itself; were that endless, it would stay for the match.
    /// </summary>
    [Fact]
    public void In_a_match_every_effect_exists_and_those_that_are_never_released_end()
    {
        Dictionary<int, (string Path, int On)> unreleased = [];
        HashSet<string> created = [];
        void Follow(SimEvent e)
        {
            if (e.Kind is SimEventKind.FxCreate or SimEventKind.ProjectileLaunch && e.Name is { } name)
                created.Add(name);

            // What the last half minute brought may rightly be playing still.
            if (e.Kind == SimEventKind.FxCreate && GameWorld.Instance!.MatchTime < 90)
            {
                unreleased[e.Id] = (e.Name!, e.Entity);
            }
            else if (e.Kind == SimEventKind.FxRelease)
            {
                unreleased.Remove(e.Id);
            }
        }

        SimEvents.Emitted += Follow;
        PlayBrawls();
        SimEvents.Emitted -= Follow;
        Scenes.Clear();

        // One on each unit may rightly last.
        var forgotten = unreleased.Values.CountBy(effect => effect)
            .Where(count => count.Value > 1)
            .Select(count => count.Key.Path)
            .Distinct();
        List<(string Path, FxHandle Fx)> played = [.. forgotten.Select(path => (path, new EffectPreview(path).Play(Vector3.Zero)))];
        Run(6);

        Assert.NotEmpty(played);
        Assert.DoesNotContain(created, path => !PDef.Exists(path) && !EffectTemplates.Has(path));
        Assert.Empty(played.Where(entry => entry.Fx.Live).Select(entry => Path.GetFileName(entry.Path)).ToList());
    }

    private static void PlayBrawls()
    {
        var match = new WatchedMatch(seed: 1, player: 0, WatchedMatch.LineupWith(seed: 1, Brawlers));
        GameWorld.FixedSeed = 0;
        match.SkipUntil(0);
        match.World.Object.Add<StagedBrawl>();
        match.SkipUntil(120);

        // The camps' auras rightly last as long as the camps.
        foreach (var creep in Unit.All.FindAll(unit => unit is CreepUnit { Team: Team.Neutral, IsAlive: true }))
            creep.Kill(new DamageInfo(null, null, creep.Health, DamageType.Pure));
        match.SkipUntil(123);
    }
}
