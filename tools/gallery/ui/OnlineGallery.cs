namespace Kelvo.Tools;

/// <summary>The menu's online pages. The lobbies are those of a real room on this machine, with a few guests in it.</summary>
internal static class OnlineGallery
{
    private const string Code = "KMHT";
    private const string Player = "Аня";
    private const double PatienceSeconds = 30;

    private static readonly string[] Guests = ["Борис", "Very_Long_Name_16", "Вера"];

    [GalleryEntry("online", "the page :connect, :lobby, :create, :join, :friend or :account; lobbies take --guests N")]
    private static void Show(GalleryStage stage)
    {
        Settings.SetString(NetSession.NameKey, Player);
        MenuGallery.Show(stage, menu => Open(menu, stage));
    }

    private static void Open(MenuUi menu, GalleryStage stage)
    {
        // Without any service the game offers only servers of one's own.
        if (stage.Argument != "connect")
            Settings.SetString(OnlineService.UrlKey, "http://127.0.0.1:1");

        switch (stage.Argument)
        {
            case "connect":
                menu.Online.OpenOwnServer();
                break;
            case "create":
                menu.Online.OpenFriend(byCode: false);
                break;
            case "join":
                menu.Online.OpenFriend(byCode: true);
                menu.Root.Find("FriendPanel/JoinTab/Input")!.Get<TextField>()!.Text = Code[..^1];
                break;
            case "account":
                menu.Online.OpenAccount();
                break;
            case "lobby" or "friend":
                EnterRoom(stage, lobbyCode: stage.Argument == "friend" ? Code : null);
                menu.Go(MenuUi.Page.Online);
                break;
            default:
                throw new GalleryException($"The online pages have no \"{stage.Argument}\".");
        }
    }

    private static void EnterRoom(GalleryStage stage, string? lobbyCode)
    {
        var room = new SceneObject("Room").Add<LocalRoom>();
        var session = room.Enter(Player, lobbyCode);
        Until(stage, () => session.LobbyVersion > 0);
        foreach (string name in Guests.Take(stage.Options.Number("guests", Guests.Length)))
        {
            var guest = room.Invite(name, lobbyCode);
            Until(stage, () => guest.Connected);
        }

        room.Guests.FirstOrDefault()?.Send(LobbyCmdKind.SetReady, 1);
        Until(stage, () => room.Guests.Count == 0 || session.Lobby.Members.Exists(member => member.Ready));
    }

    private static void Until(GalleryStage stage, Func<bool> condition)
    {
        for (double end = Clock.Seconds + PatienceSeconds; !condition(); Thread.Sleep(5))
        {
            if (Clock.Seconds > end)
                throw new GalleryException("The room does not answer.");
            stage.Host.Step(draw: false);
        }
    }
}
