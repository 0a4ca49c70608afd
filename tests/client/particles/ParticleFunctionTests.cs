using Kelvo.Client.Particles;

namespace Kelvo.Client.Tests;

public sealed class ParticleFunctionTests : ParticleTest
{
    private const string Moving = """{"_class": "C_INIT_VelocityFromCP", "m_velocityInput": [100, 0, 0]}""";

    [Theory]
    [InlineData("""{"_class": "C_OP_BasicMovement"}""", PAttr.XYZ, 50)]
    [InlineData("""{"_class": "C_OP_BasicMovement"}, {"_class": "C_OP_MaxVelocity", "m_flMaxVelocity": 10}""", PAttr.XYZ, 5)]
    [InlineData("""{"_class": "C_OP_Spin", "m_nSpinRateDegrees": 360}""", PAttr.ROTATION, Math.PI)]
    [InlineData("""{"_class": "C_OP_RampScalarLinearSimple", "m_nField": 4, "m_Rate": 90}""", PAttr.ROTATION, Math.PI / 4)]
    [InlineData("""{"_class": "C_OP_InterpolateRadius", "m_flEndScale": 3}""", PAttr.RADIUS, 10)]
    [InlineData("""{"_class": "C_OP_FadeOutSimple", "m_flFadeOutTime": 0.8}""", PAttr.ALPHA, 0.625)]
    [InlineData("""{"_class": "C_OP_FadeAndKill", "m_flStartFadeOutTime": 0, "m_flEndFadeInTime": 0}""", PAttr.ALPHA, 0.5)]
    [InlineData("""{"_class": "C_OP_ColorInterpolate", "m_ColorFade": [0, 0, 0]}""", PAttr.TINT_RGB, 0.5)]
    [InlineData("""{"_class": "C_OP_SetFloat", "m_nOutputField": 14, "m_InputValue": 2.7}""", PAttr.HITBOX_INDEX, 2)]
    [InlineData("""{"_class": "C_OP_LerpScalar", "m_flOutput": 25}""", PAttr.RADIUS, 15)]
    [InlineData("""{"_class": "C_OP_RemapSpeed", "m_flInputMax": 200, "m_flOutputMax": 8, "m_flOpEndFadeOutTime": 0.06}""",
    PAttr.RADIUS, 5 - 1 / 6.0)]
    [InlineData("""{"_class": "C_OP_SetFloat", "m_InputValue": 9, "m_nOpEndCapState": "PARTICLE_ENDCAP_ENDCAP_ON"}""", PAttr.RADIUS, 5)]
    public void Half_way_through_its_life_a_particle_has(string operators, int attr, double expected)
    {
        var system = Start(1, Moving, operators);
        system.Update(0.05f);
        system.Update(0.45f);

        Assert.Equal(expected, system.P[0].GetFloat(attr), tolerance: 0.05);
    }

    [Fact]
    public void Drag_takes_the_same_share_of_the_speed_at_any_frame_rate()
    {
        float SpeedAfterASecond(int frames)
        {
            var system = Start(1, Moving, """{"_class": "C_OP_BasicMovement", "m_fDrag": 0.1}""");
            for (int i = 0; i < frames; i++)
                system.Update(1f / frames);
            return system.Velocity(0).X;
        }

        Assert.Equal(100 * MathF.Pow(0.9f, 30), SpeedAfterASecond(20), tolerance: 0.01);
        Assert.Equal(SpeedAfterASecond(20), SpeedAfterASecond(144), tolerance: 0.01);
    }

    [Theory]
    [InlineData("C_INIT_CreateSequentialPathV2", true, new[] { 0, 25, 50, 75, 100, 0, 25 })]
    [InlineData("C_INIT_CreateSequentialPathV2", false, new[] { 0, 25, 50, 75, 100, 75, 50 })]
    [InlineData("C_INIT_CreateSequentialPath", true, new[] { 0, 25, 50, 75, 100, 25, 50 })]
    [InlineData("C_INIT_CreateSequentialPath", false, new[] { 0, 25, 50, 75, 100, 75, 50 })]
    public void A_sequential_path_starts_over_or_turns_back(string cls, bool loop, int[] places)
    {
        var system = Start(7, $$$"""
            {"_class": "{{{cls}}}", "m_flNumToAssign": 5, "m_bLoop": {{{(loop ? 1 : 0)}}}, "m_PathParams": {"m_vEndOffset": [100, 0, 0]}}
            """);
        system.Update(Frame);

        Assert.Equal(places, system.Live.ToArray().Select(p => (int)MathF.Round(p.Pos.X)));
    }

    [Fact]
    public void A_number_is_spelled_from_its_last_digit_and_spare_particles_die()
    {
        var system = Start(6, """{"_class": "C_INIT_SequenceFromCP", "m_vecOffset": [10, 0, 0]}""", """{"_class": "C_OP_Decay"}""");
        system.SetCpPos(1, new Vector3(0, 1000, -1));
        system.Update(Frame);

        Assert.Equal([(10, 15), (10, 5), (10, -5), (11, -15)], system.Live.ToArray().Select(p => ((int)p.Sequence, (int)p.Pos.X)));
    }

    [Fact]
    public void Locked_particles_follow_a_teleport_without_gaining_speed()
    {
        var system = Start(1, "", """{"_class": "C_OP_PositionLock", "m_flPrevPosScale": 0}""");
        system.Update(Frame);
        system.SetCpPos(0, new Vector3(600, 0, 0));
        system.Update(Frame);

        Assert.Equal((600, Vector3.Zero), (system.P[0].Pos.X, system.Velocity(0)));
    }

    [Fact]
    public void Systems_are_drawn_far_to_near_and_those_with_one_material_in_one_draw()
    {
        string path = Define(Burst, Decay, Sprites);
        foreach (float z in (float[])[0, 3, -3])
            KelvoFx.Create(path, new Vector3(0, 0, z));
        Run(Frame);

        var vertices = ParticleWorld.Context.Buffer.Vertices.ToArray();
        Assert.Equal([3, 0, -3], vertices.Chunk(12).Select(system => MathF.Round(system.Average(vertex => vertex.Pos.Z))));
        Assert.Equal(1, ParticleWorld.LastDrawCalls);
    }

    [Fact]
    public void Every_function_runs_with_its_defaults()
    {
        Assert.Equal(203, PRegistry.Known.Count);
        foreach (string cls in PRegistry.Known)
        {
            string list = PRegistry.Create(cls, "") switch
            {
                PEmitter => "m_Emitters",
                PInitializer => "m_Initializers",
                PPreEmission => "m_PreEmissionOperators",
                POperator => "m_Operators",
                PForce => "m_ForceGenerators",
                PConstraint => "m_Constraints",
                _ => "m_Renderers",
            };
            string movement = list == "m_Operators" ? "\"unused\": 0" : """ "m_Operators": [{"_class": "C_OP_BasicMovement"}] """;
            Play(Define($$""" "m_nInitialParticles": 3, "{{list}}": [{"_class": "{{cls}}"}] """, movement));
        }

        Run(0.2f);
        Assert.Empty(Logged);
    }

    private static PSystem Start(int particles, string initializers, string operators = "") => new(
        PDef.Load(Define($$"""
            "m_Emitters": [{"_class": "C_OP_InstantaneousEmitter", "m_nParticlesToEmit": {{particles}}}],
            "m_Initializers": [{{initializers}}], "m_Operators": [{{operators}}]
            """))!,
        owner: null);
}
