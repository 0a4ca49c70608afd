namespace Kelvo.Sim.Tests;

/// <summary>Where a jump takes a hero whose player only taps its button, and what he does after it.</summary>
public sealed class JumpTests : KitTest
{
    private const float Chased = 500;
    private const float BesideHim = 100;

    public static TheoryData<string, string> Jumps => new()
    {
        { "axe", "item_blink" },
        { "axe", "item_fallen_sky" },
        { "morphling", "morphling_waveform" },
        { "techies", "techies_suicide" },
    };

    [Theory]
    [MemberData(nameof(Jumps))]
    public void A_tap_takes_the_enemy_he_faces_and_never_the_one_he_flees_from(string name, string jump)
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
            var slot = ItemDef.Get(jump) is { } item ? Give(hero, item) : Learn(hero, jump, Last);
            var tap = slot is Item ? GameCommand.UseItem(0) : GameCommand.Cast(hero.Abilities.IndexOf(slot));
            Assert.Equal(CommandResult.Ok, hero.Controller!.Execute(tap));
            Run(2);
            return (hero.Position.X * KelvoUnits.FromOstra, slot.CastRange);
        }
    }

    [Theory]
    [InlineData("earthshaker", "earthshaker_enchant_totem")]
    [InlineData("techies", "techies_suicide")]
    public void Who_is_sent_on_before_he_takes_off_walks_on_from_where_he_lands(string name, string leap)
    {
        var hero = Hero(name, level: 30);
        hero.HasScepter = true;
        hero.Orders.MoveTo(At(0, 3000));
        Assert.True(Begin(Learn(hero, leap, Last), null, At(600)));
        Step(3);
        hero.Controller!.Execute(GameCommand.MoveTo(At(1000)));
        Run(5);
        Assert.Equal(0, KelvoUnits.Flat(hero.Position, At(1000)), 10f);
    }

    private static Item Give(HeroUnit hero, ItemDef item)
    {
        hero.Items.Give(item);
        return hero.Items.Bag[0]!;
    }
}
