using System.Text.RegularExpressions;
using Kelvo.Client.Particles;
using static Kelvo.Client.Particles.PAttr;

namespace Kelvo.Client.Tests;

/// <summary>
/// What each function makes of the same particle: at (30, 40, 0) with the velocity (0, 30, -40), radius 5, a life of one second and its
/// normal along x. Control point 1 stands at (100, 0, 0) and looks along y, point 2 holds (2, 4, 6), and the ground lies at -10.
/// </summary>
public sealed partial class FunctionResultTests : ParticleTest
{
    private const int Velocity = -1;
    private const double Pi = Math.PI;

    private const string Start = """
        {_class: C_INIT_InitVec, m_nOutputField: 0, m_InputValue: [30, 40, 0]},
        {_class: C_INIT_VelocityFromCP, m_velocityInput: [0, 30, -40]}
        """;

    public FunctionResultTests() => ParticleWorld.Ground = _ => -10 * PMath.UnitToMeter;

    [Theory]
    [InlineData("InitFloat", "m_nOutputField: 4, m_InputValue: 90", ROTATION, Pi / 2)]
    [InlineData("InitFloat", "m_InputValue: 2, m_nSetMethod: PARTICLE_SET_SCALE_CURRENT_VALUE, m_InputStrength: 0.25", RADIUS, 6.25)]
    [InlineData("InitVec", "m_nOutputField: 0, m_InputValue: [1, 0, 0], m_nSetMethod: 5", Velocity, 0, 30, -40)]
    [InlineData("InitVec", "m_nOutputField: 0, m_InputValue: [1, 0, 0], m_nSetMethod: 5, m_bWritePreviousPosition: 0", Velocity, 30, 30)]
    [InlineData("RandomColor", "m_flTintPerc: 0.5, m_nTintCP: 1", TINT_RGB, 0.696, 0.5, 0.5)]
    [InlineData("RandomVectorComponent", "m_flMin: 7, m_flMax: 7, m_nComponent: 2", XYZ, 30, 40, 7)]
    [InlineData("RandomSequence", "m_WeightedList: [{m_nSequence: 3, m_flWeight: 0}, {m_nSequence: 8}]", SEQUENCE_NUMBER, 8)]
    [InlineData("RandomSecondSequence", "m_nSequenceMin: 4, m_nSequenceMax: 4", SEQUENCE_NUMBER1, 4)]
    [InlineData("RandomYawFlip", "m_flPercent: 1", YAW, Pi)]
    [InlineData("CreationNoise", "m_nFieldOutput: 4, m_flOutputMin: 180, m_flOutputMax: 180", ROTATION, Pi)]
    [InlineData("AgeNoise", "m_flAgeMin: 0.25, m_flAgeMax: 0.25", CREATION_TIME, -0.25)]
    [InlineData("SequenceLifeTime", "m_flFramerate: 4", LIFE_DURATION, 0.25)]
    [InlineData("LifespanFromVelocity", "m_flMaxTraceLength: -1", LIFE_DURATION, 0.25)]
    [InlineData("LifespanFromVelocity", "m_flMaxTraceLength: 5", LIFE_DURATION, 0.1)]
    [InlineData("CreateWithinSphere", """
        m_fRadiusMin: 8, m_fRadiusMax: 8, m_vecDistanceBias: [1, 0, 0], m_vecDistanceBiasAbs: [1, 0, 0], m_nControlPointNumber: 1
        """, XYZ, 100, 8, 0)]
    [InlineData("CreateWithinBox", "m_vecMin: [1, 2, 3], m_vecMax: [1, 2, 3], m_nControlPointNumber: 1, m_bLocalSpace: 1", XYZ, 98, 1, 3)]
    [InlineData("PositionOffset", """
        m_OffsetMin: [1, 0, 0], m_OffsetMax: [1, 0, 0], m_TransformInput: 1, m_bLocalCoords: 1, m_bProportional: 1
        """, XYZ, 30, 45, 0)]
    [InlineData("PositionWarp", "m_vecWarpMax: [2, 0.5, 1], m_nControlPointNumber: 1", XYZ, -40, 20, 0)]
    [InlineData("RingWave", "m_flParticlesPerOrbit: 4, m_flInitialRadius: 10, m_flYaw: 90", XYZ, 0, 10, 0)]
    [InlineData("RingWave", "m_flParticlesPerOrbit: 4, m_flPitch: 45, m_flInitialSpeedMin: 6, m_flInitialSpeedMax: 6", Velocity, 6, 0, 0)]
    [InlineData("CreateInEpitrochoid", "m_bUseCount: 1, m_bOffsetExistingPos: 1", XYZ, 90, 40, 0)]
    [InlineData("CreateSpiralSphere", "m_flInitialRadius: 10", XYZ, 3.624, -9.32, 0)]
    [InlineData("CreateAlongPath", "m_PathParams: {m_nStartControlPointNumber: 1, m_nEndControlPointNumber: 1}", XYZ, 100, 0, 0)]
    [InlineData("PositionPlaceOnGround", "m_flOffset: 3", XYZ, 30, 40, -7)]
    [InlineData("PositionPlaceOnGround", "m_flMaxTraceLength: 4", XYZ, 30, 40, 0)]
    [InlineData("NormalOffset", "m_OffsetMin: [0, 1, 0], m_OffsetMax: [0, 1, 0], m_bNormalize: 1", NORMAL, 0.707, 0.707, 0)]
    [InlineData("InitialVelocityNoise", "m_vecOutputMin: [1, 0, 0], m_vecOutputMax: [1, 0, 0], m_bIgnoreDt: 1", Velocity, 30, 30, -40)]
    [InlineData("VelocityRandom", """
        m_LocalCoordinateSystemSpeedMin: [10, 0, 0], m_LocalCoordinateSystemSpeedMax: [10, 0, 0], m_nControlPointNumber: 1
        """, Velocity, 0, 40, -40)]
    [InlineData("VelocityFromCP", "m_velocityInput: [0, 1, 0], m_transformInput: 1, m_bDirectionOnly: 1", Velocity, -50, 0, 0)]
    [InlineData("Orient2DRelToCP", "m_flRotOffset: 180", ROTATION, 0.927)]
    [InlineData("NormalAlignToCP", "m_nControlPointNumber: 1, m_nControlPointAxis: PARTICLE_CP_AXIS_NEGATIVE_X", NORMAL, 0, -1, 0)]
    [InlineData("RemapInitialCPDirectionToRotation", "m_TransformInput: 1, m_nComponent: 0", YAW, Pi / 2)]
    [InlineData("RemapInitialDirectionToCPToVector", "m_bNormalize: 1", NORMAL, 0.6, 0.8, 0)]
    [InlineData("RemapQAnglesToRotation", "m_TransformInput: 1, m_vecRotation: [0, 45, 0]", YAW, Pi / 2)]
    [InlineData("RemapCPtoVector", "m_TransformInput: 2, m_vInputMax: [4, 4, 4], m_vOutputMax: [10, 10, 10], m_bOffset: 1", XYZ, 35, 50)]
    [InlineData("RemapScalarToVector", """
        m_nFieldInput: 3, m_flInputMax: 10, m_vecOutputMax: [8, 0, 0], m_nControlPointNumber: 1
        """, XYZ, 100, 4, 0)]
    [InlineData("DistanceToCPInit", "m_flInputMax: 60, m_flOutputMax: 8, m_vecDistanceScale: [1, 0, 0]", RADIUS, 4)]
    [InlineData("RandomNamedModelMeshGroup", "m_names: ['hat@3']", SEQUENCE_NUMBER, 8)]
    [InlineData("RemapNamedModelMeshGroupToScalar", """
        m_names: ['hat@3', 'plain'], m_values: [7, 2], m_nSetMethod: PARTICLE_SET_SCALE_CURRENT_VALUE
        """, RADIUS, 10)]
    [InlineData("SetVectorAttributeToVectorExpression", """
        m_nExpression: VECTOR_EXPRESSION_CROSSPRODUCT, m_vInput1: [1, 0, 0], m_vInput2: [0, 1, 0]
        """, TINT_RGB, 0, 0, 1)]
    public void An_initializer_sets(string name, string keys, int attr, params object[] expected) =>
        AssertHas(After(Frame, Define(initializer: $"{{_class: C_INIT_{name}, {keys}}}")), attr, expected);

