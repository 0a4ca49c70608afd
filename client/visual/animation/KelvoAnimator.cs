/*
 * Maps activities and sequence names to clips, and drives one base clip on the player while the
 * other parts of the class add layers, events, props and attachments. Use fills the lookup tables
 * from a manifest, either from OnCreate or from Load, and must have run before anything can be
 * found. Play, Continue and PlaySequence all lead through StartClip, which sets the playing clip
 * and its state together. OnFrame then raises the events that the playback has passed.
 */
using System.Text.Json;

namespace Kelvo.Client;

/// <summary>Turns activities like "ACT_KELVO_RUN" into playing clips of a view's model, and knows the model's attachments.</summary>
public sealed partial class KelvoAnimator : Component, IAttachmentSource
{
    /// <summary>The resource path of the animation manifest; set before the component is created.</summary>
    public string? Manifest;

    /// <summary>The clips that walk, and in <see cref="StrideSpeeds"/> the metres per second that each suits at scale 1.</summary>
    public List<string> StrideClips = [];
    public List<float> StrideSpeeds = [];

    /// <summary>
    /// Keeps times finite when a speed is zero: one remaining second counts as 100 seconds.
    /// </summary>
    private const float SlowestSpeed = 0.01f;

    /// <summary>
    /// Parsed manifests by resource path, shared by all animators. One that could not be parsed is
    /// not stored, so the next animator tries again.
    /// </summary>
    private static readonly Dictionary<string, AnimationManifest> manifests = [];

    private readonly Dictionary<string, List<ManifestClip>> byActivity = [];
    private readonly Dictionary<string, ManifestClip> bySequence = [];

    private AnimationPlayer? player;
    private bool exactModifiers;
    private ManifestClip? playing;
    private ClipState? playingState;

    public string? CurrentActivity { get; private set; }

    public string? CurrentClip => playing?.Name;

    public float CurrentTime => playingState?.Time ?? 0;

    /// <summary>Seconds until the current clip ends; 0 for a loop.</summary>
    public float CurrentRemaining => playing is { Looping: false } && playingState is { } state
        ? Math.Max(state.Length - state.Time, 0) / Math.Max(Math.Abs(state.Speed), SlowestSpeed)
        : 0;

    public float CurrentStrideWorld => playing is null ? 0 : StrideSpeed(playing.Name) * Object.LossyScale.X;

    /// <summary>Replaces the manifest by one given as text.</summary>
    public void Load(string manifestJson)
    {
        // Load may come before OnCreate, so the player is looked up here if it is not known yet. A
        // text that cannot be read leaves the current tables as they are.
        player ??= Object.GetInChildren<AnimationPlayer>(includeInactive: true);
        if (Parse(manifestJson) is { } manifest)
            Use(manifest);
    }

    public bool Has(string? activity) => activity is not null && byActivity.ContainsKey(activity);

    public void Play(string activity, float speed = 1, string[]? modifiers = null, int seed = ClipPicker.NoSeed)
    {
        if (Pick(activity, modifiers, random: true, seed) is { } clip)
        {
            StartClip(clip, activity, speed);
        }
        else
        {
            Log.Warning($"[KelvoAnimator] {Object.Name}: нет анимации для {activity}");
        }
    }

    /// <summary>Changes to another activity or variant without starting over.</summary>
    public void Continue(string activity, float speed, string[]? modifiers, int seed)
    {
        if (Pick(activity, modifiers, random: true, seed) is not { } clip)
            return;

        // Set here because the same clip may serve both activities, and then StartClip is not
        // reached. Calling it would restart a clip that does not loop.
        CurrentActivity = activity;
        if (ReferenceEquals(clip, playing))
        {
            SetSpeed(speed);
            return;
        }

        // Read before StartClip, which replaces the state that CurrentTime looks at.
        float time = CurrentTime;
        StartClip(clip, activity, speed);
        // A variant can be shorter: 1.5 seconds into the old clip becomes 1 second in a clip of
        // that length.
        playingState!.Time = Math.Min(time, playingState.Length);
        // Begin has set the event index for its own start time. Counting anew for the carried time
        // keeps events that lie before it from being raised.
        nextEvent = 0;
        SkipEventsUpTo(playingState.Time);
    }

    /// <summary>Starts a clip that has no activity. False when there is none of that name.</summary>
    public bool PlaySequence(string? clipName, float speed = 1, float startTime = 0)
    {
        if (clipName is null || !bySequence.TryGetValue(clipName, out var clip))
            return false;

        StartClip(clip, null, speed);
        // Events before the start time are not skipped here as they are in Continue, so those
        // still pending are raised at the next frame.
        if (startTime > 0)
            playingState!.Time = startTime;

        return true;
    }

    public void SetSpeed(float speed) => playingState?.Speed = speed;

    /// <summary>
    /// Picks without chance, so that repeated calls agree, and gives the length at speed 1. With
    /// several equal variants, Play may choose one of another length.
    /// </summary>
    public float Length(string activity, string[]? modifiers = null) =>
        Pick(activity, modifiers, random: false, ClipPicker.NoSeed) is { } clip ? StateOf(clip).Length : 0;

    public float StrideSpeed(string clipName) =>
        StrideClips.IndexOf(clipName) is >= 0 and var index && index < StrideSpeeds.Count ? StrideSpeeds[index] : 0;

