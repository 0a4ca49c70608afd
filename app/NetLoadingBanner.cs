namespace Marvessa;

/// <summary>
/// Above the loading screen of an online match, and where there is nothing else to see yet: tells of a broken connection or that the
/// match waits for others, and lets the player give up.
/// </summary>
internal sealed class NetLoadingBanner : UiComponent
{
    private const int SortOrder = 1001;

    /// <summary>Mostly the others are soon there, and a banner would only flash.</summary>
    private const float QuietSeconds = 1;

    private NetBanner banner = null!;
    private float? loadedAt;

    public static NetLoadingBanner Create() => MobileUi.RootCanvas(nameof(NetLoadingBanner), SortOrder).Rect.Add<NetLoadingBanner>();

    /// <summary>The own map is loaded.</summary>
    public void AwaitOthers() => loadedAt = Time.Unscaled;

    protected override void OnCreate() => banner = new NetBanner(Rect, GiveUp);

    protected override void OnFrame() => banner.Show(withPause: false, awaitsOthers: Time.Unscaled - loadedAt > QuietSeconds);

    private static void GiveUp() =>
        RemoteMatch.Abandon(NetSession.Instance is { Reconnecting: true } ? NetSession.ConnectionLost : null);
}
