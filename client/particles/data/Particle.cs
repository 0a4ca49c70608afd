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

    private const int NotStored = -1;

    private static readonly int[] Offsets = MeasureOffsets();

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

    /// <summary>For each attribute, how many bytes into a particle it begins.</summary>
    private static int[] MeasureOffsets()
    {
        int[] offsets = new int[PAttr.Count];
        Array.Fill(offsets, NotStored);
        var p = default(Particle);
        offsets[PAttr.XYZ] = OffsetOf(ref p.Pos.X);
        offsets[PAttr.LIFE_DURATION] = OffsetOf(ref p.Lifetime);
        offsets[PAttr.PREV_XYZ] = OffsetOf(ref p.PrevPos.X);
        offsets[PAttr.RADIUS] = OffsetOf(ref p.Radius);
        offsets[PAttr.ROTATION] = OffsetOf(ref p.Rotation);
        offsets[PAttr.ROTATION_SPEED] = OffsetOf(ref p.RotationSpeed);
        offsets[PAttr.TINT_RGB] = OffsetOf(ref p.Color.X);
        offsets[PAttr.ALPHA] = OffsetOf(ref p.Alpha);
        offsets[PAttr.CREATION_TIME] = OffsetOf(ref p.CreationTime);
        offsets[PAttr.SEQUENCE_NUMBER] = OffsetOf(ref p.Sequence);
        offsets[PAttr.TRAIL_LENGTH] = OffsetOf(ref p.TrailLength);
        offsets[PAttr.PARTICLE_ID] = OffsetOf(ref p.Id);
        offsets[PAttr.YAW] = OffsetOf(ref p.Yaw);
        offsets[PAttr.SEQUENCE_NUMBER1] = OffsetOf(ref p.Sequence1);
        offsets[PAttr.HITBOX_INDEX] = OffsetOf(ref p.Hitbox);
        offsets[PAttr.HITBOX_RELATIVE_XYZ] = OffsetOf(ref p.HitboxRel.X);
        offsets[PAttr.ALPHA2] = OffsetOf(ref p.Alpha2);
        offsets[PAttr.SCRATCH_VEC] = OffsetOf(ref p.ScratchVec.X);
        offsets[PAttr.SCRATCH_FLOAT] = OffsetOf(ref p.Scratch);
        offsets[PAttr.PITCH] = OffsetOf(ref p.Pitch);
        offsets[PAttr.NORMAL] = OffsetOf(ref p.Normal.X);
        offsets[PAttr.GLOW_RGB] = OffsetOf(ref p.GlowRgb.X);
        offsets[PAttr.GLOW_ALPHA] = OffsetOf(ref p.GlowAlpha);
        offsets[PAttr.SCRATCH_FLOAT1] = OffsetOf(ref p.Scratch1);
        offsets[PAttr.SCRATCH_FLOAT2] = OffsetOf(ref p.Scratch2);
        offsets[PAttr.SCRATCH_VEC2] = OffsetOf(ref p.ScratchVec2.X);
        offsets[PAttr.PARENT_PARTICLE_INDEX] = OffsetOf(ref p.ParentIndex);
        offsets[PAttr.FORCE_SCALE] = OffsetOf(ref p.ForceScale);
        offsets[PAttr.MANUAL_ANIMATION_FRAME] = OffsetOf(ref p.ManualFrame);
        offsets[PAttr.SHADER_EXTRA_DATA_1] = OffsetOf(ref p.ShaderExtra1);
        offsets[PAttr.SHADER_EXTRA_DATA_2] = OffsetOf(ref p.ShaderExtra2);
        offsets[PAttr.PARENT_PARTICLE_ID] = OffsetOf(ref p.ParentId);
        offsets[PAttr.ROPE_SEGMENT_ID] = OffsetOf(ref p.RopeSegment);
        return offsets;

        int OffsetOf(ref float field) => (int)Unsafe.ByteOffset(ref Unsafe.As<Particle, float>(ref p), ref field);
    }

    /// <summary>The first float of an attribute, or a null reference.</summary>
    [UnscopedRef]
    private ref float Field(int attr)
    {
        int offset = (uint)attr < Offsets.Length ? Offsets[attr] : NotStored;
        if (offset == NotStored)
            return ref Unsafe.NullRef<float>();
        return ref Unsafe.AddByteOffset(ref Unsafe.As<Particle, float>(ref this), offset);
    }
}
