namespace Kelvo.Ui;

/// <summary>Plays the menu's music. It outlives the menu's scene, so that a track can fade out while a match loads.</summary>
public sealed class MenuMusic : Component
{
    public const string VolumeKey = "kelvo.audio.music";
    public const string Startup = "quarne_kelvo_001.music.ui_startup";
    public const string Main = "quarne_kelvo_001.music.ui_main";
    public const string HeroSelect = "quarne_kelvo_001.music.ui_hero_select";

    private const float FadeSeconds = 3;
    private const float HeroSelectFadeSeconds = 2;

    private static MenuMusic? player;

    private readonly List<MusicTrack> dying = [];
    private MusicTrack? current;
    private bool startupPlayed;

    public static float Volume => Maths.Clamp01(Settings.GetFloat(VolumeKey, 1));

    /// <summary>The track that plays and is not fading out.</summary>
    public static string? Current => Exists(player) ? player.current?.Name : null;

    /// <summary>The start-up track the first time, the main one ever after.</summary>
    public static void EnterMenu()
    {
        Play(Host().startupPlayed ? Main : Startup);
        Host().startupPlayed = true;
    }

    public static void Play(string track) => Host().Begin(track);

    public static void Stop()
    {
        if (Exists(player))
            player.FadeCurrent();
    }

    protected override void OnFrame()
    {
        if (current is { HasEnded: true } ended)
        {
            current = null;
            Begin(Main);
            ended.Release();
        }

        current?.SetVolume(Volume);
        for (int i = dying.Count - 1; i >= 0; i--)
        {
            var track = dying[i];
            track.Gain -= Time.UnscaledDelta / (track.Name == HeroSelect ? HeroSelectFadeSeconds : FadeSeconds);
            track.SetVolume(Volume);
            if (track.Gain <= 0)
            {
                dying.RemoveAt(i);
                track.Release();
            }
        }
    }

    private static MenuMusic Host()
    {
        if (Exists(player))
            return player;

        player = new SceneObject("MenuMusic").Add<MenuMusic>();
        player.Object.KeepAcrossScenes();
        return player;
    }

    private void Begin(string track)
    {
        if (current?.Name == track)
            return;

        FadeCurrent();
        current = MusicTrack.Start(Object, track, loops: track == HeroSelect, Volume);
    }

    private void FadeCurrent()
    {
        if (current is not null)
            dying.Add(current);
        current = null;
    }
}
