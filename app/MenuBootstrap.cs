namespace Marvessa;

/// <summary>Fills the menu's scene.</summary>
public sealed class MenuBootstrap : Component
{
    protected override void OnStart()
    {
        KelvoQuality.ApplySaved();
        MobileUi.EnsureEventSystem();
        MenuUi.Create(GameBootstrap.Playable, AppFlow.StartMatch).Object.Add<MenuAudio>();
        Log.Info($"[Bootstrap] меню открыто на {Time.Real:0.00} с");
    }

    protected override void OnDestroy() => KelvoSound.TrimCache();
}
