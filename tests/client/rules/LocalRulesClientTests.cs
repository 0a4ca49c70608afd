namespace Kelvo.Client.Tests;

public sealed class LocalRulesClientTests : IDisposable
{
    private const string Axe = "npc_kelvo_hero_axe";

    public void Dispose()
    {
        GameRules.Abort();
        Scenes.Clear();
    }

    [Fact]
    public void A_pick_and_a_purchase_end_in_a_setup_with_nine_bots()
    {
        GameData.Load();
        using var client = new LocalRulesClient(HeroPool.Ported(), Team.Dire, difficulty: 3);
        List<CommandResult> answers = [];
        client.Feedback += (_, result) => answers.Add(result);

        Send(client, RulesCommandType.PickHero, Axe);
        Send(client, RulesCommandType.PreBuy, "item_tango");
        Assert.Equal([CommandResult.Ok, CommandResult.Ok], answers);
        Assert.False(client.TryFinish(out _));

        for (float waited = 0; waited < GameRules.StrategyTime + GameRules.ShowcaseTime + 1; waited += 0.25f)
            FrameLoop.Run(0.25f);

        Assert.True(client.TryFinish(out var setup));
        Assert.Equal((Axe, Team.Dire, 3, "item_tango"), (setup.Hero, setup.Team, setup.BotDifficulty, setup.PreBuy!.Single()));
        Assert.Equal((5, 4), (Bots(Team.Radiant), Bots(Team.Dire)));

        int Bots(Team team) => setup.Lineup!.Count(slot => slot.Team == team && !slot.Human);
    }

    private static void Send(LocalRulesClient client, RulesCommandType type, string name)
    {
        client.Send(new RulesCommand { Type = type, S = name });
        FrameLoop.Run(0.1f);
    }
}
