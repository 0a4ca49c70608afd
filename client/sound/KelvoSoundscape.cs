namespace Kelvo.Client;

/// <summary>The sound of the map: one soundscape for the day and one for the night, which fade into each other.</summary>
public sealed class KelvoSoundscape : Component
{
    private const string Document = "GameData/soundscapes";

    /// <summary>Game units from the listener at which a sound without a place of its own is heard.</summary>
    private const float RandomRadius = 36;

    private const float Inaudible = 0.001f;

    private readonly List<AudioSource> pool = [];
    private readonly List<Shot> shots = [];
    private Scape? day;
    private Scape? night;

    /// <summary>Reads the soundscapes and takes the two that the map asks for. A damaged one is reported and stays silent.</summary>
    public void Choose(Json soundscapes, Json? choice)
    {
        string dayName = choice?.Str("day") ?? "default_day";
        string nightName = choice?.Str("night") ?? "default_night";
        day = Scape.Read(dayName, soundscapes[dayName]);
        night = nightName == dayName ? null : Scape.Read(nightName, soundscapes[nightName]);
    }

    protected override void OnCreate()
    {
        if (Resources.Json(Document) is { } soundscapes)
            Choose(soundscapes, MapData.Misc["soundscape"]);
        else
            Enabled = false;
    }

    protected override void OnFrame()
    {
        if (!KelvoSound.TryGetListener(out var ear, out var earRotation))
            return;

        bool isDay = VisionMap.IsDay(ClientWorld.ServerTime);
        Play(day, isDay || night is null, ear, earRotation);
        Play(night, !isDay, ear, earRotation);
        shots.RemoveAll(static shot => !Exists(shot.Source) || !shot.Source.IsPlaying);
        foreach (var shot in shots)
            shot.Follow(ear);
    }

    protected override void OnDestroy()
    {
        foreach (var source in pool.Concat(day?.Sources ?? []).Concat(night?.Sources ?? []))
            source.Object.Destroy();
    }

    private static void Place(AudioSource source, Vector3? position)
    {
        source.Positional = position is not null;
        source.Object.Position = position ?? Vector3.Zero;
    }

    private static float Within(Vector2 range) => Dice.Range(range.X, range.Y);

    private void Play(Scape? scape, bool on, Vector3 ear, Quaternion earRotation)
    {
        if (scape is null)
            return;

        scape.Fade(on, Time.Delta);
        foreach (var loop in scape.Loops)
            UpdateLoop(loop, scape.Weight, ear);
        foreach (var sound in scape.Random)
        {
            if (scape.Weight <= 0)
                sound.Next = null;
            else if (IsDue(sound))
                PlayRandom(sound, scape.Weight, ear, earRotation);
        }
    }

    private static bool IsDue(Scape.Rnd sound)
    {
        sound.Next ??= Time.Now + Within(sound.Time) / 2;
        if (Time.Now < sound.Next)
            return false;

        sound.Next = Time.Now + Within(sound.Time);
        return true;
    }

    private void UpdateLoop(Scape.Loop loop, float weight, Vector3 ear)
    {
        float volume = loop.Volume * weight * SoundLevel.Gain(loop.Origin, loop.SoundLevel, ear) * KelvoSound.MasterVolume;
        if (volume >= Inaudible)
            loop.Source ??= StartLoop(loop);
        if (loop.Source is not { } source)
            return;

        source.Paused = volume < Inaudible;
        source.Volume = volume;
    }

    private AudioSource? StartLoop(Scape.Loop loop)
    {
        if (KelvoSound.ClipOf(loop.Wave) is not { } clip)
        {
            loop.Volume = 0;
            return null;
        }

        var source = NewSource("loop " + loop.Wave);
        source.Clip = clip;
        source.Loop = true;
        source.Pitch = loop.Pitch;
        source.Volume = 0;
        Place(source, loop.Origin);
        source.Play(Dice.Range(0, clip.Length));
        return source;
    }

    private void PlayRandom(Scape.Rnd sound, float weight, Vector3 ear, Quaternion earRotation)
    {
        if (KelvoSound.ClipOf(sound.Waves[Dice.Range(0, sound.Waves.Length)]) is not { } clip)
            return;

        var around = Vector3.Transform(Vector3.UnitX.RotatedY(Dice.Range(-180f, 180f)), earRotation);
        var position = sound.AroundListener ? ear + around * KelvoUnits.U(RandomRadius) : sound.Origin;
        var source = IdleSource();
        source.Clip = clip;
        source.Pitch = Within(sound.Pitch);
        Place(source, position);

        var shot = new Shot(source, Within(sound.Volume) * weight, sound.SoundLevel, position);
        shot.Follow(ear);
        source.Play();
        shots.Add(shot);
    }

    private AudioSource IdleSource()
    {
        for (int i = shots.Count - 1; i >= 0; i--)
        {
            // Its entry would go on setting the volume of whatever the source plays next.
            if (!shots[i].Source.IsPlaying)
                shots.RemoveAt(i);
        }

        if (pool.Find(static source => Exists(source) && !source.IsPlaying) is { } idle)
            return idle;

        pool.Add(NewSource("random"));
        return pool[^1];
    }

    private AudioSource NewSource(string name) => new SceneObject(name, Object).Add(new AudioSource { Group = AudioGroup.World });

    private readonly record struct Shot(AudioSource Source, float Volume, float Level, Vector3? Position)
    {
        public void Follow(Vector3 ear) => Source.Volume = Volume * SoundLevel.Gain(Position, Level, ear) * KelvoSound.MasterVolume;
    }
}
