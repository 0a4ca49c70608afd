namespace Kelvo.Sim.Tests;

public sealed class SelectionTests : SimTest
{
    private const string Axe = "npc_kelvo_hero_axe";

    private readonly Link link = new();
    private readonly GameRules.Player human;

    public SelectionTests()
    {
        GameRules.Begin(HeroPool.Ported(), seed: 7);
        human = GameRules.AddPlayer(Team.Radiant, bot: false, link);
        for (int i = 1; i < 10; i++)
            GameRules.AddPlayer(i < 5 ? Team.Radiant : Team.Dire, bot: true);
    }

    [Fact]
    public void A_pick_leads_through_shopping_and_the_showcase_into_a_match_with_the_items_bought()
    {
        Assert.Equal(CommandResult.NotYet, Send(RulesCommandType.PreBuy, "item_tango"));
        Assert.Equal(CommandResult.Failed, Send(RulesCommandType.PickHero, "npc_kelvo_hero_base"));
        Assert.Equal(CommandResult.Ok, Send(RulesCommandType.PickHero, Axe));
        Assert.Equal(GameState.StrategyTime, link.View.State);
        Assert.Equal(10, link.View.Players.Select(row => row.Hero).Distinct().Count());

        Assert.Equal(CommandResult.Ok, Send(RulesCommandType.PreBuy, "item_flask"));
        Assert.Equal(CommandResult.Ok, Send(RulesCommandType.PreBuy, "item_tango"));
        Assert.Equal(CommandResult.CantBuy, Send(RulesCommandType.PreBuy, "item_blink"));
        Assert.Equal(CommandResult.CantBuy, Send(RulesCommandType.PreBuy, "item_tome_of_knowledge"));
        Wait(Inventory.FullRefundTime + 1);
        Assert.Equal(CommandResult.Ok, Send(RulesCommandType.PreSell));
        int flask = ItemDef.Get("item_flask")!.Cost;
        Assert.Equal(GameRules.StartingGold - (flask - flask / 2) - ItemDef.Get("item_tango")!.Cost, link.View.Gold);

        Wait(GameRules.StrategyTime + GameRules.ShowcaseTime);
        Assert.Equal(GameState.WaitForMap, GameRules.State);
        var config = MatchConfig.FromRules(null, botDifficulty: 1);
        UseRealMap();
        MatchHost.Start(config);

        var hero = config.Humans.Single().Unit!;
        Assert.Equal((GameState.PreGame, MatchMode.BotsCoop, 10), (GameRules.State, MatchServer.Mode, MatchServer.Players.Count));
        Assert.Equal((Axe, link.View.Gold, "item_tango"), (hero.Def.Name, hero.Gold, hero.Items.Bag[0]!.Def.Name));
    }

    [Fact]
    public void A_human_who_never_picks_pays_for_every_second_of_overtime_and_gets_a_random_hero()
    {
        Wait(GameRules.BotPickMin - 1);
        Assert.DoesNotContain(link.View.Players, row => row.Picked);
        Wait(GameRules.ApSelectTime - GameRules.BotPickMin + 1.5f);
        Assert.Equal((HeroPickState.SelectPenalty, 9), (link.View.Pick, link.View.Players.Count(row => row.Picked)));

        Wait(GameRules.PenaltyTime);

        Assert.Equal((GameState.StrategyTime, 540, true), (link.View.State, link.View.Gold, link.View.Randomed));
        Assert.NotNull(human.Hero);
    }

    [Fact]
    public void A_bot_plays_for_a_human_who_left_until_the_seat_is_reclaimed()
    {
        GameRules.Disconnect(human);
        Wait(0.1f);
        Assert.Equal(GameState.StrategyTime, GameRules.State);

        Assert.True(GameRules.Reclaim(human, link));
        Assert.Single(GameRules.Lineup(), slot => slot.Human);
    }

    [Fact]
    public void Whatever_a_human_picks_bots_get_heroes_whom_they_can_play()
    {
        var pool = HeroPool.Ported();
        for (int round = 0; round < 100; round++)
        {
            GameRules.Begin(pool, seed: round);
            var picker = GameRules.AddPlayer(Team.Radiant, bot: false, link);
            for (int i = 1; i < 10; i++)
                GameRules.AddPlayer(i < 5 ? Team.Radiant : Team.Dire, bot: true);

            GameRules.Submit(picker.Id, new RulesCommand(RulesCommandType.PickHero, pool[round % pool.Count]));
            GameRules.Step();

            var lineup = GameRules.Lineup();
            Assert.Equal(10, lineup.Count);
            Assert.All(lineup, slot => Assert.True(slot.Human || BotData.Implemented(slot.Hero), $"{slot.Hero} in round {round}"));
        }
    }

    private static void Wait(float seconds)
    {
        for (int step = 0; step < seconds * SimTime.Rate; step++)
            GameRules.Step();
    }

    private CommandResult? Send(RulesCommandType type, string? name = null)
    {
        link.Answer = null;
        GameRules.Submit(human.Id, new RulesCommand(type, name));
        GameRules.Step();
        return link.Answer;
    }

    private sealed class Link : IRulesLink
    {
        public RulesView View = null!;
        public CommandResult? Answer;

        public void Receive(RulesView view) => View = view;

        public void Feedback(RulesCommand command, CommandResult result) => Answer = result;
    }
}
