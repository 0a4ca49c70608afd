using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Kelvo.Client.Particles;

/// <summary>One particle, in game units with z up. Its velocity is implicit in <see cref="Pos"/> and <see cref="PrevPos"/>.</summary>
public struct Particle
{
    // What nearly every step and draw touches stands together, to share cache lines.
    public Vector3 Pos;
    public Vector3 PrevPos;
    public float Age;
    public float Lifetime;
    public float CreationTime;
    public float Radius;
    public float Rotation;
    public float RotationSpeed;
    public Vector3 Color;
    public float Alpha;
    public float Alpha2;
    public float Sequence;
    public float Id;
    public float ForceScale;
    public bool Dead;

    public float TrailLength;
    public float Yaw;
    public float Sequence1;
    public float Hitbox;
    public Vector3 HitboxRel;
    public Vector3 ScratchVec;
    public float Scratch;
    public float Pitch;
    public Vector3 Normal;
    public Vector3 GlowRgb;
    public float GlowAlpha;
    public float Scratch1;
    public float Scratch2;
    public Vector3 ScratchVec2;
    public float ParentIndex;
    public float ManualFrame;
    public float ShaderExtra1;
    public float ShaderExtra2;
    public float ParentId;
    public float RopeSegment;

    public readonly float NormalizedAge => Lifetime > 0 ? Age / Lifetime : 1;

    /// <summary>A scalar attribute, or the x of a vector; 0 for an attribute that is not stored.</summary>
    public float GetFloat(int attr)
    {
        ref float field = ref Field(attr);
        return Unsafe.IsNullRef(ref field) ? 0 : field;
    }

    /// <summary>A vector attribute, or a scalar on all three axes.</summary>
    public Vector3 GetVec(int attr)
    {
        ref float field = ref Field(attr);
        if (Unsafe.IsNullRef(ref field))
            return Vector3.Zero;
        return PAttr.IsVector(attr) ? Unsafe.As<float, Vector3>(ref field) : new Vector3(field);
    }

    public float GetComponent(int attr, int component) => GetVec(attr).Axis(component);

    public void SetFloat(int attr, float value) => SetVec(attr, new Vector3(value));

    public void SetVec(int attr, Vector3 value)
    {
        ref float field = ref Field(attr);
        if (Unsafe.IsNullRef(ref field))
            return;

        if (PAttr.IsVector(attr))
        {
            Unsafe.As<float, Vector3>(ref field) = value;
        }
        else
        {
            field = value.X;
        }
    }

    public void AddFloat(int attr, float change) => SetFloat(attr, GetFloat(attr) + change);

    /// <summary>Moves a vector attribute by <paramref name="share"/> of the way to a goal.</summary>
    public void BlendVec(int attr, Vector3 goal, float share) => SetVec(attr, PMath.Lerp(GetVec(attr), goal, share));

    /// <summary>As <see cref="SetVec"/>, but a new position does not turn into velocity.</summary>
    public void SetVecKeepingVelocity(int attr, Vector3 value)
    {
        if (attr == PAttr.XYZ)
        {
            Shift(value - Pos);
        }
        else
        {
            SetVec(attr, value);
        }
    }

    /// <summary>Moves the particle and keeps its velocity.</summary>
    public void Shift(Vector3 offset)
    {
        Pos += offset;
        PrevPos += offset;
    }

    /// <summary>Puts the particle at <paramref name="position"/> as if its last step had been <paramref name="lastMove"/>.</summary>
    public void Place(Vector3 position, Vector3 lastMove = default)
    {
        Pos = position;
        PrevPos = position - lastMove;
    }

    /// <summary>The first float of an attribute, or a null reference.</summary>
    [UnscopedRef]
    private ref float Field(int attr)
    {
        switch (attr)
        {
            case PAttr.XYZ: return ref Pos.X;
            case PAttr.LIFE_DURATION: return ref Lifetime;
            case PAttr.PREV_XYZ: return ref PrevPos.X;
            case PAttr.RADIUS: return ref Radius;
            case PAttr.ROTATION: return ref Rotation;
            case PAttr.ROTATION_SPEED: return ref RotationSpeed;
            case PAttr.TINT_RGB: return ref Color.X;
            case PAttr.ALPHA: return ref Alpha;
            case PAttr.CREATION_TIME: return ref CreationTime;
            case PAttr.SEQUENCE_NUMBER: return ref Sequence;
            case PAttr.TRAIL_LENGTH: return ref TrailLength;
            case PAttr.PARTICLE_ID: return ref Id;
            case PAttr.YAW: return ref Yaw;
            case PAttr.SEQUENCE_NUMBER1: return ref Sequence1;
            case PAttr.HITBOX_INDEX: return ref Hitbox;
            case PAttr.HITBOX_RELATIVE_XYZ: return ref HitboxRel.X;
            case PAttr.ALPHA2: return ref Alpha2;
            case PAttr.SCRATCH_VEC: return ref ScratchVec.X;
            case PAttr.SCRATCH_FLOAT: return ref Scratch;
            case PAttr.PITCH: return ref Pitch;
            case PAttr.NORMAL: return ref Normal.X;
            case PAttr.GLOW_RGB: return ref GlowRgb.X;
            case PAttr.GLOW_ALPHA: return ref GlowAlpha;
            case PAttr.SCRATCH_FLOAT1: return ref Scratch1;
            case PAttr.SCRATCH_FLOAT2: return ref Scratch2;
            case PAttr.SCRATCH_VEC2: return ref ScratchVec2.X;
            case PAttr.PARENT_PARTICLE_INDEX: return ref ParentIndex;
            case PAttr.FORCE_SCALE: return ref ForceScale;
            case PAttr.MANUAL_ANIMATION_FRAME: return ref ManualFrame;
            case PAttr.SHADER_EXTRA_DATA_1: return ref ShaderExtra1;
            case PAttr.SHADER_EXTRA_DATA_2: return ref ShaderExtra2;
            case PAttr.PARENT_PARTICLE_ID: return ref ParentId;
            case PAttr.ROPE_SEGMENT_ID: return ref RopeSegment;
            default: return ref Unsafe.NullRef<float>();
        }
    }
}