    [Theory]
    [InlineData("FadeInSimple", "m_flFadeInTime: 2", ALPHA, 0.25)]
    [InlineData("FadeIn", "m_flFadeInTimeMin: 2, m_flFadeInTimeMax: 2", ALPHA, 0.25)]
    [InlineData("FadeOut", "m_flFadeOutTimeMin: 1, m_flFadeOutTimeMax: 1, m_flFadeBias: 0.8", ALPHA, 0.8)]
    [InlineData("ColorInterpolateRandom", "m_ColorFadeMin: [255, 0, 0], m_ColorFadeMax: [255, 0, 0]", TINT_RGB, 1, 0.5, 0.5)]
    [InlineData("RampScalarLinear", "m_RateMin: 4, m_RateMax: 4", RADIUS, 7)]
    [InlineData("RampScalarSpline", "m_RateMin: 8, m_RateMax: 8", RADIUS, 5.817)]
    [InlineData("RampScalarSplineSimple", "m_Rate: 8, m_bEaseOut: 1", RADIUS, 8.183)]
    [InlineData("OscillateVector", "m_RateMin: [9, 0, 0], m_RateMax: [9, 0, 0], m_bOffset: 1, m_flOscMult: 0.5", XYZ, 21, 40, 0)]
    [InlineData("OscillateVectorSimple", "m_Rate: [9, 0, 0], m_bOffset: 1, m_flOscMult: 0.5", XYZ, 21, 40, 0)]
    [InlineData("OscillateScalar", "m_nField: 3, m_RateMin: 4, m_RateMax: 4, m_flOscMult: 0, m_flOscAdd: 0.25", RADIUS, 7)]
    [InlineData("OscillateScalarSimple", "m_Rate: 1, m_flOscMult: 0, m_flOscAdd: 0.75", ALPHA, 0.5)]
    [InlineData("Noise", "m_flOutputMin: 8, m_flOutputMax: 8, m_bAdditive: 1", RADIUS, 9)]
    [InlineData("VectorNoise", "m_vecOutputMin: [5, 5, 5], m_vecOutputMax: [5, 5, 5], m_bOffset: 1", XYZ, 35, 45, 5)]
    [InlineData("SpinUpdate", "m_flOpStrength: 2", ROTATION, Pi / 2)]
    [InlineData("SpinYaw", "m_nSpinRateDegrees: -180, m_nSpinRateMinDegrees: 90, m_fSpinRateStopTime: 0.01", YAW, -Pi / 4)]
    [InlineData("SetVec", "m_nOutputField: 0, m_InputValue: [0, 0, 100]", Velocity, 0, 30, -40)]
    [InlineData("SetFloatCollection", "m_InputValue: 3, m_nSetMethod: PARTICLE_SET_SCALE_INITIAL_VALUE", RADIUS, 15)]
    [InlineData("LerpVector", "m_vecOutput: [0, 1, 0]", TINT_RGB, 0.5, 1, 0.5)]
    [InlineData("ClampScalar", "m_flOutputMin: 6, m_flOutputMax: 9", RADIUS, 6)]
    [InlineData("ClampVector", "m_vecOutputMax: [10, 50, 1]", XYZ, 10, 40, 0)]
    [InlineData("RemapScalar", "m_nFieldOutput: 7, m_flInputMax: 10, m_flOutputMax: 0.5", ALPHA, 0.25)]
    [InlineData("RemapVisibilityScalar", "m_flOutputMax: 0.3", ALPHA, 0.3)]
    [InlineData("MaxVelocity", "m_flMaxVelocity: 900, m_flMinVelocity: 100", Velocity, 0, 60, -80)]
    [InlineData("DampenToCP", "m_flRange: 100", Velocity, 0, 0, 0)]
    [InlineData("DampenToCP", "m_flRange: 49", Velocity, 0, 30, -40)]
    [InlineData("RemapVelocityToVector", "m_bNormalize: 1", NORMAL, 0, 0.6, -0.8)]
    [InlineData("OrientTo2dDirection", "m_flRotOffset: 180", ROTATION, -Pi / 2)]
    [InlineData("NormalLock", "m_nControlPointNumber: 1", NORMAL, 0, 1, 0)]
    [InlineData("RotateVector", "m_flScale: -1", NORMAL, 0, -1, 0)]
    [InlineData("SetToCP", "m_nControlPointNumber: 1, m_vecOffset: [5, 0, 0], m_bOffsetLocal: 1", XYZ, 100, 5, 0)]
    [InlineData("MovementRigidAttachToCP", "m_nControlPointNumber: 1, m_nFieldInput: 21, m_nScaleControlPoint: 2", XYZ, 100, 2, 0)]
    [InlineData("MovementPlaceOnGround", "m_flOffset: 3, m_bScaleOffset: 1", XYZ, 30, 40, 5)]
    [InlineData("MovementRotateParticleAroundAxis", "m_flRotRate: 180", XYZ, -40, 30, 0)]
    [InlineData("DistanceToCP", "m_flInputMax: 100, m_flOutputMax: 8", RADIUS, 4)]
    [InlineData("DistanceToTransform", "m_flInputMax: 40, m_bActiveRange: 1", RADIUS, 5)]
    [InlineData("DistanceBetweenCPs", "m_flInputMax: 400", RADIUS, 0.25)]
    [InlineData("PercentageBetweenCPs", "m_bRadialCheck: 1", RADIUS, 0.5)]
    [InlineData("PercentageBetweenTransforms", "m_bRadialCheck: 0", RADIUS, 0.3)]
    [InlineData("Orient2DRelToCP", "m_nCP: 0", ROTATION, -2.214)]
    [InlineData("RemapTransformOrientationToYaw", "m_TransformInput: 1", YAW, Pi / 2)]
    [InlineData("RemapCPOrientationToRotations", "m_TransformInput: 1, m_vecRotation: [30, 0, 0], m_bWriteNormal: 1", NORMAL, 0, 0.5)]
    [InlineData("RemapTransformOrientationToRotations", "m_TransformInput: 1, m_vecRotation: [30, 0, 0]", PITCH, Pi / 6)]
    [InlineData("RemapDirectionToCPToVector", "m_bNormalize: 1, m_flOffsetRot: 90, m_vecOffsetAxis: [0, 0, 1]", NORMAL, -0.8, 0.6, 0)]
    [InlineData("RemapControlPointDirectionToVector", "m_nControlPointNumber: 1, m_flScale: 2", NORMAL, 0, 2, 0)]
    [InlineData("RemapCPtoScalar", "m_nCPInput: 2, m_nField: 2, m_flInputMax: 12, m_flOutputMax: 20", RADIUS, 10)]
    [InlineData("RemapCPtoScalar", "m_nCPInput: 2, m_flStartTime: 0.6", RADIUS, 5)]
    [InlineData("RemapCPtoVector", "m_nCPInput: 2, m_nFieldOutput: 6, m_vInputMax: [4, 4, 4], m_vOutputMax: [1, 3, 0]", TINT_RGB, 0.5, 1)]
    [InlineData("RemapTransformToVelocity", "m_TransformInput: 2", Velocity, 2, 4, 6)]
    [InlineData("PinParticleToCP", "m_nControlPointNumber: 1, m_vecOffset: [5, 0, 0], m_bOffsetLocal: 1", XYZ, 100, 5, 0)]
    [InlineData("MaintainSequentialPath", "m_PathParams: {m_nStartControlPointNumber: 2}", XYZ, 2, 4, 6)]
    [InlineData("SetFloatAttributeToVectorExpression", "m_vInput1: [1, 2, 3], m_flOutputRemap: 2", RADIUS, 12)]
    public void After_half_a_second_an_operator_has_made(string name, string keys, int attr, params object[] expected) =>
        AssertHas(After(0.5f, Define(op: $"{{_class: C_OP_{name}, {keys}}}")), attr, expected);

