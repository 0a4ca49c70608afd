namespace Kelvo.Ui;

/// <summary>Points the camera at the player's new hero after the sandbox has replaced it.</summary>
internal sealed class DemoHeroWatch(KelvoCameraRig rig) : Component
{
    private int followed = GameClient.LocalHero;

    protected override void OnLateFrame()
    {
        if (followed == GameClient.LocalHero || ClientWorld.Me?.View is not { } view)
            return;

        followed = GameClient.LocalHero;
        rig.Target = view;
    }
}
