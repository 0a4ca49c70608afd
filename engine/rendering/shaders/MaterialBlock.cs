namespace Kelvo.Engine;

/// <summary>Values that override those of the material for one renderer or one draw. Whoever takes a block copies it.</summary>
public sealed class MaterialBlock : ShaderValues
{
    public void Clear() => ClearValues();

    public void CopyFrom(ShaderValues source) => CopyValues(source);
}
