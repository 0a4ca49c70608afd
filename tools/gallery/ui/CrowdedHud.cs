namespace Kelvo.Tools;

/// <summary>The HUD of a paused online match with everything on it that can show at once.</summary>
public static class CrowdedHud
{
    public static void Fill(MobileHud hud, OnlineSeat seat)
    {
        KelvoPerfOverlay.Show(true);
        NetDiagOverlay.Show(true);
        double exported = Clock.Seconds + 2;
        seat.Until(() => Clock.Seconds > exported, "the overlays");

        int audible = ChatWheelDef.DefaultWheel.First(id => ChatWheelDef.Get(id)!.Sound is not null);
        foreach (int phrase in (int[])[ChatWheelDef.DefaultWheel[0], audible, audible, audible])
            GameClient.Send(GameCommand.ChatWheel(phrase));
        seat.Until(() => ShownTexts(hud.Part("ChatFeed")!).Any(line => line.Contains("осталось")), "the phrase's cooldown");

        Input.PostClick(hud.Part("Pause")!.ScreenArea.Center);
        seat.Until(() => hud.Root.Find("NetBanner")!.ActiveSelf && ShownTexts(hud.Root.Find("Toasts")!).Any(), "the pause");
    }

    public static IEnumerable<string> ShownTexts(UiRect element)
    {
        List<Label> labels = [];
        element.Object.GetAllInChildren(labels);
        return labels.Select(label => label.Text);
    }

    [GalleryEntry("hud-crowded", "a paused online match with every piece of the HUD and both overlays", Width = 1280, Height = 720)]
    private static void Show(GalleryStage stage)
    {
        stage.Camera.Object.DestroyNow();
        stage.Sun.Object.DestroyNow();
        var folder = Directory.CreateTempSubdirectory("crowded");
        var seat = new OnlineSeat(folder.FullName, () => stage.Host.Step(SimTime.Dt, draw: false));
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            seat.Dispose();
            folder.Delete(recursive: true);
        };

        var hud = seat.Enter("npc_kelvo_hero_lina");
        Fill(hud, seat);
        hud.Object.Add(new RareParts(hud));
    }

    /// <summary>Shows by force what waits for a summon or a taunt.</summary>
    private sealed class RareParts(MobileHud hud) : Component
    {
        protected override void OnLateFrame()
        {
            foreach (string part in (string[])["Squad", "Squad/Rally", "Taunt"])
                hud.Part(part)!.SetActive(true);
        }
    }
}
