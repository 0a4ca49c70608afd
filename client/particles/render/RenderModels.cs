/*
 * Places a model at each particle of positive scale and alpha. Render resolves the model once,
 * then PlaceOf builds a matrix for each particle from its orientation, scale and offset. If
 * animation is on and the model has an animated form, Pose moves a pooled copy there and sets its
 * sequence and time; otherwise DrawParts issues a draw for each visible submesh. Load sets the
 * fields that steer these choices, with PAttr.UNUSED marking a particle field that is not to be
 * read.
 */
namespace Kelvo.Client.Particles;

/// <summary>Draws a model at each particle: its rigid parts, or a posed copy of its animated form.</summary>
[PClass("C_OP_RenderModels")]
internal sealed class RenderModels : PRenderer
{
    /// <summary>
    /// Serves as the default animation rate and as the frame rate of a sequence that states none.
    /// </summary>
    private const float UsualFps = 30;

    private static readonly PropertyId TintId = "_ObjectTint";
    private static readonly MaterialBlock tintBlock = new();

    // A model looks along z with y up; in particle space it looks along x with z up.
    private static readonly Matrix4x4 ModelToParticleAxes = new() { M12 = -1, M23 = 1, M31 = 1, M44 = 1 };
    /// <summary>
    /// Swapping y and z mirrors space, and so does ModelToParticleAxes. The two mirrorings cancel
    /// in PlaceOf, which leaves Pose a proper rotation to decompose. Changing one matrix alone
    /// would turn models inside out.
    /// </summary>
    private static readonly Matrix4x4 ParticleToEngineAxes = new() { M11 = 1, M23 = 1, M32 = 1, M44 = 1 };

    private FloatInput radiusScale = FloatInput.Zero;
    private string? partName;
    private int modelCp;
    private bool orientZ;
    private bool ignoreNormal;
    private bool ignoreRadius;
    private bool tinted;
    private Vector3 stretch;
    private Vector3 offset;
    private Quaternion turn;
    private int scaleCp;
    private int meshMaskField;
    private bool animated;
    private bool forceLoop;
    private string? activity;
    private string? sequence;
    private FloatInput frameRate = FloatInput.Zero;
    private int sequenceField;
    private int rateField;
    private int frameField;

    public string? FirstModel { get; private set; }

    public override void Warm() => PModelRegistry.Get(FirstModel);

    public override void Render(PSystem s, PRenderContext ctx)
    {
        // The pattern rejects both a missing model and one without rigid parts, even if animation
        // is on.
        if (ResolveModel(s) is not { Parts.Length: > 0 } model)
            return;

        float systemScale = scaleCp >= 0 ? s.Cp(scaleCp).Pos.X : 1;
        for (int i = 0; i < s.Count; i++)
        {
            ref var p = ref s.P[i];
            // Ignoring the radius drops its scale input too. With control point X = 2, radius 3
            // and radius scale 0.5 the result is 3; with the radius ignored it is 2.
            float scale = systemScale * (ignoreRadius ? 1 : p.Radius * radiusScale.Eval(s, i));
            if (scale <= 0 || p.Alpha <= 0)
                continue;

            // The copy is requested by the particle's id rather than its index in the list.
            if (animated && model.Animated is { } template)
                Pose(ModelPool.Of(s, this, (int)p.Id, template), s, i, PlaceOf(p, scale));
            else
                DrawParts(model, ref p, PlaceOf(p, scale), ctx);
        }
    }

    protected override void Load(Kv kv)
    {
        radiusScale = F(kv, "m_flRadiusScale", 1);
        FirstModel = kv["m_ModelList"].Elements().FirstOrDefault()?.String("m_model");
        // The bare file name serves as the part name in ResolveModel; it is null when the list
        // names no model, and then nothing is drawn.
        partName = Path.GetFileNameWithoutExtension(FirstModel);
        modelCp = kv["m_modelInput"].String("m_nType") == "PM_TYPE_CONTROL_POINT" ? kv["m_modelInput"].Int("m_nControlPoint") : 0;
        orientZ = kv.Bool("m_bOrientZ");
        ignoreNormal = kv.Bool("m_bIgnoreNormal");
        ignoreRadius = kv.Bool("m_bIgnoreRadius");
        tinted = !kv.Bool("m_bSuppressTint");
        stretch = kv.Vec3("m_vecComponentScale", Vector3.One);
        offset = kv.Vec3("m_vecLocalOffset");
        turn = PMath.QAngle(kv.Vec3("m_vecLocalRotation"));
        scaleCp = kv.Int("m_nModelScaleCP", -1);
        bool masked = kv.String("m_nSubModelFieldType") == "SUBMODEL_AS_MESHGROUP_MASK";
        // Without the mesh group type the field stays unused, and MeshMaskOf shows all meshes.
        meshMaskField = masked ? kv.Int("m_nSubModelField", PAttr.UNUSED) : PAttr.UNUSED;
        LoadAnimation(kv);
    }

    private void LoadAnimation(Kv kv)
    {
        animated = kv.Bool("m_bAnimated");
        forceLoop = kv.Bool("m_bForceLoopingAnimation");
        activity = kv.String("m_ActivityName");
        sequence = kv.String("m_SequenceName");
        frameRate = F(kv, "m_flAnimationRate", UsualFps);
        sequenceField = kv.Int("m_nAnimationField", PAttr.SEQUENCE_NUMBER1);
        rateField = kv.Bool("m_bScaleAnimationRate") ? kv.Int("m_nAnimationScaleField", PAttr.TRAIL_LENGTH) : PAttr.UNUSED;
        frameField = kv.Bool("m_bManualAnimFrame") ? kv.Int("m_nManualFrameField", PAttr.CREATION_TIME) : PAttr.UNUSED;
    }

