using Page = Kelvo.Ui.MenuUi.Page;

namespace Kelvo.Ui.Tests;

public sealed class MenuShellTests : MenuTest
{
    [Fact]
    public void Back_retraces_the_pages_and_ends_at_the_question_whether_to_quit()
    {
        OpenMenu();
        Tap("Rail0");
        Tap("TopBarHeroes");
        Tap("Heroes/" + Axe);
        Tap("NextHero");

        PressEscape();
        Assert.Equal(Page.Heroes, Menu.Current);
        PressEscape();
        Assert.Equal((Page.Home, false), (Menu.Current, Menu.QuitOpen));
        PressEscape();
        Tap("QuitConfirm/Panel");
        Assert.True(Menu.QuitOpen);
        PressEscape();
        Assert.False(Menu.QuitOpen);
    }

    [Fact]
    public void A_page_that_is_chosen_again_while_it_fades_out_stays()
    {
        OpenMenu();
        Menu.Go(Page.Settings);
        Run(0.3f);
        Menu.Go(Page.Profile);
        Run(0.2f);
        Menu.Go(Page.Settings);
        Run(1);

        Assert.Equal(["Settings"], Menu.Pages.Children.Where(page => page.ActiveSelf).Select(page => page.Name));
        Tap("Героев");
    }

    [Fact]
    public void A_mode_counts_only_once_it_is_confirmed()
    {
        OpenMenu();
        Assert.Equal("С БОТАМИ", TextOf("ModeChip/Title"));
        Tap("ModeChip");
        Tap("Difficulty/Сложные");
        Tap("Sandbox");
        PressEscape();
        Assert.Equal("Сложные боты · без сети", TextOf("ModeChip/Sub"));

        Tap("ModeChip");
        Tap("Sandbox");
        Tap("Modes/Pick");
        Tap("Play");
        Assert.Equal(MatchMode.Demo, Assert.Single(Started).Mode);
    }

    [Theory]
    [InlineData("Difficulty/Средние")]
    [InlineData("Team/Тьма")]
    public void Who_sets_up_a_match_with_bots_has_chosen_to_play_with_bots(string option)
    {
        PlayChoices.Mode = MenuUi.HomeMode.Sandbox;
        OpenMenu();
        Tap("ModeChip");
        Tap(option);
        Tap("Modes/Pick");

        Assert.Equal("С БОТАМИ", TextOf("ModeChip/Title"));
    }

    [Fact]
    public void A_setting_is_in_force_at_once_and_after_the_next_start()
    {
        OpenMenu();
        Tap("Settings");
        Assert.False(Settings.Has("kelvo.ui.attack") || Settings.Has(MenuMusic.VolumeKey));
        Tap("Слабейшего");
        Tap("Музыка/Slider");
        Assert.Equal(AttackPriority.Weakest, GameClient.AttackPriority);
        Assert.Equal(0.5f, MenuMusic.Volume, 0.01f);

        GameClient.AttackPriority = AttackPriority.Nearest;
        PlayerSettings.ApplyAll();
        Assert.Equal(AttackPriority.Weakest, GameClient.AttackPriority);
        GameClient.AttackPriority = AttackPriority.Nearest;
    }

    [Fact]
    public void No_two_settings_share_a_key() => Assert.Distinct(PlayerSettings.All.Select(setting => setting.Key));

    [Fact]
    public void Music_follows_the_pages_and_never_runs_out()
    {
        OpenMenu();
        Assert.Equal(MenuMusic.Startup, MenuMusic.Current);
        Run(KelvoSound.MusicClip(MenuMusic.Startup, out _, out _, out _)!.Length);
        Assert.Equal(MenuMusic.Main, MenuMusic.Current);
        Tap("Play");
        Assert.Equal(MenuMusic.HeroSelect, MenuMusic.Current);
        PressEscape();
        Run(3.5f);
        Assert.Equal(MenuMusic.Main, MenuMusic.Current);
        Assert.Single(Scenes.FindAll<AudioSource>(), source => source is { Group: AudioGroup.Music, IsPlaying: true });
    }

