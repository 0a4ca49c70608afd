namespace Kelvo.Engine;

/// <summary>The kind of a value in a packed particle file; the numbers are its tags.</summary>
public enum KvType : byte
{
    Null,
    False,
    True,
    Int,
    Float,
    String,
    Array,
    Object,
    FloatArray,
}
