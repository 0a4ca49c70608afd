namespace Kelvo.Net;

public record struct TempTree(int Index, Vector3 Pos);

/// <summary>The trees that are cut and those that were planted; snapshots carry neither.</summary>
public sealed class WorldStateInfo
{
    public readonly List<TempTree> Temp = [];

    public int Tick;
    public int TreeCount;
    public byte[] DeadMask = [];

    public static int MaskBytes(int treeCount) => (treeCount + 7) / 8;

    public bool IsDead(int tree) => InMask(tree) && (DeadMask[tree / 8] & (1 << (tree % 8))) != 0;

    public void SetDead(int tree)
    {
        if (InMask(tree))
            DeadMask[tree / 8] |= (byte)(1 << (tree % 8));
    }

    /// <summary>Makes room for so many trees, all standing.</summary>
    public void Prepare(int treeCount)
    {
        TreeCount = treeCount;
        if (DeadMask.Length == MaskBytes(treeCount))
            Array.Clear(DeadMask);
        else
            DeadMask = new byte[MaskBytes(treeCount)];
    }

    private bool InMask(int tree) => tree >= 0 && tree / 8 < DeadMask.Length;
}
