using System.Collections;

namespace Kelvo.Platform;

/// <summary>The handle of a started routine.</summary>
public sealed class Routine
{
    private readonly Stack<IEnumerator> nested = new();
    private int lastFrame = -1;
    private float wakeAt;
    private float wakeAtUnscaled;
    private bool resuming;

    internal Routine(Component owner, IEnumerator body)
    {
        Owner = owner;
        nested.Push(body);
    }

    public bool IsRunning { get; private set; } = true;

    internal Component Owner { get; }

    /// <summary>Ends the routine and whatever it is waiting for; their finally blocks run.</summary>
    public void Stop()
    {
        IsRunning = false;
        while (!resuming && nested.TryPop(out var body))
        {
            if (body is IDisposable disposable)
                Guard.Run(disposable.Dispose, $"[Routine] {Owner.GetType().Name}");
        }
    }

    internal void Resume()
    {
        if (!Exists(Owner))
            Stop();
        if (!IsRunning || lastFrame == Time.Frame || Time.Now < wakeAt || Time.Unscaled < wakeAtUnscaled)
            return;

        lastFrame = Time.Frame;
        resuming = true;
        try
        {
            RunToNextWait();
        }
        catch (Exception failure)
        {
            IsRunning = false;
            Log.Exception(failure, $"[Routine] {Owner.GetType().Name}");
        }

        resuming = false;
        if (!IsRunning || nested.Count == 0)
            Stop();
    }

    private void RunToNextWait()
    {
        while (IsRunning && nested.TryPeek(out var body))
        {
            if (!body.MoveNext())
            {
                nested.Pop();
                continue;
            }

            switch (body.Current)
            {
                case IEnumerator inner:
                    nested.Push(inner);
                    continue;
                case WaitSeconds wait:
                    wakeAt = Time.Now + wait.Seconds;
                    break;
                case WaitRealSeconds wait:
                    wakeAtUnscaled = Time.Unscaled + wait.Seconds;
                    break;
            }
            return;
        }
    }
}
