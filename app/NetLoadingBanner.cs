namespace Marvessa;

/// <summary>Above the loading screen of an online match: tells of a broken connection, and lets the player give up.</summary>
internal sealed class NetLoadingBanner : UiComponent
{
    private const int SortOrder = 1001;

    private NetBanner banner = null!;

    public static NetLoadingBanner Create() => MobileUi.RootCanvas(nameof(NetLoadingBanner), SortOrder).Rect.Add<NetLoadingBanner>();

    protected override void OnCreate() => banner = new NetBanner(Rect, static () => RemoteMatch.Abandon(RemoteMatch.ConnectionLost));

    protected override void OnFrame() => banner.Show(withPause: false);
}
