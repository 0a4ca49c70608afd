using Kelvo.Client.Particles;

namespace Kelvo.Client;

/// <summary>Tells the session log what the game is doing: a status line every few seconds, and a mark for each notable moment.</summary>
internal sealed class SessionPulse : Component
{
    private const float PulsePeriod = 5;

    private float next;
    private float last;
    private int frames;

    private static string MemoryLine
    {
        get
        {
            var managed = GC.GetGCMemoryInfo();
            return $"память {managed.HeapSizeBytes >> 20}/{managed.TotalCommittedBytes >> 20} МБ, куча {GC.GetTotalMemory(false) >> 20}, "
                + $"система {managed.MemoryLoadBytes >> 20}, rss {AndroidExitInfo.RssMb()}";
        }
    }

    protected override void OnCreate() => Object.KeepAcrossScenes();

    protected override void OnEnable()
    {
        Device.Paused += KelvoCrashReport.OnPause;
        Device.LowMemory += OnLowMemory;
        Scenes.Loaded += OnSceneLoaded;
        GameClient.MatchEvent += OnMatchEvent;
        ClientWorld.Created += OnCreated;
    }

    protected override void OnDisable()
    {
        Device.Paused -= KelvoCrashReport.OnPause;
        Device.LowMemory -= OnLowMemory;
        Scenes.Loaded -= OnSceneLoaded;
        GameClient.MatchEvent -= OnMatchEvent;
        ClientWorld.Created -= OnCreated;
    }

    protected override void OnFrame()
    {
        frames++;
        float now = Time.Unscaled;
        if (now < next)
            return;

        float rate = frames / MathF.Max(0.1f, now - last);
        KelvoCrashReport.Beat(
            $"♥ {Scenes.ActiveName} · {MatchStatus()}эффекты {ParticleWorld.LiveCount} звуки {KelvoSound.SourceCount} · "
            + $"{MemoryLine}{AndroidExitInfo.AvailMemory()} · качество {KelvoQuality.Current} · {rate:0} к/с");
        frames = 0;
        last = now;
        next = now + PulsePeriod;
    }

    private static string MatchStatus()
    {
        if (!Exists(ClientWorld.Instance))
            return "";

        int heroes = ClientWorld.All.Count(entity => entity.Kind is EntityKind.Hero or EntityKind.Illusion);
        int units = ClientWorld.All.Count(entity => entity.Kind is EntityKind.Unit or EntityKind.Ward);
        string seed = LocalLink.Seed == 0 ? "" : $"зерно {LocalLink.Seed} · ";
        return $"матч {BenchReport.Clock((int)ClientWorld.ServerTime)} {GameClient.Mode} · {seed}герои {heroes} юниты {units} · ";
    }

    private static void OnLowMemory() =>
        KelvoCrashReport.Mark($"СИСТЕМА: мало памяти (lowMemory) · {MemoryLine}{AndroidExitInfo.AvailMemory()}");

    private static void OnSceneLoaded(string scene) => KelvoCrashReport.Mark("сцена " + scene);

    private static void OnMatchEvent(GameEvent e)
    {
        if (e.Kind == GameEventKind.GameStarted)
            KelvoCrashReport.Mark("матч начался");
        else if (e.Kind == GameEventKind.GameOver)
            KelvoCrashReport.Mark("матч окончен");
        else if (e.Kind == GameEventKind.RunePicked)
            KelvoCrashReport.Mark($"руна {(RuneType)e.Value}{(e.Flag ? " в бутылку" : "")} — {e.Name} · {MemoryLine}");
    }

    private static void OnCreated(ClientEntity entity)
    {
        if (entity.Kind is EntityKind.Hero or EntityKind.Illusion)
            KelvoCrashReport.Mark($"{(entity.Kind == EntityKind.Hero ? "герой" : "иллюзия")} {entity.Npc} · {MemoryLine}");
    }
}