    /// <summary>
    /// Forgets the base clip without stopping its state; Rewind stops the player first for that.
    /// </summary>
    public void ResetPlayback()
    {
        playing = null;
        playingState = null;
        CurrentActivity = null;
        StopGestures();
        ClearProps();
        ArmConstantLayer();
    }

    /// <summary>Back to the rest pose with nothing to fade out from, as if it had never played.</summary>
    public void Rewind()
    {
        // Stopping comes first, or it would also stop the constant layer that is armed below.
        // ResetPlayback arms it even when ConstantLayer was already true and its setter did
        // nothing.
        player?.StopAll();
        ConstantLayer = true;
        ResetPlayback();
        player?.Sample();
    }

    protected override void OnCreate()
    {
        player = Object.GetInChildren<AnimationPlayer>(includeInactive: true);
        if (Manifest is not null && (manifests.GetValueOrDefault(Manifest) ?? Parse(Resources.Text(Manifest) ?? "")) is { } manifest)
            Use(manifests[Manifest] = manifest);
    }

    protected override void OnFrame()
    {
        // Finished props go before the events are raised, so a prop spawned in this frame is first
        // checked in the next.
        DropFinishedProps();
        UpdateLayers();
        RaiseBaseEvents();
    }

    protected override void OnDisable() => ClearProps();

    private static void AddTo(Dictionary<string, List<ManifestClip>> table, ManifestClip clip)
    {
        if (!table.TryGetValue(clip.Activity, out var clips))
            table[clip.Activity] = clips = [];

        clips.Add(clip);
    }

    /// <summary>
    /// Null stands for text that is not valid JSON or a manifest of the wrong shape; other
    /// exceptions pass through.
    /// </summary>
    private AnimationManifest? Parse(string text)
    {
        try
        {
            return new AnimationManifest(Json.Parse(text));
        }
        catch (Exception failure) when (failure is JsonException or FormatException)
        {
            Log.Error($"[KelvoAnimator] {Object.Name}: манифест не читается: {failure.Message}");
            return null;
        }
    }

    /// <summary>
    /// The old tables and gestures must be gone before clips are enlisted, or clips of both
    /// manifests would mix. Clips that the player lacks are left out, and without a player nothing
    /// is enlisted.
    /// </summary>
    private void Use(AnimationManifest manifest)
    {
        exactModifiers = manifest.Exact;
        byActivity.Clear();
        bySequence.Clear();
        ClearLayers();
        UseAttachments(manifest);
        foreach (var clip in manifest.Clips)
        {
            if (player?[clip.Name] is { } state)
            {
                state.Wrap = clip.Looping ? WrapMode.Loop : WrapMode.ClampForever;
                Enlist(clip, state, manifest.Masks.GetValueOrDefault(clip.Name));
            }
        }

        ArmConstantLayer();
    }

    /// <summary>
    /// A mask decides first: a masked clip is out of reach for Play and PlaySequence, whatever its
    /// activity. An unmasked clip of the constant activity enters no table.
    /// </summary>
    private void Enlist(ManifestClip clip, ClipState state, string[]? mask)
    {
        if (mask is not null)
        {
            EnlistMasked(clip, state, mask);
        }
        else if (clip.Activity.Length == 0)
        {
            bySequence[clip.Name] = clip;
        }
        else if (clip.Activity != ConstantActivity)
        {
            AddTo(byActivity, clip);
        }
    }

    // Only clips that the player has are ever enlisted.
    private ClipState StateOf(ManifestClip clip) => player![clip.Name]!;

    /// <summary>
    /// Null modifiers become an empty span, the same as asking for none. AddTo creates a list only
    /// to put a clip in it, so ClipPicker never gets an empty one.
    /// </summary>
    private ManifestClip? Pick(string activity, string[]? modifiers, bool random, int seed) =>
        byActivity.TryGetValue(activity, out var clips) ? ClipPicker.Pick(clips, modifiers, exactModifiers, random, seed) : null;

    private void StartClip(ManifestClip clip, string? activity, float speed)
    {
        // A loop that is already the base only changes speed here, while a clip that plays once
        // starts over.
        if (!ReferenceEquals(clip, playing) || !clip.Looping)
        {
            playing = clip;
            playingState = StateOf(clip);
            CurrentActivity = activity;
            // A full gesture goes back to layer 0 before the cross-fade, and its entry is dropped
            // so that its end cannot stop the new base.
            TakeOverFromGesture(playingState);
            Begin(clip, playingState);
            player!.CrossFade(playingState, clip.FadeIn);
        }

        SetSpeed(speed);
    }

    // A loop that has not faded out yet goes on, so that a run which is interrupted for a moment keeps its step.
    private void Begin(ManifestClip clip, ClipState state)
    {
        cycle = 0;
        nextEvent = 0;
        if (clip.Looping && state is { Weight: > 0, Length: > 0 })
        {
            // Brings the time into the first cycle to match the cycle counter: 5.3 seconds in a
            // loop of 2 becomes 1.3. Otherwise RaiseBaseEvents would see a wrap and raise events
            // that are long past.
            state.Time %= state.Length;
            SkipEventsUpTo(state.Time);
        }
        else
        {
            player!.Rewind(state, clip.FadeIn);
        }
    }
}
