namespace Kelvo.Sim;

/// <summary>A binary heap of plain numbers: half the memory traffic of a priority queue whose elements are part of their keys.</summary>
internal sealed class MinHeap
{
    private long[] keys = new long[1024];
    private int count;

    public void Clear() => count = 0;

    public void Push(long key)
    {
        if (count == keys.Length)
            Array.Resize(ref keys, 2 * count);

        int at = count++;
        while (at > 0 && key < keys[(at - 1) / 2])
        {
            keys[at] = keys[(at - 1) / 2];
            at = (at - 1) / 2;
        }
        keys[at] = key;
    }

    public bool TryPop(out long smallest)
    {
        long[] heap = keys;
        smallest = heap[0];
        if (count == 0)
            return false;

        // The last key stays behind the end for the moment, so a left child always has a neighbour to compare with.
        int end = --count;
        long moved = heap[end];
        int at = 0;
        for (int child = 1; child < end; child = 2 * at + 1)
        {
            child += heap[child + 1] < heap[child] ? 1 : 0;
            if (moved <= heap[child])
                break;
            heap[at] = heap[child];
            at = child;
        }
        heap[at] = moved;
        return true;
    }
}
