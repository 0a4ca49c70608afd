using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>
/// Named values for shaders. A draw takes each value from its block, else from its material, else from <see cref="Shader.Globals"/>;
/// what is set nowhere reads as zero, a texture as white. Colours arrive in the shader as they were given.
/// </summary>
public abstract class ShaderValues
{
    private static long stamps;

    private ShaderValue[] values = [];
    private int count;

    // By property index: the position in values plus one, or 0.
    private ushort[] slots = [];

    public bool IsEmpty => count == 0;

    public bool IsSet(PropertyId id) => SlotOf(id) >= 0;

    public void SetFloat(PropertyId id, float value) => SetVector(id, new Vector4(value, 0, 0, 0));

    public void SetInt(PropertyId id, int value) => SetFloat(id, value);

    public void SetColor(PropertyId id, Color value) => SetVector(id, value);

    public void SetVector(PropertyId id, Vector4 value)
    {
        ref var entry = ref Entry(id);
        entry.Vector = value;
        entry.Count = 0;
    }

    public void SetTexture(PropertyId id, Texture? value) => Entry(id).Texture = value;

    public void SetMatrix(PropertyId id, in Matrix4x4 value) =>
        SetVectorArray(id, MemoryMarshal.Cast<Matrix4x4, Vector4>(new ReadOnlySpan<Matrix4x4>(in value)));

    /// <summary>Copies the values of a uniform array, or one value for each instance of an instanced draw.</summary>
    public void SetVectorArray(PropertyId id, ReadOnlySpan<Vector4> array) => array.CopyTo(NewArray(id, array.Length));

    public void SetFloatArray(PropertyId id, ReadOnlySpan<float> array)
    {
        var elements = NewArray(id, array.Length);
        for (int i = 0; i < array.Length; i++)
            elements[i] = new Vector4(array[i], 0, 0, 0);
    }

    public float GetFloat(PropertyId id) => Find(id).Vector.X;

    public Vector4 GetVector(PropertyId id) => Find(id).Vector;

    public Texture? GetTexture(PropertyId id) => Find(id).Texture;

    internal static ref readonly ShaderValue Resolve(PropertyId id, ShaderValues? block, ShaderValues material)
    {
        if (block?.SlotOf(id) is >= 0 and var own)
            return ref block.values[own];

        int slot = material.SlotOf(id);
        return ref slot >= 0 ? ref material.values[slot] : ref Shader.Globals.Find(id);
    }

    private protected void ClearValues()
    {
        foreach (ref var value in values.AsSpan(0, count))
        {
            slots[value.Id.Index] = 0;
            value = new ShaderValue { Array = value.Array };
        }

        count = 0;
    }

    private protected void CopyValues(ShaderValues source)
    {
        if (source == this)
            return;

        ClearValues();
        foreach (ref readonly var value in source.values.AsSpan(0, source.count))
        {
            ref var entry = ref Entry(value.Id);
            entry.Vector = value.Vector;
            entry.Texture = value.Texture;
            entry.Stamp = value.Stamp;
            value.Elements.CopyTo(entry.Resize(value.Count));
        }
    }

    private int SlotOf(PropertyId id) => (uint)id.Index < (uint)slots.Length ? slots[id.Index] - 1 : -1;

    private ref readonly ShaderValue Find(PropertyId id)
    {
        int slot = SlotOf(id);
        return ref slot >= 0 ? ref values[slot] : ref ShaderValue.Zero;
    }

    private Span<Vector4> NewArray(PropertyId id, int length)
    {
        ref var entry = ref Entry(id);
        entry.Stamp = ++stamps;
        return entry.Resize(length);
    }

    private ref ShaderValue Entry(PropertyId id)
    {
        int slot = SlotOf(id);
        if (slot >= 0)
            return ref values[slot];

        if (id.Index >= slots.Length)
            Array.Resize(ref slots, (int)BitOperations.RoundUpToPowerOf2((uint)id.Index + 1));

        if (count == values.Length)
            Array.Resize(ref values, Math.Max(4, count * 2));

        values[count].Id = id;
        slots[id.Index] = (ushort)++count;
        return ref values[count - 1];
    }
}
