namespace Kelvo.Sim;

/// <summary>Puts the main boss into its pit, and back there at a random time after each death. Times are match seconds.</summary>
public sealed class RoshanSpawner : SimComponent
{
    public const float RespawnMinTime = 480;
    public const float RespawnMaxTime = 660;

    /// <summary>Null on a map without pits.</summary>
    public static RoshanSpawner? Instance { get; private set; }

    /// <summary>Negative while the boss lives.</summary>
    public float RespawnAt { get; private set; } = -1;

    public float RespawnMin { get; private set; } = -1;
    public float RespawnMax { get; private set; } = -1;
    public float DiedAt { get; private set; } = -1;

    protected override SimPhase Phase => SimPhase.Spawn;

    public void Died()
    {
        DiedAt = KelvoVision.MatchTime;
        RespawnMin = DiedAt + RespawnMinTime;
        RespawnMax = DiedAt + RespawnMaxTime;
        RespawnAt = SimRandom.Range(RespawnMin, RespawnMax);
    }

    public override void SimTick()
    {
        if (RespawnAt < 0 || KelvoVision.MatchTime < RespawnAt)
            return;

        RespawnAt = -1;
        RoshanUnit.Spawn();
    }

    protected override void OnStart()
    {
        if (!RoshanUnit.LoadPits())
        {
            Enabled = false;
            return;
        }

        Instance = this;
        RoshanUnit.Spawn();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (Instance == this)
            Instance = null;
    }
}
