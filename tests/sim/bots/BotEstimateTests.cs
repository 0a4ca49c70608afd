namespace Kelvo.Sim.Tests;

/// <summary>The bots guess what an ability does from the names of its values. These are the guesses that must be right.</summary>
public sealed class BotEstimateTests : SimTest
{
    private const float LongestStun = 5;
    private const float LongestSlow = 12;
    private const float MostDamage = 1200;

    private static readonly string[] Stuns =
    [
        "axe_berserkers_call", "crystal_maiden_frostbite", "earthshaker_fissure", "lina_light_strike_array", "lion_impale", "lion_voodoo",
        "pudge_dismember", "skeleton_king_hellfire_blast",
    ];

    private static readonly string[] Harmless = ["antimage_counterspell", "antimage_blink", "juggernaut_healing_ward", "lion_mana_drain"];

    [Fact]
    public void Every_playable_ability_is_estimated_within_reason()
    {
        List<string> wrong = [];
        foreach (string name in HeroPool.Ported())
        {
            var hero = ServerMap.SpawnHero(name, Team.Radiant, default);
            foreach (var slot in hero.Abilities.Where(slot => !slot.Passive))
            {
                slot.SetLevel(slot.MaxLevelNow);
                var info = BotEstimate.Info(slot);
                bool sane = info is { Stun: <= LongestStun, Slow: <= LongestSlow, Damage: <= MostDamage };
                bool stunKnown = !BotData.Implemented(name) || Stuns.Contains(slot.Def.Name) == info.Stun > 0;
                if (!sane || !stunKnown || (Harmless.Contains(slot.Def.Name) && info.Damage > 0))
                    wrong.Add($"{slot.Def.Name}: {info}");
            }
        }

        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }
}