    [Fact]
    public void The_profile_is_worked_out_from_the_history_and_leads_to_its_matches()
    {
        Played(Axe, won: true, kills: 3);
        Played(Lina, won: true, kills: 9);
        Played(Lina, won: false);
        Played(Lina, won: true);
        MatchLog.All[2].Mode = MatchMode.Mid1v1;
        OpenMenu();
        Assert.Equal("4 игры · 75% побед", TextOf("MeChip/Stats"));
        Tap("MeChip");
        Run(0.5f);

        Assert.Equal(["4", "75%", "3.0 / 0.0 / 0.0", "2", "2"], Enumerable.Range(0, 5).Select(index => TextOf($"Kpi{index}/V")));
        Assert.Equal("Серия: 2 победы подряд", TextOf("Head/Sub"));
        Assert.Equal((KelvoText.HeroName(Lina), "67%"), (TextOf("Hero0/Name"), TextOf("Hero0/Wr")));
        Assert.Equal($"Убийств за матч · {KelvoText.HeroName(Lina)}", TextOf("Record0/T"));
        Tap("Game2");
        Assert.Equal(("Победа сил Тьмы", "1 НА 1 · МИД"), (TextOf("VictoryText"), TextOf("GameMode")));
        Menu.OpenPostGame(4);
        Assert.Equal("Данные об игре не найдены", TextOf("NotFound"));
    }

    [Fact]
    public void The_last_games_hero_comes_home_only_when_the_left_page_has_faded()
    {
        Played(Lina, won: true);
        OpenMenu();
        Menu.OpenPostGame(0);
        Run(0.6f);
        Menu.Back();
        Run(0.2f);
        Assert.False(Menu.Stage.Object.Find("StageHero")!.ActiveSelf);
        Run(0.2f);
        Assert.True(Menu.Stage.Object.Find("StageHero")!.ActiveSelf);
    }

    [Fact]
    public void Every_hero_stands_animated_and_has_all_its_texts_and_pictures()
    {
        CosmeticsDef.Enabled = true;
        OpenMenu();
        foreach (string hero in Menu.Heroes)
        {
            Menu.OpenHero(hero);
            Run(0.5f);
            Assert.NotNull(Menu.Stage.Object.Find("StageHero")!.Get<KelvoAnimator>()!.CurrentClip);
            Assert.True(KelvoSound.IsPlaying(KelvoSound.PlayUi(GameData.Hero(hero)!.S("PickSound"))));
            foreach (string entry in (string[])["Innate", "Talents", "Aghs", "Tab1", "Tab2", "Tab0"])
            {
                Tap(entry);
                AssertSound();
            }
        }
    }

    [Fact]
    public void Minutes_of_random_clicks_and_keys_raise_no_error_and_always_leave_a_way_home()
    {
        CosmeticsDef.Enabled = true;
        Played(Axe, won: true);
        OpenMenu();
        var chance = new Random(1);
        HashSet<Page> seen = [];
        for (int move = 0; move < 2000; move++)
        {
            var anywhere = Screen.Size * new Vector2(chance.NextSingle(), chance.NextSingle());
            var point = chance.Next(4) == 0 ? anywhere : CentreOfAny(Shown<Control>(Menu.Root), chance);
            if (chance.Next(12) == 0)
                Input.PostKey(chance.Next(2) == 0 ? Key.Escape : Key.Enter);
            else if (!Menu.QuitOpen)
                Input.PostClick(point);
            else
                Menu.Back();
            Run(0.1f + 0.1f * chance.Next(3));
            seen.Add(Menu.Current);

            // A hero that is locked in leads to a match, and the next menu comes after that.
            if (Started.Count > 0)
                OpenMenu();
            Started.Clear();
        }

        Assert.Superset(new HashSet<Page> { Page.Heroes, Page.Hero, Page.Settings, Page.Profile, Page.PostGame, Page.Pick }, seen);
        for (int press = 0; press < 300 && !Menu.QuitOpen && Started.Count == 0; press++)
            PressEscape();
        Assert.True(Menu.QuitOpen || Started.Count > 0);
    }

    private static Vector2 CentreOfAny(List<Control> controls, Random chance) =>
        controls.Count == 0 ? Screen.Size / 2 : controls[chance.Next(controls.Count)].Rect.ScreenArea.Center;
}
