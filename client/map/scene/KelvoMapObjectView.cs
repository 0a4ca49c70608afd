namespace Kelvo.Client;

/// <summary>The look of a shrine, pool, watcher, outpost or gate. It does not change with the object's state yet.</summary>
public sealed class KelvoMapObjectView : Component
{
    public void Init(MapObjectKind kind)
    {
    }

    public void Apply(int state, int level, Team owner, float progress)
    {
    }

    public void ApplyQuality()
    {
    }
}
