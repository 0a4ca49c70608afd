/*
 * Writes one fixed set of material values into each new particle. Load builds a table of attribute
 * and value pairs and declares the attributes in it, and Init copies that table into the given
 * range of particles. Strength has no effect on the values.
 */
namespace Kelvo.Client.Particles;

/// <summary>
/// Stores a status effect's material values in particle attributes, where the unit's view reads them. -1 means "not set".
/// </summary>
[PClass("C_INIT_StatusEffect")]
internal sealed class InitStatusEffect : PInitializer
{
    /// <summary>
    /// The names are matched as a list, so their order carries the meaning and must not change.
    /// </summary>
    private static readonly string[] ComboNames =
    [
        "DETAIL_2_COMBO_UNINITIALIZED", "DETAIL_2_COMBO_OFF", "DETAIL_2_COMBO_ADD", "DETAIL_2_COMBO_ADD_SELF_ILLUM",
        "DETAIL_2_COMBO_MOD2X", "DETAIL_2_COMBO_MUL", "DETAIL_2_COMBO_CROSSFADE",
    ];

    /// <summary>
    /// Empty until Load fills it, in which case Init writes nothing.
    /// </summary>
    private (int Field, Vector3 Value)[] values = [];

    public override void Init(PSystem s, int start, int count, float strength)
    {
        foreach (ref var p in s.P.AsSpan(start, count))
        {
            foreach (var (field, value) in values)
                p.SetVec(field, value);
        }
    }

    protected override void Load(Kv kv)
    {
        float Number(string key) => kv.Float(key, -1);
        // One number fills all three components, so scalar attributes can share the table and
        // SetVec with the vector ones.
        Vector3 Scalar(string key) => new(Number(key));
        Vector3 Three(string x, string y, string z) => new(Number(x), Number(y), Number(z));

        // The attributes serve as storage here: XYZ holds two scales and a zero, not a place, so
        // an operator that moves or fades these particles would spoil the values. Colours are
        // divided by 255, so 51 is stored as 0.2, and they do not get the -1 default.
        values =
        [
            (PAttr.XYZ, new Vector3(Number("m_flSpecularScale"), 0, Number("m_flDiffuseWarpBlendToFull"))),
            (PAttr.PREV_XYZ, Three("m_flSpecularExponent", "m_flSpecularExponentBlendToFull", "m_flSpecularBlendToFull")),
            (PAttr.RADIUS, Scalar("m_flDetail2Scale")),
            (PAttr.ROTATION, Scalar("m_flColorWarpIntensity")),
            (PAttr.ROTATION_SPEED, Scalar("m_flDetail2Rotation")),
            (PAttr.TINT_RGB, kv.Vec3("m_specularColor") / 255),
            (PAttr.ALPHA, Scalar("m_flDetail2BlendFactor")),
            (PAttr.SEQUENCE_NUMBER, new Vector3(kv.Enum("m_nDetail2Combo", -1, ComboNames, -1))),
            (PAttr.TRAIL_LENGTH, Scalar("m_flEnvMapIntensity")),
            (PAttr.YAW, Scalar("m_flAmbientScale")),
            (PAttr.SEQUENCE_NUMBER1, Scalar("m_flRimLightScale")),
            (PAttr.HITBOX_RELATIVE_XYZ,
                Three("m_flReflectionsTintByBaseBlendToNone", "m_flMetalnessBlendToFull", "m_flSelfIllumBlendToFull")),
            (PAttr.GLOW_RGB, kv.Vec3("m_rimLightColor") / 255),
        ];
        // The mask is built from the table itself, one bit per field, so an added entry is
        // declared without further work.
        Declare(values.Aggregate(0UL, (mask, entry) => mask | Bit(entry.Field)));
    }
}