    /// <summary>A model that the registry does not know may be a part of the unit behind a control point.</summary>
    private PModel? ResolveModel(PSystem s) => partName is null
        ? null
        : PModelRegistry.Get(FirstModel) ?? (s.Cp(Math.Max(modelCp, 0)).Entity as ParticleEntity)?.BakePart(partName);

    private Matrix4x4 PlaceOf(in Particle p, float scale)
    {
        // The right factor acts first: the model is turned locally, then oriented with the
        // particle.
        var rotation = OrientationOf(p) * turn;
        // Vectors are rows here, so the product reads from left to right: model axes to particle
        // axes, scale and rotation, then engine axes. The translation is set afterwards because
        // the offset is given in particle space; it follows scale and rotation but not stretch.
        var place = ModelToParticleAxes * Maths.Trs(Vector3.Zero, rotation, scale * stretch) * ParticleToEngineAxes;
        place.Translation = PMath.ToOstra(p.Pos + Vector3.Transform(scale * offset, rotation));
        return place;
    }

    private Quaternion OrientationOf(in Particle p)
    {
        // Without a usable normal the three angles decide, converted from radians to the degrees
        // that QAngle is given.
        if (ignoreNormal || p.Normal.LengthSquared() <= 1e-8f)
            return PMath.QAngle(new Vector3(p.Pitch, p.Yaw, p.Rotation) * PMath.Rad2Deg);

        var normal = Vector3.Normalize(p.Normal);
        if (orientZ)
        {
            // The normal becomes z, and ahead is the x axis flattened into the plane across it:
            // normal (0.6, 0, 0.8) gives (0.8, 0, -0.6). Near vertical, x is taken as it is. The
            // particle's rotation then spins the model about the normal.
            var ahead = MathF.Abs(normal.Z) >= 0.99f ? Vector3.UnitX : PMath.SafeNormalize(Vector3.UnitX - normal * normal.X);
            return PMath.FromAxes(ahead, Vector3.Cross(normal, ahead), normal) * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, p.Rotation);
        }

        // Here the normal becomes the forward axis instead, so the rotation is a roll about x.
        var frame = ControlPoint.Identity;
        frame.SetForward(normal);
        return frame.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitX, p.Rotation);
    }

    private int MeshMaskOf(ref Particle p) => meshMaskField == PAttr.UNUSED ? PAnimatedModel.AllMeshes : (int)p.GetFloat(meshMaskField);

    /// <summary>White models need no tint of their own, and so are drawn together.</summary>
    private void DrawParts(PModel model, ref Particle p, in Matrix4x4 place, PRenderContext ctx)
    {
        tintBlock.SetVector(TintId, new Vector4(p.Color, 1));
        var block = tinted && p.Color != Vector3.One ? tintBlock : null;
        int mask = MeshMaskOf(ref p);
        for (int index = 0; index < model.Parts.Length; index++)
        {
            var (mesh, materials, local) = model.Parts[index];
            // The part's index picks its place in the mask. Submeshes beyond the material list
            // reuse the last material, so three submeshes with two materials take 0, 1, 1; an
            // empty list draws nothing, as the index would be -1.
            for (int subMesh = 0; materials.Length > 0 && MeshGroups.Shows(mask, index) && subMesh < mesh.SubMeshCount; subMesh++)
                ctx.DrawModel(mesh, subMesh, materials[Math.Min(subMesh, materials.Length - 1)], local * place, block);
        }
    }

    private void Pose(PAnimatedModel copy, PSystem s, int i, in Matrix4x4 place)
    {
        ref var p = ref s.P[i];
        Matrix4x4.Decompose(place, out var scale, out var rotation, out var position);
        copy.Object.SetPose(position, rotation);
        copy.Object.LocalScale = scale;
        // A copy without sequences is placed and scaled but gets no pose, tint or mask.
        if (copy.Seqs.Length == 0)
            return;

        int index = SequenceOf(copy, s, ref p);
        var seq = copy.Seqs[index];
        // Dividing the frame by the sequence's rate gives seconds: frame 45 at 30 frames a second
        // is 1.5.
        copy.SetPose(index, FrameOf(s, i) / (seq.Fps > 0 ? seq.Fps : UsualFps), forceLoop || seq.Looping);
        if (tinted)
            copy.SetTint((Color)new Vector4(p.Color, 1));
        copy.SetMeshMask(MeshMaskOf(ref p));
    }

    private int SequenceOf(PAnimatedModel copy, PSystem s, ref Particle p)
    {
        // The sequence name is tried first as a name, then as an activity; the activity name
        // counts when no sequence name is given. After that the particle's field decides. The
        // unsigned comparison turns a negative index into a huge one, so both kinds of bad index
        // end at sequence 0.
        int index = copy.ByName(sequence);
        if (index < 0)
            index = copy.ByActivity(sequence ?? activity, s.Seed);
        if (index < 0)
            index = (int)p.GetFloat(sequenceField);
        return (uint)index < copy.Seqs.Length ? index : 0;
    }

    private float FrameOf(PSystem s, int i)
    {
        ref var p = ref s.P[i];
        // A manual frame is taken as it stands, untouched by age or rate. Otherwise age 2 at rate
        // 30 with a field value of 0.5 gives frame 30.
        if (frameField != PAttr.UNUSED)
            return p.GetFloat(frameField);
        return p.Age * frameRate.Eval(s, i) * (rateField == PAttr.UNUSED ? 1 : p.GetFloat(rateField));
    }
}
