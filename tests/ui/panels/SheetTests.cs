namespace Kelvo.Ui.Tests;

public sealed class SheetTests : PanelTest
{
    [Fact]
    public void A_skill_point_goes_to_its_ability_after_the_abilities_have_changed_places()
    {
        Hud.OpenScreen("hero");
        var moved = Hero.Abilities.First(Hero.CanLearn);
        Hero.RemoveAbility(moved);
        var again = Hero.AddAbility(moved.Def, 0, moved.Order);
        Sync();

        Tap(At($"Overlays/Hero/Sheet/Body/Content/{moved.Def.Name}/Plus"));

        Assert.Equal([GameCommand.Learn(Hero.Abilities.IndexOf(again))], Sent);
    }

    [Fact]
    public void A_talent_is_taken_or_says_which_level_it_needs()
    {
        Hud.OpenScreen("hero");
        Hero.AddXp(KelvoRules.XpTable[13], forced: true);
        Sync();

        Tap(At("Overlays/Hero/Sheet/Body/Content/Talent2"));
        Tap(At("Overlays/Hero/Sheet/Body/Content/Talent1"));

        Assert.Equal([GameCommand.LearnTalent(1)], Sent);
        Assert.Contains("15", At("Overlays/Hero").Get<MobileHeroPanel>()!.TalentLocked(2));
    }

    [Fact]
    public void A_tap_on_the_map_pings_or_teleports_once()
    {
        GiveItem("item_tpscroll");
        Hero.Items.EndCooldowns();
        Sync();
        Hud.OpenScreen("map");
        var map = At("Overlays/Map/MapFrame/Map");
        Assert.Equal(map.Width, map.Height);

        Tap(At("Overlays/Map/Side/ward"));
        Tap(map);
        Tap(At("Overlays/Map/Side/Tp"));
        Tap(map);

        Assert.Equal([CommandType.Ping, CommandType.Teleport], Sent.Select(command => command.Type));
        Assert.Equal(3, Sent[0].A);
        Assert.True(Vector2.Distance(MapData.MinimapBounds.Center, HudMinimap.InGameUnits(Sent[1].V)) < 1);
        Assert.False(Hud.PanelOpen);
    }

    [Fact]
    public void Closing_the_map_calls_a_teleport_off()
    {
        GiveItem("item_tpscroll");
        Hero.Items.EndCooldowns();
        Sync();
        Hud.OpenScreen("map");
        Tap(At("Overlays/Map/Side/Tp"));
        Tap(At("Overlays/Map/Side/Close"));

        Hud.OpenScreen("map");
        Tap(At("Overlays/Map/MapFrame/Map"));

        Assert.Equal(CommandType.Ping, Assert.Single(Sent).Type);
    }

    [Fact]
    public void The_large_map_knows_of_an_empty_rune_spot_that_was_seen_while_it_was_closed()
    {
        var home = Hero.Position;
        while (GameWorld.Instance!.MatchTime < 0.1f)
            GameWorld.Instance.Step();
        var rune = RuneObject.All.Where(rune => rune.Type == RuneType.Bounty).MaxBy(rune => Vector3.Distance(rune.Position, home))!;
        var place = HudMinimap.Fraction(rune.Position);
        rune.Remove();
        foreach (var stop in (Vector3[])[rune.Position, home])
        {
            Hero.Position = stop;
            for (int step = 0; step < 30; step++)
                GameWorld.Instance.Step();
            Sync();
            Frame(0.3f);
        }
        Assert.False(ClientFog.Instance!.VisibleAt(rune.Position));

        Hud.OpenScreen("map");
        Frame(0.3f);

        var spots = At("Overlays/Map/MapFrame/Map/MapIconsLow").Children.Where(icon => icon.Name == "rune_spot").ToList();
        Assert.False(spots.MinBy(icon => Vector2.Distance(icon.AnchorMin, place))!.Get<Image>()!.Enabled);
        Assert.Contains(spots, icon => icon.Get<Image>()!.Enabled);
    }

    [Fact]
    public void The_map_shows_no_runes_at_the_start_of_a_duel()
    {
        MatchServer.Mode = MatchMode.Mid1v1;
        while (GameWorld.Instance!.MatchTime < 0.1f)
            GameWorld.Instance.Step();
        Sync();

        Hud.OpenScreen("map");
        Frame(0.3f);

        Assert.Empty(RuneObject.All);
        Assert.DoesNotContain(
            At("Overlays/Map/MapFrame/Map/MapIconsLow").Children, icon => icon.Name == "rune_spot" && icon.Get<Image>()!.Enabled);
    }

    [Theory]
    [InlineData(7, KelvoQualityLevel.High)]
    [InlineData(-3, KelvoQualityLevel.Low)]
    public void A_stored_quality_out_of_range_reaches_the_match_as_the_nearest_level(int stored, KelvoQualityLevel level)
    {
        Settings.SetInt(KelvoQuality.QualityKey, stored);
        Hud.Object.GetInChildren<MobileSettingsPanel>(includeInactive: true)!.ApplySaved();
        Settings.Delete(KelvoQuality.QualityKey);

        Assert.Equal(level, KelvoQuality.Current);
    }

