namespace Kelvo.Ui.Tests;

public sealed class SquadTests : HudInputTest
{
    private readonly IllusionUnit illusion;

    public SquadTests()
    {
        illusion = IllusionUnit.Spawn(Hero, Hero.Position + Vector3.UnitX * 3f, Quaternion.Identity, 60, 100, 100);
        Sync();
        Wait(0.2f);
    }

    [Theory]
    [InlineData(0f, ControlTarget.Squad)]
    [InlineData(0.5f, ControlTarget.All)]
    public void A_tap_on_a_rune_moves_the_squad_and_only_the_hero_picks_it_up(float held, ControlTarget control)
    {
        var rune = RuneSpawner.Create(Hero.Position + Vector3.UnitZ * 5f, RuneType.Haste);
        GameWorld.Instance!.Step();
        Sync();
        Press(held);
        Assert.Equal(control, Hud.Control);

        Click(Hud.Rig.Cam.WorldToScreenPoint(rune.Position).AsVector2());

        Assert.Equal(control == ControlTarget.All ? [GameCommand.Pickup(rune.Id)] : [], Sent.SkipLast(1));
        Assert.Equal((CommandType.Move, GameCommand.FlagSquad), (Sent[^1].Type, Sent[^1].Flags));
    }

    [Fact]
    public void Neither_a_click_nor_a_drag_attacks_a_weak_illusion_of_the_own_hero()
    {
        illusion.Health = 1;
        Sync();

        Click(Hud.Rig.Cam.WorldToScreenPoint(illusion.Position).AsVector2());

        Assert.Equal([CommandType.Move], SentTypes);
        Assert.Null(HudAttackButton.Pick(ClientWorld.Me, illusion.Position));
    }

    [Fact]
    public void Losing_the_last_unit_stops_the_squad_and_gives_the_stick_back_to_the_hero()
    {
        Press(held: 0f);
        var stick = Hud.Joystick.BaseRect.ScreenArea.Center;
        Post(InputKind.PointerDown, stick + new Vector2(0, 50));

        illusion.Kill(default);
        Sync();
        Frame(0.15f);
        Assert.Equal(ControlTarget.Hero, Hud.Control);
        Frame(0f);

        Assert.Equal(
            [(true, GameCommand.FlagSquad), (false, GameCommand.FlagSquad), (true, 0)],
            Sent.Select(order => (order.V != Vector3.Zero, order.Flags)));
        Assert.False(Hud.Part("Squad")!.ActiveSelf || Hud.Part("SquadFrame")!.ActiveSelf);
    }

    [Fact]
    public void A_click_that_was_meant_for_the_last_unit_does_not_take_the_hero_there()
    {
        Press(held: 0f);
        Click(new Vector2(700, 450));
        illusion.Kill(default);
        Sync();
        Frame(0.15f);
        Assert.Equal(ControlTarget.Hero, Hud.Control);

        Click(new Vector2(700, 450));

        Assert.Equal(GameCommand.FlagSquad, Assert.Single(Sent).Flags);
    }

    [Fact]
    public void A_squad_that_was_sent_away_can_be_called_back()
    {
        Press(held: 0f);
        Click(new Vector2(700, 450));
        MatchServer.Submit(MatchServer.Players[0].Id, Assert.Single(Sent));
        GameWorld.Instance!.Step();
        Sync();

        Click(CentreOf("Squad/Rally"));

        Assert.Equal(GameCommand.SquadFollow(), Sent[^1]);
        Assert.Equal(ControlTarget.Hero, Hud.Control);
    }

    private void Press(float held)
    {
        Post(InputKind.PointerDown, CentreOf("Squad"));
        Wait(held);
        Post(InputKind.PointerUp, CentreOf("Squad"));
    }
}
