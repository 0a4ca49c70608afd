using System.Runtime.InteropServices;

namespace Kelvo.Engine;

/// <summary>Keeps copies of the matrices and blocks of draws that run later, and reuses the memory after <see cref="Clear"/>.</summary>
internal sealed class DrawArguments
{
    private readonly List<Matrix4x4> matrices = [];
    private readonly List<MaterialBlock> blocks = [];

    private int usedBlocks;

    public ReadOnlySpan<Matrix4x4> this[Range range] => CollectionsMarshal.AsSpan(matrices)[range];

    public Range Keep(ReadOnlySpan<Matrix4x4> source)
    {
        matrices.AddRange(source);
        return (matrices.Count - source.Length)..matrices.Count;
    }

    public MaterialBlock? Keep(MaterialBlock? source)
    {
        if (source is null || source.IsEmpty)
            return null;

        if (usedBlocks == blocks.Count)
            blocks.Add(new MaterialBlock());

        var copy = blocks[usedBlocks++];
        copy.CopyFrom(source);
        return copy;
    }

    public void Clear()
    {
        matrices.Clear();
        usedBlocks = 0;
    }
}
