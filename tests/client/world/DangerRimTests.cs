using Kelvo.Client.Particles;

namespace Kelvo.Client.Tests;

/// <summary>What a player is shown of the lasting spells of either side, from the cast to the particles, on the lowest quality.</summary>
public sealed class DangerRimTests : IDisposable
{
    private const int Ally = 1;
    private const int Enemy = 5;

    /// <summary>In the river, away from every tower; in metres.</summary>
    private static readonly Vector3 Spot = Vector3.Zero;

    private readonly int errorsBefore = Log.ErrorCount;
    private readonly HeroUnit watcher;

    public DangerRimTests()
    {
        Scenes.Clear();
        var match = new WatchedMatch(seed: 1, player: 0, hero: "npc_kelvo_hero_lina");
        foreach (var player in MatchServer.Players)
            player.Hero!.Object.Get<BotBrain>()!.Enabled = false;
        match.Show(KelvoQualityLevel.Low);
        watcher = PlaceHero(0, 0);
    }

    /// <summary>An ability, the effect that it leaves, and the layer of that effect which tells of danger.</summary>
    public static TheoryData<string, string, string> Spells => new()
    {
        { "broodmother_spin_web", "broodmother_web", "teeth" },
        { "broodmother_sticky_snare", "broodmother_scepter_sticky_snare", "barbs" },
        { "invoker_ice_wall", "invoker_ice_wall", "teeth" },
        { "invoker_chaos_meteor", "invoker_chaos_meteor_fly", "teeth" },
        { "invoker_chaos_meteor", "invoker_chaos_meteor", "teeth" },
        { "invoker_chaos_meteor", "invoker_chaos_meteor", "floor" },
        { "techies_sticky_bomb", "techies_bomb_ambient", "teeth" },
        { "techies_land_mines", "techies_land_mine_ambient", "teeth" },
    };

    public void Dispose()
    {
        Scenes.Clear();
        GameWorld.FixedSeed = 0;
        Assert.True(Log.ErrorCount == errorsBefore, Log.LastError);
    }

    [Theory]
    [MemberData(nameof(Spells))]
    public void An_enemys_spell_is_marked_as_dangerous(string ability, string effect, string mark)
    {
        Cast(PlaceHero(Enemy, 200), ability);
        Assert.True(Shows(Await(effect), mark));
    }

    [Theory]
    [MemberData(nameof(Spells))]
    public void An_allys_spell_is_shown_without_the_mark(string ability, string effect, string mark)
    {
        Cast(PlaceHero(Ally, 200), ability);
        Assert.False(Shows(Await(effect), mark));
    }

    [Fact]
    public void A_spell_that_an_enemy_borrowed_from_the_own_side_is_marked_as_dangerous()
    {
        var thief = PlaceHero(Enemy, -400);
        thief.AddModifier(new MorphlingReplicateForm(thief, watcher, []), thief, null, -1);
        Cast(thief, "lina_light_strike_array");

        Assert.True(Shows(Await("lina_spell_light_strike_array"), "teeth"));
    }

    [Theory]
    [InlineData(Team.Neutral, 0, true)]
    [InlineData(Team.Dire, 0, true)]
    [InlineData(Team.Radiant, 3, false)]
    public void Fire_from_a_creep_is_marked_by_whose_creep_it_is_and_not_by_who_stands_there(Team side, float aside, bool dangerous)
    {
        var dragon = CreepUnit.Spawn("npc_kelvo_neutral_black_dragon", side, KelvoHeight.Snap(Spot + 4 * Vector3.UnitX));
        NeutralAbility.Create(dragon, GameData.Ability("black_dragon_fireball"))!.CastAtPoint(watcher.Position + aside * Vector3.UnitZ);

        Assert.Equal(dangerous, Shows(Await("black_dragon_fireball"), "floor"));
    }

