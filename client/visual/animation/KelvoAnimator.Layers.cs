/*
 * Plays clips on layers above the base clip and keeps track of when they end. Masked clips are
 * sorted by EnlistMasked into gestures, which Gesture starts, and the constant layer. GestureFull
 * instead borrows an unmasked clip and lifts it to the gesture layer until EndGesture puts it
 * back. UpdateLayers runs each frame to rearm the constant layer, raise the events of full
 * gestures and fade or end what is due.
 */
namespace Kelvo.Client;

// Gestures and the constant layer, which play over the base clip.
public sealed partial class KelvoAnimator
{
    public const int GestureLayer = 5;
    public const int ConstantLayerIndex = 10;
    public const string ConstantActivity = "ACT_KELVO_CONSTANT_LAYER";

    private const float FullWeight = 0.99f;

    private readonly Dictionary<string, List<ManifestClip>> layered = [];
    private readonly HashSet<string> masked = [];
    private readonly List<ActiveGesture> gestures = new(4);

    private (ManifestClip Clip, ClipState State)? constant;

    /// <summary>Whether the parts that always move, such as circling orbs, do so.</summary>
    public bool ConstantLayer
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            if (value)
            {
                // A layer that has only begun to fade out may still weigh more than FullWeight,
                // and ArmConstantLayer would take it for running. Zero weight makes it start
                // again.
                constant?.State.Weight = 0;
                ArmConstantLayer();
            }
            else if (constant is var (clip, state))
            {
                state.Blend(0, clip.FadeIn);
            }
        }
    } = true;

    /// <summary>Plays a masked clip once over the base clip.</summary>
    public bool Gesture(string activity, float speed = 1)
    {
        if (!layered.TryGetValue(activity, out var clips))
            return false;

        StartGesture(clips[clips.Count > 1 ? Dice.Range(0, clips.Count) : 0], speed, full: false);
        return true;
    }

    /// <summary>Plays a base clip once over the one that is playing. Loops, and the playing clip itself, are refused.</summary>
    public bool GestureFull(string activity, string[]? modifiers = null, float speed = 1)
    {
        // The player has one state per clip, so a gesture with the playing clip would rewind the
        // base itself.
        if (Pick(activity, modifiers, random: true, ClipPicker.NoSeed) is not { Looping: false } clip || StateOf(clip) == playingState)
            return false;

        StateOf(clip).Layer = GestureLayer;
        StartGesture(clip, speed, full: true);
        return true;
    }

    public void StopGestures()
    {
        while (gestures.Count > 0)
            EndGesture(gestures.Count - 1).Stop();
    }

    /// <summary>
    /// The masked set is kept, because the bones were added to the clip states and must not be
    /// added again when another manifest names the same clip.
    /// </summary>
    private void ClearLayers()
    {
        layered.Clear();
        StopGestures();
        constant = null;
    }

    private void EnlistMasked(ManifestClip clip, ClipState state, string[] mask)
    {
        if (masked.Add(clip.Name))
        {
            foreach (var bone in mask.Select(FindBone).OfType<SceneObject>())
                state.AddMixingTransform(bone);
        }

        if (clip.Activity == ConstantActivity)
        {
            state.Layer = ConstantLayerIndex;
            // Only the first constant clip is used; later ones get the layer but are not armed.
            constant ??= (clip, state);
        }
        else
        {
            state.Layer = GestureLayer;
            AddTo(layered, clip);
        }
    }

    /// <summary>
    /// Called every frame, so it does nothing while the state is enabled and above FullWeight.
    /// After a stop it brings the layer back at full weight, without a blend.
    /// </summary>
    private void ArmConstantLayer()
    {
        if (ConstantLayer && constant?.State is { } state && !(state.Enabled && state.Weight > FullWeight))
        {
            state.Wrap = WrapMode.Loop;
            state.Speed = 1;
            state.Enabled = true;
            state.Weight = 1;
        }
    }

    private void StartGesture(ManifestClip clip, float speed, bool full)
    {
        var state = StateOf(clip);
        // The floor keeps the divisions below finite and positive. At speed 2, a clip of 1.2
        // seconds ends after 0.6 seconds.
        speed = Math.Max(speed, SlowestSpeed);
        state.Wrap = WrapMode.ClampForever;
        state.Speed = speed;
        state.Time = 0;
        state.Blend(1, clip.FadeIn / speed);
        // A restarted clip keeps a single entry. The old one is removed directly, since EndGesture
        // would reset the layer that GestureFull has just raised.
        if (IndexOfGesture(state) is >= 0 and var running)
            gestures.RemoveAt(running);

        gestures.Add(new ActiveGesture(clip, state, Time.Now + state.Length / speed, full));
    }

    /// <summary>A clip that becomes the base is no gesture any more; else the gesture's end would stop it.</summary>
    private void TakeOverFromGesture(ClipState state)
    {
        if (IndexOfGesture(state) is >= 0 and var running)
            EndGesture(running);
    }

    private int IndexOfGesture(ClipState state)
    {
        int index = gestures.Count - 1;
        while (index >= 0 && gestures[index].State != state)
            index--;

        return index;
    }

    /// <summary>
    /// Leaves the state playing, so the caller decides whether to stop it. Masked clips keep their
    /// gesture layer, as they are never used as a base.
    /// </summary>
    private ClipState EndGesture(int index)
    {
        var gesture = gestures[index];
        gestures.RemoveAt(index);
        if (gesture.Full)
            gesture.State.Layer = 0;

        return gesture.State;
    }

    private void UpdateLayers()
    {
        ArmConstantLayer();

        // A listener of an event may stop gestures, so the list is looked at anew for each.
        for (int i = gestures.Count - 1; i >= 0; i = Math.Min(i, gestures.Count) - 1)
        {
            // This is a copy of a struct: the progress of NextEvent and Fading is lost unless
            // FadeOrEnd writes it back.
            var gesture = gestures[i];
            if (gesture.Full)
                RaiseDueEvents(gesture.Clip, gesture.State, gesture.State.Time, ref gesture.NextEvent);

            // A listener may have ended this gesture or started the same clip again. The new entry
            // then has another End, and the old copy must not overwrite it.
            if (IndexOfGesture(gesture.State) is >= 0 and var index && gestures[index].End == gesture.End)
                FadeOrEnd(gesture, index);
        }
    }

    private void FadeOrEnd(ActiveGesture gesture, int index)
    {
        // The fade shrinks with speed as the clip does: a FadeOut of 0.2 at speed 2 begins 0.1
        // seconds before the end.
        float fade = Math.Max(0, gesture.Clip.FadeOut / Math.Max(gesture.State.Speed, SlowestSpeed));
        if (Time.Now >= gesture.End)
        {
            EndGesture(index).Stop();
            return;
        }

        if (!gesture.Fading && Time.Now >= gesture.End - fade)
        {
            gesture.Fading = true;
            gesture.State.Blend(0, fade);
        }

        gestures[index] = gesture;
    }

    private record struct ActiveGesture(ManifestClip Clip, ClipState State, float End, bool Full)
    {
        public bool Fading;
        public int NextEvent;
    }
}
