namespace Kelvo.Client.Tests;

public sealed class DressingTests : MapFixture
{
    private static readonly Vector3 Elsewhere = new(150, 0, -150);

    [Fact]
    public void A_creature_of_the_day_neither_comes_nor_goes_while_it_is_looked_at()
    {
        var creature = new SceneObject("Creature").Add(new KelvoAmbientCreature { Day = true, Fog = true });
        Resources.Override(MapData.Res("world_particles"), "{}"u8.ToArray());
        Map.Root.Add<KelvoWorldParticles>();
        Resources.ClearOverrides();
        bool ShownAfterLookingAt(Vector3 place)
        {
            LookAt(place);
            Run(0.25f);
            return creature.Object.ActiveSelf;
        }

        Assert.True(ShownAfterLookingAt(Vector3.Zero));
        Assert.False(ShownAfterLookingAt(Elsewhere));
        Assert.True(ShownAfterLookingAt(Vector3.Zero));
        KelvoQuality.Apply(KelvoQualityLevel.Low);
        Assert.True(ShownAfterLookingAt(Vector3.Zero));
        Assert.False(ShownAfterLookingAt(Elsewhere));
        Assert.False(ShownAfterLookingAt(Vector3.Zero));
    }

    [Fact]
    public void The_effects_of_the_map_run_only_near_the_view_and_thin_out_on_the_lowest_quality()
    {
        var main = MapData.Buildings.First(building => building.Group == "npc_kelvo_fort");
        Map.Root.Add<KelvoWorldParticles>();
        bool Runs() => Scenes.FindAll<ParticleEffect>()
            .Any(effect => effect.Def.Path == main.AmbientFx && Vector3.Distance(effect.Object.Position, main.FxLoc) < 0.01f);

        LookAt(main.Position);
        Run(0.25f);
        Assert.True(Runs());
        LookAt(-main.Position);
        Run(0.25f);
        Assert.False(Runs());
        LookAt(main.Position);
        KelvoQuality.Apply(KelvoQualityLevel.Low);
        Run(0.25f);
        Assert.False(Runs());
    }

    [Fact]
    public void A_prop_plays_a_variant_once_and_returns_to_its_idle()
    {
        var still = new PoseFrames(1, 1, (_, _) => new BonePose(Vector3.Zero, Quaternion.Identity));
        var holder = new SceneObject("Prop");
        holder.Add(new AnimationPlayer([new SceneObject("Bone", holder)], [new("rest", 1, still), new("stretch", 0.5f, still)]));
        var prop = holder.Add(new KelvoPropAnim
        {
            Seqs = [new("rest", "ACT_IDLE", 1, true), new("never", "ACT_KELVO_IDLE", 0, false), new("stretch", "ACT_KELVO_IDLE", 3, true)],
            Idle = "ACT_IDLE",
            Random = true,
            MinTime = 2,
            MaxTime = 2,
        });

        Run(2.3f);
        Assert.Equal(("stretch", WrapMode.ClampForever), (prop.Playing!.Name, prop.Playing.Wrap));
        Run(0.6f);
        Assert.Equal(("rest", WrapMode.Loop), (prop.Playing.Name, prop.Playing.Wrap));
    }

    [Theory]
    [InlineData("living_tower2", "living_tower_ruin")]
    [InlineData("burnt_barracks_melee", "burnt_barracks_ruin")]
    public void A_fallen_building_sinks_into_its_ruin(string model, string ruin)
    {
        var site = new SceneObject("Site");
        var building = new SceneObject("Building", site).Add(new BuildingRuin(model));
        bool Falls() => Scenes.FindAll<MeshRenderer>().Any(shown => shown.Object.Name == model && shown.Object.Parent is null);

        building.Fall(animate: true, shownModel: null);
        Run(0.1f);
        Assert.True(Falls());
        Run(3);
        Assert.False(Falls());
        Assert.NotNull(site.Find(ruin));
    }

    private static void Run(float seconds)
    {
        for (float time = 0f; time < seconds; time += 0.05f)
            FrameLoop.Run(0.05f);
    }
}