    [Fact]
    public void The_death_card_names_the_killer_and_gives_way_to_panels()
    {
        var enemy = MatchServer.Players[^1].Hero!;
        Hero.Teleport(Vector3.Zero);
        Hero.TakeDamage(new DamageInfo(enemy, null, 10 * Hero.MaxHealth, DamageType.Pure));
        Sync();
        Assert.True(At("Death/Card").ActiveSelf);
        Assert.EndsWith(MobileHud.HeroName(enemy.Def.Name), TextOf(At("Death/Card/Title")));

        Hud.OpenShop();
        Sync();
        Assert.False(At("Death/Card").ActiveSelf);
    }

    [Fact]
    public void Leaving_takes_a_second_click_within_three_seconds()
    {
        int left = 0;
        MobileHud.OnReturnToMenu = () => left++;
        Hud.OpenScreen("settings");
        var button = At("Overlays/Settings").Object.FindDeep("Отключиться")!.Find("Button")!.Get<UiRect>()!;

        string Caption() => button.Object.GetInChildren<Label>()!.Text;
        string before = Caption();
        Tap(button);
        Assert.Equal("ОТКЛЮЧИТЬСЯ?", Caption());
        Time.Scale = 0;
        for (float waited = 0f; waited < 4; waited += 0.25f)
            FrameLoop.Run(0.25f);
        Time.Scale = 1;
        Assert.Equal(before, Caption());
        Tap(button);
        Assert.Equal(0, left);
        Tap(button);
        Assert.Equal(1, left);
        MobileHud.OnReturnToMenu = null;
    }

    [Fact]
    public void No_ability_or_item_shows_a_raw_key_or_outgrows_the_screen_in_its_tooltip()
    {
        Screen.SetSize(2340, 1080);
        Sync();
        var anchor = MobileUi.At(MobileUi.Rect(Hud.Root, "Anchor"), Anchor.BR, 2200, 1000, 100, 100);
        var abilities = HeroPool.Ported().SelectMany(npc => GameData.Hero(npc)!.Abilities).Select(GameData.Ability).OfType<AbilityDef>();
        foreach (var def in abilities.Where(def => !def.Name.StartsWith(HeroDef.TalentPrefix) && def.Name != "generic_hidden"))
        {
            MobileTooltip.ShowAbility(new AbilityMirror(Hud.Hero, 0, def) { Level = 1 }, anchor);
            AssertReadable(At("Tooltip/Panel"));
        }
        foreach (var def in ItemDef.All.Values.Where(item => !item.IsRecipe))
        {
            MobileTooltip.ShowItem(new ItemMirror(0, def), anchor);
            AssertReadable(At("Tooltip/Panel"));
        }
    }

    [Fact]
    public void Every_upgrade_card_tells_real_numbers_before_the_upgrade_is_bought()
    {
        var panel = At("Overlays/Hero").Get<MobileHeroPanel>()!;
        foreach (var def in HeroPool.Ported().Select(npc => GameData.Hero(npc)!))
        {
            MirrorAnotherHero(def);
            Assert.All([panel.UpgradeText(scepter: true), panel.UpgradeText(scepter: false)], text => Assert.Matches(":</color> ", text));
            Assert.DoesNotContain("<b>0</b>", panel.UpgradeText(scepter: true) + panel.UpgradeText(scepter: false));
        }
    }

    [Fact]
    public void An_upgrade_is_confirmed_only_after_an_option_was_picked()
    {
        MirrorAnotherHero(GameData.Hero("npc_kelvo_hero_invoker")!);
        Hud.Hero.NeedsScepterChoice = true;
        Hud.OpenScreen("scepter");
        AssertReadable(At("Overlays/UpgradePicker/Sheet"));

        Tap(At("Overlays/UpgradePicker/Sheet/Body/Confirm"));
        Tap(At("Overlays/UpgradePicker/Sheet/Body/Options/Option2"));
        Tap(At("Overlays/UpgradePicker/Sheet/Body/Confirm"));

        Assert.Equal([GameCommand.ChooseUpgrade(true, 2)], Sent);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(2340, 1080)]
    [InlineData(1024, 768)]
    public void Every_sheet_is_on_the_screen_without_raw_keys_or_white_blocks(int width, int height)
    {
        Screen.SetSize(width, height);
        foreach (string? name in new[] { "shop", "hero", "score", "map", "settings" })
        {
            Hud.OpenScreen(name);
            Sync();
            foreach (var plate in Hud.Overlays.Children.Single(panel => panel.ActiveSelf).Children)
                AssertReadable(plate);
        }
    }

    private static void AssertReadable(UiRect plate)
    {
        var area = plate.ScreenArea;
        bool onScreen = area is { X: >= 0, Y: >= 0 } && area.XMax <= Screen.Width && area.YMax <= Screen.Height;
        Assert.True(onScreen, $"{plate.Name} lies at {area}.");
        List<Graphic> graphics = [];
        plate.Object.GetAllInChildren(graphics);
        Assert.DoesNotContain(graphics, graphic => graphic is Image { Enabled: true, Sprite: null } && graphic.Color == Color.White);
        Assert.All(graphics.OfType<Label>(), label => Assert.DoesNotMatch(@"[A-Za-z]_[A-Za-z]|\{\w:|%[a-z]", label.Text));
    }

    private void MirrorAnotherHero(HeroDef def)
    {
        Hud.Hero.Def = def;
        Hud.Hero.Abilities.Clear();
        Hud.Hero.Abilities.AddRange(def.Abilities.Select((name, index) => new AbilityMirror(Hud.Hero, index, GameData.Ability(name))));
    }
}
