namespace Kelvo.Ui.Tests;

public sealed class ChatTests : HudInputTest
{
    private string[] FeedLines => [.. Hud.Part("ChatFeed")!.Children.Where(line => line.ActiveSelf).Select(TextOf)];

    [Theory]
    [InlineData(100, 0, 0)]
    [InlineData(0, -100, 2)]
    [InlineData(-100, 0, 4)]
    [InlineData(0, 100, 6)]
    public void A_drag_from_the_button_says_the_phrase_in_its_direction(float x, float y, int slice)
    {
        Drag(CentreOf("Chat"), CentreOf("Chat") + new Vector2(x, y));

        Assert.Equal(GameCommand.ChatWheel(ChatWheelDef.DefaultWheel[slice]), Assert.Single(Sent));
        Assert.False(At("ChatWheel").ActiveSelf);
    }

    [Fact]
    public void A_hold_without_a_direction_says_nothing()
    {
        Post(InputKind.PointerDown, CentreOf("Chat"));
        Wait(0.3f);
        Assert.True(At("ChatWheel").ActiveSelf);
        Post(InputKind.PointerUp, CentreOf("Chat"));

        Assert.False(At("ChatWheel").ActiveSelf);
        Assert.Empty(Sent);
    }

    [Theory]
    [InlineData(470f, true)]
    [InlineData(490f, false)]
    public void A_tap_leaves_the_wheel_open_for_the_hero_tab_and_a_click_near_it_speaks(float distance, bool speaks)
    {
        Click(CentreOf("Chat"));
        Click(At("ChatWheel/Tab1").ScreenArea.Center);
        Click(At("ChatWheel/Wheel").LocalToScreen(Maths.Heading(30f) * distance));

        Assert.Equal(speaks ? [GameCommand.ChatWheel(ChatWheelDef.ForHero(Hud.Hero.Npc)[0].Id)] : [], Sent);
        Assert.False(At("ChatWheel").ActiveSelf);
    }

    [Theory]
    [InlineData(4, 0.05f)]
    [InlineData(7, 0.95f)]
    public void A_click_on_the_end_of_a_phrases_words_says_it(int slice, float share)
    {
        Click(CentreOf("Chat"));
        var words = At($"ChatWheel/Wheel/Labels/L{slice}").ScreenArea;
        Click(words.Min + words.Size * new Vector2(share, 0.5f));

        Assert.Equal(GameCommand.ChatWheel(ChatWheelDef.DefaultWheel[slice]), Assert.Single(Sent));
    }

    [Fact]
    public void The_death_card_makes_room_for_the_phrases_of_the_wheel()
    {
        Hero.Kill(default);
        Sync();
        Assert.True(At("Death/Card").ActiveSelf);

        Click(CentreOf("Chat"));
        Frame(0f);
        Assert.False(At("Death/Card").ActiveSelf);

        Click(At("ChatWheel/Wheel").ScreenArea.Center);
        Frame(0f);
        Assert.True(At("Death/Card").ActiveSelf);
    }

    [Fact]
    public void The_feed_shows_an_allys_phrase_but_not_an_enemys_and_reports_the_own_cooldown()
    {
        var phrase = ChatWheelDef.DefaultWheel.Select(id => ChatWheelDef.Get(id)!).First(phrase => !phrase.All);
        Say(MatchServer.Players[5], phrase);
        Assert.Empty(FeedLines);

        Say(MatchServer.Players[1], phrase);
        Assert.Contains(phrase.Message!, Assert.Single(FeedLines));

        var spoken = ChatWheelDef.DefaultWheel.Select(id => ChatWheelDef.Get(id)!).First(phrase => !string.IsNullOrEmpty(phrase.Sound));
        for (int i = 0; i < 3; i++)
            Say(MatchServer.Players[0], spoken);
        Assert.Contains("осталось", FeedLines[^1]);

        Wait(10.1f);
        Assert.Empty(FeedLines);
    }

    [Fact]
    public void The_taunt_shows_only_with_cosmetics_and_waits_for_its_cooldown()
    {
        Assert.False(Hud.Part("Taunt")!.ActiveSelf);
        CosmeticsDef.Enabled = true;
        Hud.Object.DestroyNow();
        var button = MobileHud.Create(Hud.Hero, Hud.Rig).Part("Taunt")!;
        Sync();

        Click(button.ScreenArea.Center);
        Assert.True(Hero.Taunt(TauntDef.Get(Hero.Def.Name, Assert.Single(Sent).A)!));
        Sync();
        Click(button.ScreenArea.Center);

        Assert.Single(Sent);
        Assert.NotEmpty(TextOf(button));
    }

    public override void Dispose()
    {
        CosmeticsDef.Enabled = false;
        Settings.Delete("kelvo.chatwheel.tab");
        base.Dispose();
    }

    private static void Say(MatchServer.Player player, ChatPhrase phrase)
    {
        MatchServer.Submit(player.Id, GameCommand.ChatWheel(phrase.Id));
        GameWorld.Instance!.Step();
        Sync();
    }
}
