namespace Kelvo.Sim.Tests;

public sealed class ItemRefusalTests : ItemTest
{
    [Theory]
    [InlineData("item_hand_of_midas", "enemy", "kelvo_hud_error_cannot_transmute")]
    [InlineData("item_helm_of_the_dominator", "enemy", "kelvo_hud_error_cannot_dominate")]
    [InlineData("item_cyclone", "ally", "kelvo_hud_error_cant_cast_on_ally")]
    [InlineData("item_tango", "enemy", "kelvo_hud_error_cant_cast_on_non_tree")]
    [InlineData("item_tango", "self", "kelvo_hud_error_cant_cast_on_self")]
    [InlineData("item_sphere", "self", "kelvo_hud_error_cant_cast_on_self")]
    [InlineData("item_sphere", "enemy", null)]
    public void The_answer_carries_the_items_own_objection_to_a_target(string name, string who, string? key)
    {
        var hero = Hero("lina", level: 15);
        var target = who == "self" ? hero : Hero("axe", who == "ally" ? Team.Radiant : Team.Dire, x: 200);
        var link = RecordingLink.For(hero);

        link.Send(GameCommand.UseItem(hero.Items.SlotOf(Give(hero, name)), target: target.Id));
        Step();

        Assert.Equal(key is null ? CommandResult.NoTarget : CommandResult.CastError, Assert.Single(link.Answers).Result);
        Assert.Equal(key, link.LastAnswered.S);
        Assert.True(key is null || GameData.Localize(key) != key, "The objection has no text.");
    }

    [Fact]
    public void An_item_that_finds_a_target_of_its_own_does_not_object()
    {
        var hero = Hero("lina");
        var enemy = Hero("axe", Team.Dire, x: 200);
        var creep = Creep(x: 300);

        Use(hero, Give(hero, "item_hand_of_midas"), enemy);

        Assert.Equal((true, false), (enemy.IsAlive, creep.IsAlive));
    }

    [Fact]
    public void A_ward_aimed_at_closed_ground_is_refused_and_kept()
    {
        UseRealMap(preGame: 1000);
        var hero = Hero("lina");
        var ward = Give(hero, ItemNames.ObserverWard);
        var closed = Trees.All.First(tree => !KelvoNav.Walkable(tree.Position, Team.None)).Position;

        Assert.Equal(CommandResult.CastError, hero.Controller!.Execute(GameCommand.UseItemAt(0, closed)));
        Assert.Equal(ward.Def.InitialCharges, ward.Charges);
    }
}
