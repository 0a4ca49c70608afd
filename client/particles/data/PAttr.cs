using System.Diagnostics.CodeAnalysis;

namespace Kelvo.Client.Particles;

/// <summary>The numbers by which definitions name the attributes of a particle.</summary>
[SuppressMessage("Naming", "CA1707", Justification = "Spelled as the effect format spells them.")]
public static class PAttr
{
    public const int XYZ = 0;
    public const int LIFE_DURATION = 1;
    public const int PREV_XYZ = 2;
    public const int RADIUS = 3;
    public const int ROTATION = 4;
    public const int ROTATION_SPEED = 5;
    public const int TINT_RGB = 6;
    public const int ALPHA = 7;
    public const int CREATION_TIME = 8;
    public const int SEQUENCE_NUMBER = 9;
    public const int TRAIL_LENGTH = 10;
    public const int PARTICLE_ID = 11;
    public const int YAW = 12;
    public const int SEQUENCE_NUMBER1 = 13;
    public const int HITBOX_INDEX = 14;
    public const int HITBOX_RELATIVE_XYZ = 15;
    public const int ALPHA2 = 16;
    public const int SCRATCH_VEC = 17;
    public const int SCRATCH_FLOAT = 18;
    public const int UNUSED = 19;
    public const int PITCH = 20;
    public const int NORMAL = 21;
    public const int GLOW_RGB = 22;
    public const int GLOW_ALPHA = 23;
    public const int SCENE_OBJECT_PTR = 24;
    public const int MODEL_HELPER_PTR = 25;
    public const int SCRATCH_FLOAT1 = 26;
    public const int SCRATCH_FLOAT2 = 27;
    public const int SCENE_OBJECT_PTR2 = 28;
    public const int REFCOUNTED_PTR = 29;
    public const int SCRATCH_VEC2 = 30;
    public const int BONE_INDICES = 31;
    public const int BONE_WEIGHTS = 32;
    public const int PARENT_PARTICLE_INDEX = 33;
    public const int FORCE_SCALE = 34;
    public const int MODEL_HELPER_PTR2 = 35;
    public const int MODEL_HELPER_PTR3 = 36;
    public const int MODEL_HELPER_PTR4 = 37;
    public const int MANUAL_ANIMATION_FRAME = 38;
    public const int SHADER_EXTRA_DATA_1 = 39;
    public const int SHADER_EXTRA_DATA_2 = 40;
    public const int BOX_MINS = 41;
    public const int BOX_MAXS = 42;
    public const int BOX_ANGLES = 43;
    public const int BOX_FLAGS = 44;
    public const int USER_EVENT_STATES = 45;
    public const int PARENT_PARTICLE_ID = 46;
    public const int ROPE_SEGMENT_ID = 47;
    public const int ROPE_SEGMENT_DATA = 48;
    public const int Count = 49;

    public static bool IsVector(int attr) =>
        attr is XYZ or PREV_XYZ or TINT_RGB or HITBOX_RELATIVE_XYZ or SCRATCH_VEC or NORMAL or GLOW_RGB or SCRATCH_VEC2
            or BONE_INDICES or BONE_WEIGHTS or BOX_MINS or BOX_MAXS or BOX_ANGLES or ROPE_SEGMENT_DATA;

    public static bool IsInt(int attr) =>
        attr is PARTICLE_ID or HITBOX_INDEX or PARENT_PARTICLE_INDEX or BOX_FLAGS or USER_EVENT_STATES or PARENT_PARTICLE_ID
            or ROPE_SEGMENT_ID;

    public static float DefaultFloat(int attr) => attr switch
    {
        TRAIL_LENGTH => 0.1f,
        HITBOX_INDEX or PARENT_PARTICLE_INDEX or PARENT_PARTICLE_ID => -1,
        ALPHA2 or FORCE_SCALE => 1,
        _ => 0,
    };
}
