namespace Kelvo.Platform;

/// <summary>A scene load under way.</summary>
public sealed class SceneLoad
{
    private const float ReadyProgress = 0.9f;

    public event Action? Completed;

    public string Name { get; internal set; } = "";

    /// <summary>0 when requested, 0.9 while waiting for the switch, 1 when done.</summary>
    public float Progress { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>Moves on by one frame; true when it is time to switch scenes.</summary>
    internal bool Advance()
    {
        bool ready = Progress >= ReadyProgress;
        Progress = ReadyProgress;
        return ready;
    }

    internal void Complete()
    {
        Progress = 1f;
        IsDone = true;
        Guard.Raise(Completed, "[Scene] Completed");
    }
}
