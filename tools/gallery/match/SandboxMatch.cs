namespace Kelvo.Tools;

/// <summary>The hero sandbox on its own map, with its HUD. For pictures and tests.</summary>
public static class SandboxMatch
{
    public static MobileHud Start(string hero, KelvoQualityLevel quality, Camera? camera = null, DirectionalLight? sun = null)
    {
        GameData.Load();
        MapData.Select(HeroDemo.AddonMap);
        MatchHost.EnsureWorld();
        var view = MatchView.Create(camera, sun);
        KelvoQuality.Apply(quality);

        var seat = new HumanSeat { Hero = hero, Team = Team.Radiant, Link = new LocalLink() };
        MatchHost.Start(new MatchConfig { Mode = MatchMode.Demo, PreGame = 0, Humans = [seat] });
        view.Attach(seat.Player!.Id);
        MobileUi.EnsureEventSystem();
        MobileDemoPanel.Heroes = HeroPool.Ported;
        return MobileHud.Create(GameClient.Hero, view.Rig);
    }
}
