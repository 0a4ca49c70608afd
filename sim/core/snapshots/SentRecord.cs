using System.Runtime.InteropServices;

namespace Kelvo.Sim;

/// <summary>Who was told of which running effect, sound or projectile: one record for all, with a bit for each player.</summary>
public static class SentRecord
{
    private static readonly Dictionary<int, (ulong Players, int LastTick)> byId = [];

    public static int Count => byId.Count;

    internal static bool Has(MatchServer.Player player, int id) => (byId.GetValueOrDefault(id).Players & BitOf(player)) != 0;

    internal static void Add(MatchServer.Player player, int id)
    {
        ref var entry = ref CollectionsMarshal.GetValueRefOrAddDefault(byId, id, out _);
        entry.Players |= BitOf(player);
        entry.LastTick = MatchServer.Tick;
    }

    /// <summary>False when the player was never told.</summary>
    internal static bool Remove(MatchServer.Player player, int id)
    {
        if (!Has(player, id))
            return false;

        ref var entry = ref CollectionsMarshal.GetValueRefOrNullRef(byId, id);
        entry.Players &= ~BitOf(player);
        if (entry.Players == 0)
            byId.Remove(id);
        return true;
    }

    internal static void Forget(MatchServer.Player player)
    {
        foreach (int id in byId.Keys)
            Remove(player, id);
    }

    /// <summary>Most effects and sounds end by themselves and are never released, so the record would grow for ever.</summary>
    internal static void ForgetSilent()
    {
        foreach (var (id, entry) in byId)
        {
            if (MatchServer.Tick - entry.LastTick <= MatchServer.SentForget)
                continue;

            byId.Remove(id);
            foreach (var player in MatchServer.Players)
            {
                if ((entry.Players & BitOf(player)) != 0)
                    player.HighestForgotten = Math.Max(player.HighestForgotten, id);
            }
        }
    }

    internal static void Clear() => byId.Clear();

    // Only humans are told anything, and they get a match's first ids.
    private static ulong BitOf(MatchServer.Player player) => 1UL << player.Id;
}
