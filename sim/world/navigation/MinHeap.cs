namespace Kelvo.Sim;

/// <summary>
/// A binary heap of plain numbers: half the memory traffic of a priority queue whose elements are part of their keys. The place of the
/// smallest stays open after it was taken: a search goes on by adding its neighbours, and the first of them seldom sinks far.
/// </summary>
internal sealed class MinHeap
{
    private long[] keys = new long[1024];
    private int count;
    private bool topIsOpen;

    public void Clear()
    {
        count = 0;
        topIsOpen = false;
    }

    public void Push(long key)
    {
        if (topIsOpen)
        {
            FillTop(key);
            return;
        }

        // One place stays free behind the end, for FillTop.
        int at = count++;
        if (count == keys.Length)
            Array.Resize(ref keys, 2 * count);

        while (at > 0 && key < keys[(at - 1) / 2])
        {
            keys[at] = keys[(at - 1) / 2];
            at = (at - 1) / 2;
        }
        keys[at] = key;
    }

    public bool TryPop(out long smallest)
    {
        if (topIsOpen)
            FillTop(keys[--count]);

        smallest = keys[0];
        topIsOpen = count > 0;
        return topIsOpen;
    }

    private void FillTop(long key)
    {
        topIsOpen = false;
        long[] heap = keys;

        // Behind the end, so that a left child always has a neighbour to compare with.
        heap[count] = key;
        int at = 0;
        for (int child = 1; child < count; child = 2 * at + 1)
        {
            child += heap[child + 1] < heap[child] ? 1 : 0;
            if (key <= heap[child])
                break;
            heap[at] = heap[child];
            at = child;
        }
        heap[at] = key;
    }
}