    [Theory]
    [InlineData("m_nType: PF_TYPE_LITERAL", 0)]
    [InlineData("m_nType: UNKNOWN, m_flLiteralValue: 3", 0)]
    [InlineData("m_flLiteralValue: 2, m_nMapType: PF_MAP_TYPE_MULT, m_flMultFactor: 3", 6)]
    [InlineData("m_flLiteralValue: 1.3, m_nMapType: PF_MAP_TYPE_ROUND, m_flMultFactor: 0.5, m_nRoundType: PF_ROUND_TYPE_FLOOR", 1)]
    [InlineData("m_nType: PF_TYPE_COLLECTION_AGE, m_nMapType: PF_MAP_TYPE_NOTCHED, m_flNotchedOutputInside: 7", 7)]
    [InlineData("m_nType: PF_TYPE_CONTROL_POINT_COMPONENT, m_nControlPoint: 2, m_nVectorComponent: 1", 4)]
    [InlineData("m_nType: PF_TYPE_PARTICLE_SPEED, m_nMapType: PF_MAP_TYPE_REMAP, m_flInput1: 200, m_flOutput1: 8", 2)]
    [InlineData("m_nType: PF_TYPE_PARTICLE_AGE, m_nMapType: PF_MAP_TYPE_REMAP_BIASED, m_flBiasParameter: 0.5", 0.75)]
    [InlineData("m_nType: PF_TYPE_PARTICLE_AGE, m_nMapType: PF_MAP_TYPE_CURVE, m_Curve: {m_spline: [{x: 0, y: 0}, {x: 2, y: 10}]}", 1.5625)]
    [InlineData("m_nType: PF_TYPE_PARTICLE_DETAIL_LEVEL, m_flLOD1: 1, m_flLOD2: 9", 9)]
    public void A_number_input_gives(string keys, double expected) =>
        AssertHas(After(0.5f, Define(op: $"{{_class: C_OP_SetFloat, m_InputValue: {{{keys}}}}}")), RADIUS, expected);

