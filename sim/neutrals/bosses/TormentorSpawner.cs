namespace Kelvo.Sim;

/// <summary>Brings the second boss up, and back after each death.</summary>
public sealed class TormentorSpawner : SimComponent
{
    /// <summary>Null on a map without its two spots.</summary>
    public static TormentorSpawner? Instance { get; private set; }

    /// <summary>A match time; negative while the boss lives.</summary>
    public float NextSpawn { get; private set; } = TormentorUnit.FirstSpawn;

    protected override SimPhase Phase => SimPhase.Spawn;

    public void Died() => NextSpawn = KelvoVision.MatchTime + TormentorUnit.RespawnTime;

    public override void SimTick()
    {
        if (NextSpawn < 0 || KelvoVision.MatchTime < NextSpawn)
            return;

        NextSpawn = -1;
        TormentorUnit.Spawn(TormentorUnit.SpotNow);
    }

    protected override void OnCreate() => Instance = this;

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
    }
}
