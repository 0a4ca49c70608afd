namespace Kelvo.Sim;

/// <summary>The main boss. Nothing spawns it yet, so its events are never raised.</summary>
public sealed class RoshanUnit : Unit
{
    /// <summary>The killing team, and how often the boss has fallen.</summary>
    public static event Action<Team, int>? Killed { add { } remove { } }

    public static event Action<Team>? Roared { add { } remove { } }
}

/// <summary>The second boss. Nothing spawns it yet, so its event is never raised.</summary>
public sealed class TormentorUnit : Unit
{
    public static Vector3 RadiantSpot;
    public static Vector3 DireSpot;

    /// <summary>The killing team, and the hero who received the shard.</summary>
    public static event Action<Team, HeroUnit?>? Killed { add { } remove { } }
}

/// <summary>The place of the main boss's schedule; it spawns nothing yet.</summary>
public sealed class RoshanSpawner : Component;

/// <summary>The place of the second boss's schedule; it spawns nothing yet.</summary>
public sealed class TormentorSpawner : Component;

/// <summary>What each side knows of the bosses. While there are none, that is <see cref="BossStatus.None"/>.</summary>
public static class BossTimers
{
    public static BossState Roshan(Team side) => default;

    public static BossState Tormentor(Team side) => default;

    [ClearAtWorldStart]
    public static void Reset()
    {
    }

    public static void Tick()
    {
    }
}