    [Theory]
    [InlineData("PVEC_TYPE_LITERAL_COLOR, m_LiteralColor: [255, 51, 0]", 1, 0.2, 0)]
    [InlineData("PVEC_TYPE_CP_RELATIVE_POSITION, m_nControlPoint: 1, m_vCPRelativePosition: [1, 2, 3]", 98, 1, 3)]
    [InlineData("PVEC_TYPE_CP_DELTA, m_nControlPoint: 1, m_nDeltaControlPoint: 2", 98, -4, -6)]
    [InlineData("PVEC_TYPE_FLOAT_COMPONENTS, m_FloatComponentY: {m_nType: PF_TYPE_PARTICLE_FLOAT}", 0, 5, 0)]
    [InlineData("PVEC_TYPE_FLOAT_INTERP_OPEN, m_FloatInterp: 2", 2, 2, 2)]
    [InlineData("""
        PVEC_TYPE_FLOAT_INTERP_GRADIENT, m_FloatInterp: 0.25, m_Gradient: {m_Stops: [{m_Color: [0, 0, 255]}, {m_flPosition: 1}]}
        """, 0.25, 0.25, 1)]
    public void A_vector_input_gives(string keys, params object[] expected) =>
        AssertHas(After(Frame, Define(op: $"{{_class: C_OP_SetVec, m_InputValue: {{m_nType: {keys}}}}}")), TINT_RGB, expected);

