namespace Kelvo.Ui.Tests;

public class AccountTests : OnlineTest
{
    private const string NameRoute = "/v1/me/name";
    private const string AvatarRoute = "/v1/me/profile";
    private const string CheckRoute = "/v1/names/check";

    private bool PanelOpen => Menu.Root.Find("Account") is { ActiveSelf: true };

    [Fact]
    public void A_new_account_cannot_get_past_the_panel_without_a_name_that_the_service_takes()
    {
        Service.Answer("/v1/me", 200, """{"userId": 1, "name": "Игрок 1", "nameSet": false}""");
        Service.Answer(CheckRoute, 200, """{"ok": false, "problem": "Ник занят"}""");
        Service.Answer(NameRoute, 409, """{"title": "Уже занят"}""");
        OpenMenu();
        Until(() => PanelOpen);
        PressEscape();
        Assert.Equal("", TextOf("Nick/Status"));

        Type("Nick", "А");
        Assert.Equal("Не короче 3 символов", TextOf("Nick/Status"));
        Input.PostKey(Key.Backspace);
        Type("Nick", "Аня_");
        Until(() => TextOf("Nick/Status") == "Ник занят");
        Assert.Equal($"{CheckRoute}?n=%D0%90%D0%BD%D1%8F_", Service.Requests.Last().Path);
        Tap("Next");
        Until(() => TextOf("Nick/Status") == "Уже занят");

        Service.Answer(NameRoute, 200, """{"name": "Аня_"}""");
        Service.Answer(AvatarRoute, 200);
        Tap($"Icons/{Menu.Heroes[3]}");
        Save();
        Tap("Done");
        Assert.False(PanelOpen);
        Assert.Equal(("Аня_", Menu.Heroes[3]), Menu.Online.Identity);
        Assert.Equal("Аня_", OnlineMenu.NetName);
    }

    [Fact]
    public void A_service_that_cannot_store_nicknames_locks_nobody_out()
    {
        Service.Answer("/v1/me", 200, """{"userId": 1, "name": "Игрок 1", "nameSet": false}""");
        Service.Answer(NameRoute, 500);
        OpenMenu();
        Until(() => PanelOpen);
        Type("Nick", "Аня");
        Tap("Next");
        Until(() => TextOf("Nick/Status") == "Ошибка сервера (500)");
        PressEscape();
        Assert.False(PanelOpen);

        OpenMenu();
        Until(() => Service.Requests.Count(request => request.Path == "/v1/me") == 2);
        Run(1);
        Assert.False(PanelOpen);
        OnlineMenu.NicknamePutOff = false;
    }

    [Fact]
    public void The_panel_waits_until_the_player_is_at_home()
    {
        Service.Answer("/v1/me", 200, """{"userId": 1, "nameSet": false}""");
        OpenMenu();
        Menu.OpenPick();
        Run(1);
        Assert.False(PanelOpen);

        Menu.Back();
        Until(() => PanelOpen);
    }

    [Fact]
    public void Without_a_service_the_profile_sets_the_name_for_servers_of_ones_own()
    {
        Settings.Delete(OnlineService.UrlKey);
        OpenMenu();
        Menu.Go(MenuUi.Page.Profile);
        Run(0.6f);
        Tap("Edit");
        Type("Nick", "Аня");
        Save();

        Assert.Equal(("Аня", "Аня"), (OnlineMenu.NetName, TextOf("Profile/Name")));
        Assert.Empty(Service.Requests);
    }

    [Fact]
    public void A_nickname_that_is_stored_after_its_panel_was_closed_shows_all_the_same()
    {
        Service.Answer(NameRoute, 200, """{"name": "Вера"}""");
        OpenMenu();
        Menu.Go(MenuUi.Page.Profile);
        Run(0.6f);
        Tap("Edit");
        Type("Nick", "Вера");
        Service.OnRequest = static () => Thread.Sleep(300);
        Tap("Next");
        PressEscape();
        Assert.False(PanelOpen || TextOf("Profile/Name") == "Вера");

        Until(() => TextOf("Profile/Name") == "Вера");
    }

    [Fact]
    public void An_avatar_that_was_not_saved_is_not_shown_as_saved()
    {
        Settings.SetString(OnlineMenu.AccountNameKey, "Аня");
        Settings.SetString(OnlineMenu.AccountAvatarKey, Axe);
        Service.Answer(AvatarRoute, 500);
        OpenMenu();
        Menu.Online.OpenAccount();
        Run(0.6f);

        Tap($"Icons/{Menu.Heroes.First(hero => hero != Axe)}");
        Save();

        Assert.Equal("Ник сохранён, значок — нет: Ошибка сервера (500)", TextOf("Player/Since"));
        Assert.Equal((Axe, 0), (OnlineMenu.AccountAvatar, Service.Asked(NameRoute)));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(7, 7)]
    public void The_services_profile_replaces_the_local_one_unless_it_has_no_games(int gamesOnline, int gamesShown)
    {
        Played(Axe, won: true);
        Service.Answer("/v1/users/me/profile", 200, $$"""{"userId": 5, "name": "Аня", "games": {{gamesOnline}}, "best": null}""");
        Service.Answer("/v1/users/me/heroes", 200, "nonsense");
        Service.Answer("/v1/matches", 200, """{"matches": [null, {"hero": "unheard_of", "result": "abandon", "items": [null, "x"]}]}""");
        OpenMenu();
        Menu.Go(MenuUi.Page.Profile);
        var page = (ProfilePage)Menu.PageOf(MenuUi.Page.Profile);

        Until(() => page.Shown!.Name == "Аня");

        Assert.Equal((gamesShown, gamesOnline > 0), (page.Shown!.Games, page.Shown.Matches.Single().Abandon));
        Assert.EndsWith("ID 5", page.Shown.Sub);
    }

    private void Save()
    {
        Tap("Next");
        Until(() => Menu.Root.Find("Account/Card/Step2")!.ActiveSelf);
        Run(0.6f);
    }
}
