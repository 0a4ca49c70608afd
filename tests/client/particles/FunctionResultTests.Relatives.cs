using Kelvo.Client.Particles;

namespace Kelvo.Client.Tests;

// The functions that reach for a parent, for children or for a model.
public sealed partial class FunctionResultTests
{
    private const string Model = "models/figures/axe";

    /// <summary>Gives three particles the radii 10, 20 and 30.</summary>
    private const string Numbered = "{_class: C_INIT_RemapParticleCountToScalar, m_nInputMax: 2, m_flOutputMin: 10, m_flOutputMax: 30}";

    /// <summary>Puts three particles at x = 40, 30 and 20.</summary>
    private const string LinedUp = "{_class: C_OP_MovementMaintainOffset, m_vecOffset: [10, 0, 0]}";

    [Theory]
    [InlineData("{_class: C_INIT_InheritFromParentParticles, m_nIncrement: 2, m_flScale: 0.5}", "", new[] { 5, 15, 10, 5 })]
    [InlineData("{_class: C_INIT_CreateFromParentParticles}, {_class: C_INIT_InheritFromParentParticles, m_nIncrement: 0}", "",
        new[] { 10, 20, 30, 10 })]
    [InlineData(null, "m_nIncrement: 2", new[] { 10, 30, 5, 5 })]
    [InlineData(null, "m_nIncrement: 2, m_nMissingParentBehavior: MISSING_PARENT_SAME_INDEX", new[] { 10, 30, 30, 5 })]
    [InlineData(null, "m_nMissingParentBehavior: MISSING_PARENT_KILL, m_flInterpolation: 0.2", new[] { 6, 8, 10 })]
    [InlineData("{_class: C_INIT_CreateFromParentParticles, m_flIncrement: 2}", "m_flScale: 2", new[] { 20, 60, 40, 20 })]
    public void Four_children_of_three_particles_inherit_the_radii(string? initializer, string keys, int[] radii)
    {
        string op = keys == "" ? "" : $"{{_class: C_OP_InheritFromParentParticles, m_nFieldOutput: 3, {keys}}}";
        var parent = After(Frame, Define(Numbered, emitter: Emit(3), more: Children(Define(initializer, op, Emit(4)))));

        Assert.Equal(radii, RadiiOf(parent.Children[0]));
    }

    [Fact]
    public void Particles_take_after_those_that_their_parent_has_just_lost()
    {
        string heir = Define("{_class: C_INIT_InitFromParentKilled, m_nAttributeToCopy: -1}", emitter: Emit(3));
        var parent = After(Frame, Define(Numbered, "{_class: C_OP_RadiusDecay, m_flMinRadius: 25}", Emit(3), Children(heir)));

        Assert.Equal([10, 20, 10], RadiiOf(parent.Children[0]));
    }

    [Theory]
    [InlineData("SetChildControlPoints, m_nFirstControlPoint: 4, m_nNumControlPoints: 5, m_nFirstSourcePoint: 1", 20, 20)]
    [InlineData("SetChildControlPoints, m_nFirstControlPoint: 5, m_nFirstSourcePoint: 2, m_bReverse: 1", 40, 40)]
    [InlineData("SetPerChildControlPoint, m_nFirstControlPoint: 5, m_nNumControlPoints: 2, m_nParticleIncrement: 2", 40, 20)]
    [InlineData("SetPerChildControlPoint, m_nFirstControlPoint: 5, m_nFirstSourcePoint: 2, m_bNumBasedOnParticleCount: 1", 20, 0)]
    [InlineData("SetParentControlPointsToChildCP, m_nChildControlPoint: 5, m_nNumControlPoints: 2, m_nFirstSourcePoint: 1", 100, 2)]
    public void Only_the_children_of_the_group_get_point_5_at(string function, int firstX, int secondX)
    {
        string member = Define(more: "m_nGroupID: 7");
        var parent = After(Frame, Define(
            op: $"{LinedUp}, {{_class: C_OP_{function}, m_nChildGroupID: 7}}", emitter: Emit(3), more: Children(member, Define(), member)));

        Assert.Equal([firstX, 0, secondX], parent.Children.Select(child => (int)MathF.Round(child.Cp(5).Pos.X)));
    }

    [Fact]
    public void A_group_of_children_is_triggered_in_clusters()
    {
        var parent = After(0.9f, Define(more: Children(Define(more: "m_nGroupID: 7"), Define()) + """
            , m_PreEmissionOperators: [{_class: C_OP_RepeatedTriggerChildGroup, m_nChildGroupID: 7, m_flClusterSize: 2}]
            """));
        Assert.Equal([2, 1], parent.Children.Select(child => child.Count));

        Advance(parent, 0.6f);
        Assert.Equal([4, 1], parent.Children.Select(child => child.Count));
    }

    [Fact]
    public void A_model_goes_from_sequence_to_sequence_by_their_names()
    {
        var system = After(0.4f, Define(
            $"{{_class: C_INIT_RandomNamedModelSequence, m_hModel: '{Model}', m_names: [absent], m_fallbackNames: [lacking, run]}}",
            """
            {_class: C_OP_RemapNamedModelSequenceOnceTimed, m_bModelFromRenderer: 1, m_flRemapTime: 0.45,
                m_inNames: [idle, run], m_outNames: [run, idle]},
            {_class: C_OP_RemapNamedModelSequenceEndCap, m_bModelFromRenderer: 1, m_inNames: [idle], m_outNames: [die]}
            """,
            more: $"m_Renderers: [{{_class: C_OP_RenderModels, m_ModelList: [{{m_model: '{Model}'}}]}}]"));
        string Shown() => PModelRegistry.Get(Model)!.Sequences[(int)system.P[0].Sequence].Name;

        Assert.Equal("RUN", Shown());
        Advance(system, 0.1f);
        Assert.Equal("IDLE", Shown());
        Advance(system, Frame);
        Assert.Equal("IDLE", Shown());
        system.Stop(endCap: true);
        Advance(system, Frame);
        Assert.Equal("DIE", Shown());
    }

    private static string Children(params string[] paths) =>
        $"m_Children: [{string.Join(',', paths.Select(path => $"{{m_ChildRef: '{path}'}}"))}]";

    private static int[] RadiiOf(PSystem system) => [.. system.Live.ToArray().Select(p => (int)MathF.Round(p.Radius))];
}