    [Theory]
    [InlineData("AttractToControlPoint, m_fForceAmount: 25000", -6, -8, 0)]
    [InlineData("AttractToControlPoint, m_fFalloffPower: 0, m_fForceAmount: 5, m_fForceAmountMin: 50, m_bApplyMinForce: 1", -30, -40, 0)]
    [InlineData("RandomForce, m_MinForce: [2, 4, 0], m_MaxForce: [2, 4, 0], m_flOpStrength: 0.5", 1, 2, 0)]
    [InlineData("TwistAroundAxis, m_fForceAmount: 10", -8, 6, 0)]
    public void A_force_pushes_with(string force, float x, float y, float z) => AssertNear(
        new Vector3(x, y, z), After(Frame, Define(more: $"m_ForceGenerators: [{{_class: C_OP_{force}}}]")).GatherForces(default)[0]);

    [Theory]
    [InlineData("ConstrainDistance, m_fMaxDistance: 10", 6, 8, 0)]
    [InlineData("ConstrainDistance, m_fMinDistance: 100", 60, 80, 0)]
    [InlineData("PlanarConstraint, m_nControlPointNumber: 1, m_PointOnPlane: [50, 0, 0], m_PlaneNormal: [1, 0, 0]", 30, 55, 0)]
    [InlineData("ConstrainDistanceToPath, m_flMaxDistance0: 5, m_flMaxDistance1: 5", 3, 4, 0)]
    [InlineData("WorldTraceConstraint, m_flRadiusScale: 3", 30, 40, 5)]
    public void A_constraint_moves_the_particle_to(string constraint, float x, float y, float z)
    {
        var system = After(Frame, Define(more: $"m_Constraints: [{{_class: C_OP_{constraint}}}]"));

        Assert.False(system.Def.Constraints[0].Apply(system));
        AssertHas(system, XYZ, x, y, z);
    }

