namespace Kelvo.Client;

// The events of the playing clips, and the props that some of them spawn.
public sealed partial class KelvoAnimator
{
    private const string PropEvent = "AE_CL_CREATE_ANIM_SCOPE_PROP";
    private const string PropTemplatePrefix = "prop_";

    private readonly List<(SceneObject Object, ClipState State)> props = [];

    // How often the looping base clip has wrapped, and its first event that was not raised in this cycle.
    private int cycle;
    private int nextEvent;

    /// <summary>The class and the keys of each event.</summary>
    public event Action<string, Json?>? OnAnimEvent;

    /// <summary>Places every prop at its parent plus an offset in the world.</summary>
    public void ShiftProps(Vector3 delta)
    {
        foreach (var (prop, _) in props)
        {
            if (Exists(prop) && prop.Parent is { } parent)
                prop.Position = parent.Position + delta;
        }
    }

    public void ClearProps()
    {
        props.ForEach(prop => prop.Object.Destroy());
        props.Clear();
    }

    private void SkipEventsUpTo(float time)
    {
        while (nextEvent < playing!.Events.Length && playing.Events[nextEvent].Time <= time)
            nextEvent++;
    }

    private void RaiseBaseEvents()
    {
        if (playing is not { Events.Length: > 0 } clip || playingState is not { } state)
            return;

        bool loops = clip.Looping && state.Length > 0;
        int currentCycle = loops ? Maths.Floor(state.Time / state.Length) : 0;
        float time = state.Time - currentCycle * state.Length;
        if (currentCycle != cycle)
        {
            // The frame that wraps may also have passed the last events of the old cycle.
            RaiseDueEvents(clip, state, state.Length + time, ref nextEvent);
            if (state != playingState)
                return;

            cycle = currentCycle;
            nextEvent = 0;
        }

        RaiseDueEvents(clip, state, time, ref nextEvent);
    }

    private void RaiseDueEvents(ManifestClip clip, ClipState state, float time, ref int next)
    {
        while (next < clip.Events.Length && clip.Events[next].Time <= time)
        {
            var (due, eventClass, keys) = clip.Events[next++];
            int expected = next;
            if (eventClass == PropEvent)
            {
                SpawnProp(state, keys, time - due);
            }
            else
            {
                OnAnimEvent?.Invoke(eventClass, keys);
            }

            // A listener has started another clip.
            if (next != expected)
                return;
        }
    }

    private void SpawnProp(ClipState state, Json? keys, float lateness)
    {
        if (keys?.Str("name") is not { Length: > 0 } name
            || UnitTemplates.Get(PropTemplatePrefix + Path.GetFileNameWithoutExtension(name)) is not { } template)
        {
            return;
        }

        var anchor = keys.Str("attachment") is { Length: > 0 } attachment and not "null" ? Attachment(attachment) : null;
        var prop = template.Instantiate(anchor ?? Object);
        string? sequence = keys.Str("activity");
        if (prop.GetInChildren<KelvoAnimator>() is { } own && !own.PlaySequence(sequence, state.Speed, Math.Max(lateness, 0))
            && own.Has(sequence))
        {
            own.Play(sequence!, state.Speed);
        }

        if (Object.GetInParent<KelvoAnimEvents>() is not null)
            prop.Add<KelvoAnimEvents>();

        props.Add((prop, state));
    }

    private void DropFinishedProps()
    {
        for (int i = props.Count - 1; i >= 0; i--)
        {
            var (prop, state) = props[i];
            if (!Exists(prop) || !state.Enabled || (state.Wrap != WrapMode.Loop && state.Time >= state.Length))
            {
                prop.Destroy();
                props.RemoveAt(i);
            }
        }
    }
}
