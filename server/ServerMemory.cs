namespace Kelvo.Server;

/// <summary>
/// Keeps the process small. Left alone, the collector lets tens of megabytes of garbage gather before it looks, and the UDP library
/// makes a little with every datagram. Its settings are the game's too, so the server asks for collections itself.
/// </summary>
internal sealed class ServerMemory
{
    private const long MostGarbageBytes = 1 << 20;

    private long allocatedAtCollection;

    /// <summary>A match allocates next to nothing, so what loading left behind would otherwise stay for good.</summary>
    public void OnPhaseChanged(ServerLobby.Phase phase)
    {
        if (phase == ServerLobby.Phase.Match)
            Collect(GC.MaxGeneration, GCCollectionMode.Aggressive);
    }

    /// <summary>For the idle time after a frame.</summary>
    public void CollectWhenDue()
    {
        if (GC.GetTotalAllocatedBytes() - allocatedAtCollection >= MostGarbageBytes)
            Collect(generation: 1, GCCollectionMode.Forced);
    }

    private void Collect(int generation, GCCollectionMode mode)
    {
        GC.Collect(generation, mode, blocking: true, compacting: true);
        NativeHeap.ReturnFreeMemory();
        allocatedAtCollection = GC.GetTotalAllocatedBytes();
    }
}
