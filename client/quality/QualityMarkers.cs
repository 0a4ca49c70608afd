namespace Kelvo.Client;

/// <summary>Marks an object whose renderer is switched on and off with the quality level.</summary>
public abstract class QualityMarker : Component
{
    protected abstract bool IsDrawn { get; }

    internal static void RefreshAll<T>()
        where T : QualityMarker
    {
        foreach (var marker in Scenes.FindAll<T>(includeInactive: true))
            marker.Refresh();
    }

    protected override void OnEnable() => Refresh();

    private void Refresh() => Object.Get<Renderer>()?.Enabled = IsDrawn;
}

/// <summary>An object that is drawn only on the highest quality level.</summary>
public sealed class KelvoDecor : QualityMarker
{
    protected override bool IsDrawn => KelvoInstancedRenderer.DrawDecor;

    internal static void Apply(bool drawn)
    {
        KelvoInstancedRenderer.DrawDecor = drawn;
        RefreshAll<KelvoDecor>();
    }
}

/// <summary>An object that is left out on the lowest quality level.</summary>
public sealed class KelvoLowQualityObject : QualityMarker
{
    protected override bool IsDrawn => KelvoInstancedRenderer.DrawLowQuality;
}

/// <summary>Switches everything that is left out on the lowest quality level.</summary>
public static class KelvoLowQuality
{
    public static void Apply(bool low)
    {
        if (KelvoInstancedRenderer.DrawLowQuality != low)
            return;
        KelvoInstancedRenderer.DrawLowQuality = !low;
        QualityMarker.RefreshAll<KelvoLowQualityObject>();
    }
}