    [Theory]
    [InlineData("SetControlPointPositions, m_nHeadLocation: 1, m_nCP1: 5", 100, 128, 0)]
    [InlineData("SetSingleControlPointPosition, m_nCP1: 5, m_vecCP1Pos: [1, 1, 1], m_transformInput: 2", 3, 5, 7)]
    [InlineData("SetRandomControlPointPosition, m_nCP1: 5, m_vecCPMinPos: [7, 0, 0], m_vecCPMaxPos: [7, 0, 0]", 7, 0, 0)]
    [InlineData("SetControlPointToCenter, m_nCP1: 5, m_vecCP1Pos: [0, 0, 9]", 30, 40, 9)]
    [InlineData("DistanceBetweenCPsToCP, m_nOutputCP: 5, m_nOutputCPField: 1, m_flInputMax: 400", 0, 0.25, 0)]
    [InlineData("HSVShiftToCP, m_nOutputCP: 5, m_DefaultHSVColor: [0, 0, 255]", 0.667, 1, 1)]
    [InlineData("SetControlPointFieldToScalarExpression, m_nOutputCP: 5, m_nExpression: 7, m_flInput1: 7, m_flInput2: 4", 3, 0, 0)]
    public void A_function_puts_control_point_5_at(string function, float x, float y, float z) => AssertNear(
        new Vector3(x, y, z), After(2 * Frame, Define(more: $"m_PreEmissionOperators: [{{_class: C_OP_{function}}}]")).Cp(5).Pos);

    [Theory]
    [InlineData("SetControlPointOrientation, m_nHeadLocation: 1, m_nCP: 0, m_vecRotation: [0, 90, 0], m_bSetOnce: 1", -1, 0)]
    [InlineData("SetControlPointRotation, m_flRotRate: -180", 0, -1)]
    [InlineData("SetCPOrientationToPointAtCP, m_nInputCP: 2, m_b2DOrientation: 1, m_bPointAway: 1", -0.447, -0.894)]
    public void In_half_a_second_a_function_turns_control_point_0_to(string function, float x, float y) => AssertNear(
        new Vector3(x, y, 0), After(0.5f, Define(more: $"m_PreEmissionOperators: [{{_class: C_OP_{function}}}]")).Cp(0).Fwd);

    [Theory]
    [InlineData("RestartAfterDuration, m_flDurationMin: 0.19, m_flDurationMax: 0.19", 9)]
    [InlineData("RadiusDecay, m_flMinRadius: 5", 0)]
    [InlineData("AlphaDecay, m_flMinAlpha: 0.9", 3)]
    [InlineData("DecayMaintainCount, m_nParticlesToMaintain: 2", 2)]
    [InlineData("DistanceCull, m_flDistance: 49", 0)]
    [InlineData("DistanceCull, m_flDistance: 49, m_bCullInside: 1", 3)]
    [InlineData("PlaneCull, m_nPlaneControlPoint: 1, m_vecPlaneDirection: [1, 0, 0]", 0)]
    [InlineData("PlaneCull, m_nPlaneControlPoint: 1, m_vecPlaneDirection: [1, 0, 0], m_bLocalSpace: 1", 3)]
    [InlineData("EndCapTimedDecay", 3)]
    public void Of_three_particles_an_operator_leaves(string op, int alive) =>
        Assert.Equal(alive, After(0.5f, Define(op: $"{{_class: C_OP_{op}}}", emitter: Emit(3))).Count);

    [Theory]
    [InlineData("ContinuousEmitter, m_flEmitRate: 101", 50, false)]
    [InlineData("ContinuousEmitter, m_flEmitRate: 105, m_flStartTime: 0.15, m_flEmissionDuration: 0.1", 10, true)]
    [InlineData("ContinuousEmitter, m_flEmitRate: 1, m_bForceEmitOnFirstUpdate: 1", 1, false)]
    [InlineData("ContinuousEmitter, m_flEmitRate: 150, m_nLimitPerUpdate: 2", 30, false)]
    [InlineData("InstantaneousEmitter, m_flOpStrength: 0.5", 50, true)]
    [InlineData("InstantaneousEmitter, m_nMaxEmittedPerFrame: 2", 30, false)]
    [InlineData("NoiseEmitter, m_flOutputMin: 10.5, m_flOutputMax: 10.5, m_nScaleControlPoint: 2, m_nScaleControlPointField: 0", 10, false)]
    [InlineData("MaintainEmitter, m_nParticlesToMaintain: 20, m_flEmissionDuration: 0.2", 20, true)]
    [InlineData("MaintainEmitter, m_flEmissionRate: 21", 10, false)]
    public void In_half_a_second_an_emitter_makes(string emitter, int count, bool finished)
    {
        var system = After(0.5f, Define(emitter: $"{{_class: C_OP_{emitter}}}"));

        Assert.Equal((count, finished), (system.Count, system.Def.Emitters[0].Finished(system)));
    }

