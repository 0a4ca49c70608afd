namespace Kelvo.Sim.Tests;

/// <summary>A trinket that lengthens casts must be worth as much to a player who aims at the very edge of his range.</summary>
public sealed class CastRangeTests : KitTest
{
    private const string KeenEye = "item_enhancement_keen_eyed";
    private const float Inside = 10;
    private const float LongestFlight = 5;

    [Fact]
    public void Every_spell_that_reaches_an_enemy_at_the_end_of_its_aim_reaches_further_with_a_trinket_for_it()
    {
        List<string> reaching = [];
        List<string> notFurther = [];
        foreach (string heroName in HeroPool.Ported().Select(static name => name[HeroDef.NamePrefix.Length..]))
        {
            foreach (string ability in GameData.Hero(HeroDef.NamePrefix + heroName)!.Abilities.Where(AbilityRegistry.Has))
            {
                if (!Reaches(heroName, ability, keen: false))
                    continue;

                reaching.Add(ability);
                if (!Reaches(heroName, ability, keen: true))
                    notFurther.Add(ability);
            }
        }

        Assert.InRange(reaching.Count, 25, 100);
        Assert.Empty(notFurther);
    }

    [Fact]
    public void Every_item_is_aimed_further_with_that_trinket()
    {
        var hero = Hero("axe");
        var items = ItemDef.All.Values.Where(def => ItemLogic.Has(def.Name)).Select(def => new Item(def, hero)).ToList();
        var plain = items.ConvertAll(static item => item.Logic!.Aim.Distance);
        float bonus = WearKeenEye(hero);
        Assert.All(items.Zip(plain).Where(static pair => pair.Second > 0), pair =>
            Assert.Equal(pair.Second + bonus, pair.First.Logic!.Aim.Distance));
    }

    /// <summary>Casts as the HUD does for a full drag, at an enemy whom the spell only just touches there.</summary>
    private bool Reaches(string heroName, string ability, bool keen)
    {
        NewWorld();
        var hero = Hero(heroName, level: 30);
        var slot = Learn(hero, ability, Last);
        Invoke(hero, ability);
        float plain = slot.CastRange;
        bool fliesOwnWay = slot.Def.Has("travel_distance");
        if (slot.Passive || !slot.Visible || plain <= 0 || fliesOwnWay)
            return false;

        float bonus = keen ? WearKeenEye(hero) : 0;
        var aim = slot.Logic!.Aim;
        var enemy = Dummy(plain + bonus + (aim.Kind == AimKind.Point ? aim.Radius : 0) - Inside);
        float health = enemy.Health;
        int target = slot.Logic.NeedsTarget ? enemy.Id : 0;
        hero.Controller!.Execute(GameCommand.Cast(hero.Abilities.IndexOf(slot), Vector3.UnitX, target));
        bool touched = false;
        for (float time = 0; time < LongestFlight && !touched && !hero.Orders.IsMoving; time += SimTime.Dt)
        {
            Step();
            touched = enemy.Health < health || enemy.Modifiers.Any(modifier => modifier.Ability == slot);
        }

        return touched;
    }

    private static float WearKeenEye(HeroUnit hero)
    {
        var item = new Item(ItemDef.Get(KeenEye)!, hero);
        item.SetLevel(Last);
        hero.Items.SetNeutral(item, passive: true);
        hero.Items.Notify();
        return item.Value("cast_range_bonus");
    }
}
