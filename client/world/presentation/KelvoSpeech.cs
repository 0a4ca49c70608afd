namespace Kelvo.Client;

/// <summary>Plays voice lines after their delay. A speaker cuts its own last line short; announcers wait for each other.</summary>
public sealed class KelvoSpeech : Component
{
    private static KelvoSpeech? instance;

    private readonly List<(float At, SimEvent Line)> pending = [];
    private readonly Dictionary<int, SoundHandle> lastLineOfSpeaker = [];
    private float announcerFree;

    public static void Handle(SimEvent line)
    {
        if (!string.IsNullOrEmpty(line.Name))
            instance?.pending.Add((Time.Now + MathF.Max(0, line.Value), line));
    }

    protected override void OnCreate() => instance = this;

    protected override void OnFrame()
    {
        for (int i = 0; i < pending.Count; i++)
        {
            var (at, line) = pending[i];
            if (Time.Now < at || (IsAnnouncer(line) && Time.Now < announcerFree))
                continue;

            pending.RemoveAt(i--);
            Play(line);
        }
    }

    protected override void OnDestroy()
    {
        if (instance == this)
            instance = null;
    }

    private static bool IsAnnouncer(in SimEvent line) => line.Index < 0;

    private void Play(in SimEvent line)
    {
        KelvoSound.Stop(lastLineOfSpeaker.GetValueOrDefault(line.Index));
        var speaker = LocalPresenter.Anchor(line.Entity, null);
        var sound = line.Flag ? KelvoSound.Play(line.Name, speaker?.Position ?? line.Pos, speaker, false) : KelvoSound.PlayUi(line.Name);
        lastLineOfSpeaker[line.Index] = sound;
        if (IsAnnouncer(line) && sound.Clip is { } clip)
            announcerFree = Time.Now + clip.Length;
    }
}