    [Fact]
    public void The_end_cap_takes_attributes_to_their_goals_and_then_ends_the_particles()
    {
        var system = After(0.2f, Define(op: """
            {_class: C_OP_LerpEndCapScalar, m_flOutput: 25}, {_class: C_OP_LerpEndCapVector, m_nFieldOutput: 6},
            {_class: C_OP_EndCapTimedDecay, m_flDecayTime: 0.55}
            """));
        system.Stop(endCap: true);

        Advance(system, 0.5f);
        AssertHas(system, RADIUS, 15);
        AssertHas(system, TINT_RGB, 0.5, 0.5, 0.5);
        Advance(system, 0.1f);
        Assert.True(system.IsFinished);
    }

    [Fact]
    public void Particles_are_lined_up_and_measured_against_their_neighbours()
    {
        var system = After(Frame, Define(emitter: Emit(3), op: """
            {_class: C_OP_MovementMaintainOffset, m_vecOffset: [10, 0, 0]},
            {_class: C_OP_DifferencePreviousParticle, m_flInputMax: 20, m_flOutputMax: 4}
            """));

        Assert.Equal([(40, 5), (30, 2), (20, 2)], system.Live.ToArray().Select(p => (MathF.Round(p.Pos.X), MathF.Round(p.Radius))));
    }

    [Fact]
    public void A_moving_point_passes_its_velocity_on_and_a_turning_one_swings_locked_particles_round()
    {
        var carried = After(Frame, Define(
            initializer: "{_class: C_INIT_InheritVelocity, m_flVelocityScale: 0.5}",
            op: "{_class: C_OP_RemapCPVelocityToVector}",
            emitter: "{_class: C_OP_InstantaneousEmitter, m_flStartTime: 0.05}"));
        carried.SetCpPos(0, new Vector3(2, 0, 0));
        Advance(carried, Frame);
        AssertHas(carried, Velocity, 30, 30, -40);
        AssertHas(carried, NORMAL, 60, 0, 0);

        var locked = After(Frame, Define(op: "{_class: C_OP_PositionLock, m_bLockRot: 1}"));
        locked.SetCp(0, locked.Cp(1) with { Pos = Vector3.Zero });
        Advance(locked, Frame);
        AssertHas(locked, XYZ, -40, 30, 0);
    }

    [Fact]
    public void Children_start_on_their_parents_particles_swirl_round_them_and_replace_the_dead()
    {
        string follower = Define(
            initializer: "{_class: C_INIT_CreateFromParentParticles, m_bSubFrame: 0, m_flVelocityScale: 0.1}, "
                + "{_class: C_INIT_PositionOffset, m_OffsetMin: [1, 0, 0], m_OffsetMax: [1, 0, 0]}",
            more: "m_ForceGenerators: [{_class: C_OP_ParentVortices, m_flForceScale: 10}]");
        string heir = Define(emitter: "{_class: C_OP_InstantaneousEmitter, m_flInitFromKilledParentParticles: 1.5}");
        var parent = After(Frame, Define(
            emitter: Emit(3), op: "{_class: C_OP_Decay}", more: $"m_Children: [{{m_ChildRef: '{follower}'}}, {{m_ChildRef: '{heir}'}}]"));

        AssertHas(parent.Children[0], Velocity, 0, 3, -4);
        AssertNear(new Vector3(0, 3 * 8, 0), parent.Children[0].GatherForces(default)[0]);
        Assert.Equal(0, parent.Children[1].Count);
        Advance(parent, 1.1f);
        Assert.Equal((0, 4), (parent.Count, parent.Children[1].Count));
    }

