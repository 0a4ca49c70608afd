namespace Kelvo.Sim.Tests;

public sealed class SpeechTests : SimTest
{
    [Fact]
    public void The_first_kill_and_a_streak_are_each_announced_once_as_good_news_to_one_side_and_bad_to_the_other()
    {
        var killer = Hero("axe");
        var ours = RecordingLink.For(killer);
        var theirs = RecordingLink.For(Hero("lina", Team.Dire, x: 3000));
        foreach (string victim in new[] { "lion", "pudge", "sniper" })
        {
            Kill(Hero(victim, Team.Dire, x: 100), killer);
            Run(30);
        }

        Assert.Equal(["announce_first_kill_own", "announce_streak_own"], Heard(ours, "announce_"));
        Assert.Equal(["announce_first_kill_other", "announce_streak_other"], Heard(theirs, "announce_"));
        Assert.Single(Heard(theirs, "voice_axe_"));
    }

    [Fact]
    public void Each_side_hears_its_own_cue_for_a_tower_and_its_own_hero_at_the_end_and_then_nothing_more()
    {
        UseRealMap();
        var killer = Hero("axe");
        var ours = RecordingLink.For(killer);
        var theirs = RecordingLink.For(Hero("lina", Team.Dire, x: 3000));
        var buildings = Unit.All.OfType<BuildingUnit>().Where(building => building.Team == Team.Dire).ToList();
        Step();

        Kill(buildings.First(building => building is { Kind: BuildingKind.Tower, Tier: 1 }));
        Kill(buildings.Single(building => building.Kind == BuildingKind.Ancient));
        Kill(Hero("lion", Team.Dire, x: 100), killer);
        Step();

        Assert.Equal(["announce_tower_taken", "voice_axe_victory"], Heard(ours).TakeLast(2));
        Assert.Equal(["announce_tower_lost", "voice_lina_defeat"], Heard(theirs).TakeLast(2));
    }

    [Fact]
    public void A_hero_who_is_clicked_about_speaks_seldom_and_only_to_its_player()
    {
        const int Seconds = 300;
        var hero = Hero("axe");
        var own = RecordingLink.For(hero);
        var friend = RecordingLink.For(Hero("lina", x: 300));
        for (int click = 0; click < 3 * Seconds; click++)
        {
            MatchServer.Submit(MatchServer.PlayerOf(hero)!.Id, GameCommand.MoveTo(At(click % 2 * 100)));
            Step(SimTime.Rate / 3);
        }

        Assert.InRange(Heard(own, "voice_axe_move").Count, 5, Seconds / 15);
        Assert.Empty(Heard(friend, "voice_axe"));
    }

    [Fact]
    public void Speech_draws_nothing_from_the_chance_of_the_match()
    {
        float NextAfter(bool speaking)
        {
            NewWorld(seed: 7);
            var hero = Hero("axe");
            if (speaking)
                Assert.True(Talker.Speak(hero, SpeechConcept.Taunt));
            return SimRandom.Range(0, int.MaxValue);
        }

        Assert.Equal(NextAfter(speaking: false), NextAfter(speaking: true));
    }

    private static List<string> Heard(RecordingLink link, string prefix = "") =>
        [.. link.Events.Where(e => e.Kind == SimEventKind.Speech && e.Name!.StartsWith(prefix)).Select(e => e.Name!)];
}