    [Theory]
    [InlineData("broodmother_spin_web", "broodmother_web", "radius")]
    [InlineData("earthshaker_echo_slam", "earthshaker_echoslam_start", "echo_slam_echo_search_range")]
    [InlineData("invoker_chaos_meteor", "invoker_chaos_meteor_fly", "area_of_effect")]
    [InlineData("nevermore_shadowraze1", "nevermore_shadowraze", "shadowraze_radius")]
    [InlineData("techies_sticky_bomb", "techies_bomb_ambient", "explosion_radius")]
    [InlineData("techies_sticky_bomb", "techies_remote_cart_explode", "explosion_radius")]
    [InlineData("techies_suicide", "techies_blast_off", "radius")]
    public void The_rim_of_a_widened_spell_lies_where_its_area_ends(string ability, string effect, string radius)
    {
        var caster = PlaceHero(Enemy, 200);
        float usual = GameData.Ability(ability)!.Value(radius, 1);
        WidenSpells(caster);

        float reach = Cast(caster, ability).V(radius);

        Assert.True(reach > usual);
        Assert.Equal(reach, RimRadius(Await(effect)), 1f);
    }

    [Fact]
    public void A_web_that_hangs_already_is_shown_wider_when_it_becomes_so()
    {
        var spider = PlaceHero(Ally, 200);
        var spell = Cast(spider, "broodmother_spin_web");
        Await("broodmother_web");
        WidenSpells(spider);
        for (int frame = 0; frame < 60; frame++)
            FrameLoop.Run(SimTime.Dt);

        Assert.Equal(spell.V("radius"), RimRadius(Await("broodmother_web")), 1f);
    }

    private static void WidenSpells(HeroUnit hero)
    {
        hero.Items.SetNeutral(new Item(ItemDef.Get("item_dezun_bloodrite")!, hero), passive: false);
        hero.Items.Notify();
    }

    /// <summary>The particles of a rim lie evenly around its middle.</summary>
    private static float RimRadius(ParticleEffect effect)
    {
        var line = effect.Root.Children.First(child => child.Def.Path.EndsWith("_line.qpcf"));
        List<Vector2> points = [.. line.P.Take(line.Count).Select(particle => new Vector2(particle.Pos.X, particle.Pos.Y))];
        return Vector2.Distance(points[0], points.Aggregate(Vector2.Add) / points.Count);
    }

    private static HeroUnit PlaceHero(int player, float east)
    {
        var hero = MatchServer.Players[player].Hero!;
        hero.Orders.autoAcquire = false;
        hero.Teleport(Spot + Vector3.UnitX * KelvoUnits.U(east));
        for (int frame = 0; frame < 10; frame++)
            FrameLoop.Run(SimTime.Dt);
        return hero;
    }

    /// <summary>Sets a spell off at the watcher, who sees whatever it hides.</summary>
    private static AbilityLogic Cast(HeroUnit caster, string ability)
    {
        var spell = caster.AddAbility(GameData.Ability(ability)!, level: 1, order: caster.Abilities.Count).Logic!;
        spell.AimWorld = Spot;
        spell.OnSpellStart();
        foreach (var mine in Unit.All.OfType<TechiesLandMineUnit>())
            mine.AddOrRefresh<Exposed>(null, null, -1);
        return spell;
    }

    /// <summary>Runs until an effect of that name plays, and a moment longer.</summary>
    private static ParticleEffect Await(string name)
    {
        for (int frame = 0; frame < 150; frame++)
        {
            FrameLoop.Run(SimTime.Dt);
            var found = Scenes.FindAll<ParticleEffect>().FirstOrDefault(effect => effect.Def?.Path.EndsWith($"/{name}.qpcf") == true);
            if (found is null)
                continue;

            for (int more = 0; more < 3; more++)
                FrameLoop.Run(SimTime.Dt);
            return found;
        }

        throw new InvalidOperationException($"{name} was never shown.");
    }

    private static bool Shows(ParticleEffect effect, string layer) =>
        effect.Root.Children.Any(child => child.Def.Path.Contains($"_{layer}") && child.Count > 0);

    private sealed class Exposed : Modifier
    {
        public override bool Revealed => true;
    }
}