    [Theory]
    [InlineData("RenderSprites, m_nOrientationType: PARTICLE_ORIENTATION_WORLD_Z_ALIGNED", 4, 10, 10, 0)]
    [InlineData("RenderSprites, m_nOrientationType: PARTICLE_ORIENTATION_ALIGN_TO_PARTICLE_NORMAL, m_flRadiusScale: 2", 4, 0, 20, 20)]
    [InlineData("RenderSprites, m_flAlphaScale: 0", 0, 0, 0, 0)]
    [InlineData("RenderTrails, m_flLengthScale: 4, m_flRadiusScale: 0.0001", 4, 0, 12, 16)]
    [InlineData("RenderTrails, m_flMinLength: 50, m_flRadiusScale: 0.0001", 4, 0, 30, 40)]
    [InlineData("RenderProjected, m_vecTexturesInput: [{}]", 4, 10, 10, 0)]
    [InlineData("RenderRopes", 0, 0, 0, 0)]
    public void A_renderer_fills_a_box_of(string renderer, int vertices, float x, float y, float z)
    {
        var corners = Drawn(After(Frame, Define(more: $"m_Renderers: [{{_class: C_OP_{renderer}}}]")));

        Assert.Equal(vertices, corners.Length);
        AssertNear(new Vector3(x, y, z), corners.DefaultIfEmpty().Aggregate(Vector3.Max) - corners.DefaultIfEmpty().Aggregate(Vector3.Min));
    }

    [Theory]
    [InlineData(2, "m_bClosedLoop: 0", 11)]
    [InlineData(3, "m_nMinTesselation: 0, m_nMaxTesselation: 0", 2)]
    [InlineData(3, "m_nMinTesselation: 0, m_nMaxTesselation: 0, m_bClosedLoop: 1", 3)]
    public void A_rope_is_divided_by_its_length(int particles, string keys, int quads) =>
        Assert.Equal(4 * quads, Drawn(After(Frame, Define(
            emitter: Emit(particles),
            op: "{_class: C_OP_MovementMaintainOffset, m_vecOffset: [640, 0, 0]}",
            more: $"m_Renderers: [{{_class: C_OP_RenderRopes, {keys}}}]"))).Length);

    private static string Emit(int count) => $"{{_class: C_OP_InstantaneousEmitter, m_nParticlesToEmit: {count}}}";

    /// <summary>The definitions here leave out the quotation marks, or write single ones.</summary>
    private static string Define(string? initializer = null, string op = "", string? emitter = null, string more = "m_nGroupID: 0")
    {
        string text = $$"""
            {
                m_ConstantNormal: [1, 0, 0], m_flConstantRotationSpeed: 90, m_Emitters: [{{emitter ?? Emit(1)}}],
                m_Initializers: [{{Start}}{{(initializer is null ? "" : "," + initializer)}}], m_Operators: [{{op}}], {{more}}
            }
            """;
        return Define(Pack(Word().Replace(text, word => $"\"{word.Value.Trim('\'')}\"")));
    }

    [GeneratedRegex(@"'[^']*'|[A-Za-z_]\w*")]
    private static partial Regex Word();

    private static PSystem After(float seconds, string path)
    {
        var system = new PSystem(PDef.Load(path)!, owner: null);
        system.SetCpPos(0, Vector3.Zero);
        system.SetCp(1, new ControlPoint { Pos = new Vector3(100, 0, 0), Rotation = PMath.QAngle(new Vector3(0, 90, 0)) });
        system.SetCpPos(2, new Vector3(2, 4, 6));
        Advance(system, seconds);
        return system;
    }

    private static void Advance(PSystem system, float seconds)
    {
        for (int i = 0; i < MathF.Round(seconds / Frame); i++)
        {
            system.Update(Frame);
            system.EndFrame();
        }
    }

    private static Vector3[] Drawn(PSystem system)
    {
        var context = new PRenderContext();
        context.LookThrough(Camera.Main!);
        context.Draw(system, sortDistance: 1);
        return [.. context.Buffer.Vertices.ToArray().Select(vertex => PMath.ToSource(vertex.Pos))];
    }

    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"Expected {expected}, found {actual}.");

    /// <summary>Compares as many components of the first particle's attribute as are given.</summary>
    private void AssertHas(PSystem system, int attr, params object[] expected)
    {
        var actual = attr == Velocity ? system.Velocity(0) : system.Live[0].GetVec(attr);
        var wanted = actual;
        foreach (var (axis, value) in expected.Index())
            wanted[axis] = Convert.ToSingle(value);

        AssertNear(wanted, actual);
        Assert.Empty(Logged);
    }
}
