/*
 * Gathers the parts of one template copy once and then replays them for each use. Restart begins a
 * play and sets returnAt, Release moves that time to the end of the fade, and OnFrame hands the
 * instance to KelvoFxPool when it is reached. Control points must be set after Restart, because it
 * clears them.
 */
namespace Kelvo.Client;

/// <summary>Drives a pooled effect that was made from a template, and returns it to its pool when it has played out.</summary>
public sealed class KelvoFxInstance : Component
{
    private const float ShortestWait = 0.5f;

    private readonly List<KelvoFxEmitter> emitters = [];
    private readonly List<KelvoFxEmitter> endCapEmitters = [];
    private readonly List<KelvoParticleControl> controls = [];
    private readonly List<KelvoFxEndCap> endCaps = [];
    private float? returnAt;

    internal KelvoFxInstance(string key, SceneObject root)
    {
        Key = key;
        root.GetAllInChildren(controls, includeInactive: true);
        root.GetAllInChildren(endCaps, includeInactive: true);
        root.GetAllInChildren(emitters, includeInactive: true);
        // Emitters below an end cap are split off, so that Restart leaves them silent and Release
        // can play them.
        endCapEmitters.AddRange(emitters.Where(emitter => emitter.Object.GetInParent<KelvoFxEndCap>() is not null));
        emitters.RemoveAll(endCapEmitters.Contains);
    }

    /// <summary>The path that it was made for.</summary>
    public string Key { get; }

    /// <summary>Changes whenever the effect is played anew.</summary>
    public int Serial { get; private set; }

    internal void Restart()
    {
        // FxHandle compares this number with the one it stored, so handles from an earlier play go
        // dead here.
        Serial++;
        Object.SetActive(true);
        endCaps.ForEach(static endCap => endCap.Object.SetActive(false));
        controls.ForEach(static control => control.ResetPoints());
        float playTime = Play(emitters);
        // A single looping emitter leaves the time null, and the comparison in OnFrame is then
        // false until a release sets it.
        returnAt = emitters.Exists(static emitter => emitter.Looping) ? null : Time.Now + playTime;
    }

    internal void SetControlPoint(int index, Vector3 value)
    {
        foreach (var control in controls)
            control.SetPoint(index, value);
    }

    internal void Release(bool immediate)
    {
        if (immediate)
        {
            KelvoFxPool.Return(this);
            return;
        }

        endCaps.ForEach(static endCap => endCap.Object.SetActive(true));
        float wait = Play(endCapEmitters);
        foreach (var emitter in emitters)
        {
            emitter.StopEmitting();
            if (emitter.Immortal)
            {
                emitter.Clear();
            }
            else
            {
                // The longest fade wins: an end cap playing 0.5 s beside particles that fade for 2
                // s gives a wait of 2 s. Cleared emitters add nothing.
                wait = MathF.Max(wait, emitter.FadeTime);
            }
        }
        returnAt = Time.Now + wait;
    }

    protected override void OnFrame()
    {
        if (Time.Now >= returnAt)
            KelvoFxPool.Return(this);
    }

    /// <summary>Returns how long the emitters take to play out.</summary>
    private static float Play(List<KelvoFxEmitter> group)
    {
        float time = ShortestWait;
        foreach (var emitter in group)
        {
            emitter.Clear();
            emitter.Play();
            time = MathF.Max(time, emitter.PlayTime);
        }
        return time;
    }
}
