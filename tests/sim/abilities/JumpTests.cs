namespace Kelvo.Sim.Tests;

/// <summary>Where a jump takes a hero whose player only taps its button.</summary>
public sealed class JumpTests : KitTest
{
    private const float Chased = 500;
    private const float BesideHim = 100;

    public static TheoryData<string, string?> Jumps => new()
    {
        { "axe", null },
        { "morphling", "morphling_waveform" },
        { "techies", "techies_suicide" },
    };

    [Theory]
    [MemberData(nameof(Jumps))]
    public void A_tap_takes_the_enemy_he_faces_and_never_the_one_he_flees_from(string name, string? ability)
    {
        Assert.Equal(Chased, Jump(Chased).Landing, BesideHim);
        Assert.Equal(Chased, Jump(-200, Chased).Landing, BesideHim);
        var (landing, range) = Jump(-200);
        Assert.Equal(range, landing, 1f);

        // A hero who looks east, with enemies at those places.
        (float Landing, float Range) Jump(params float[] enemies)
        {
            NewWorld();
            var hero = Hero(name, level: 30);
            Array.ForEach(enemies, static x => Dummy(x));
            var slot = ability is null ? Blink(hero) : Learn(hero, ability, Last);
            var tap = slot is Item ? GameCommand.UseItem(0) : GameCommand.Cast(hero.Abilities.IndexOf(slot));
            Assert.Equal(CommandResult.Ok, hero.Controller!.Execute(tap));
            Run(2);
            return (hero.Position.X * KelvoUnits.FromOstra, slot.CastRange);
        }
    }

    private static Item Blink(HeroUnit hero)
    {
        hero.Items.Give(ItemDef.Get("item_blink"));
        return hero.Items.Bag[0]!;
    }
}
