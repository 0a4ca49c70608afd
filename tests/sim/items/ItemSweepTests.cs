namespace Kelvo.Sim.Tests;

/// <summary>Puts every item that can be bought, or has a behaviour, through the same skirmish.</summary>
public sealed class ItemSweepTests : ItemTest
{
    public static TheoryData<string> AllItems => [.. ItemDef.All.Values.Where(InPlay).Select(def => def.Name)];

    [Fact]
    public void Whatever_promises_an_active_has_a_behaviour_and_every_behaviour_has_an_item()
    {
        Assert.DoesNotContain(ItemDef.All.Values, def => def is { Purchasable: true, Active: true } && !ItemLogic.Has(def.Name));
        Assert.DoesNotContain(ItemLogic.Names, name => ItemDef.Get(name) is null);
    }

    [Fact]
    public void Every_recommended_item_is_on_sale()
    {
        var recommended = HeroPool.Ported().SelectMany(hero => ItemBuilds.For(hero, "starting", "early", "mid", "late")).ToList();

        Assert.NotEmpty(recommended);
        Assert.All(recommended, name => Assert.True(Def(name).Purchasable, name));
    }

    [Theory]
    [MemberData(nameof(AllItems))]
    public void An_item_does_something_and_leaves_nothing_behind(string name)
    {
        foreach (string heroName in new[] { "axe", "lina" })
        {
            NewWorld();
            var hero = Hero(heroName, level: 12);
            var ally = Hero("lion", z: 150);
            var enemy = Hero("juggernaut", Team.Dire, x: 130, level: 25);
            var creep = Creep(x: 130, z: 150);
            Trees.CreateTemp(At(-150), 600);
            string bare = Describe(hero);
            var item = Acquire(hero, Def(name));
            if (item is { Passive: false })
            {
                UseAnyhow(item, [enemy, creep, ally, hero]);
            }
            else
            {
                Assert.True(item?.Logic is not null || Describe(hero) != bare, "The item changes nothing.");
            }

            Skirmish(hero, enemy);
            hero.Items.Remove(item);
            hero.Items.Notify();
            Run(Math.Max(60, item?.CooldownTotal ?? 0));
            Assert.Empty(Scenes.FindAll<ModifierThinker>());
            Assert.DoesNotContain(Unit.All.SelectMany(unit => unit.Modifiers), m => item is not null && m.Ability == item && !IsLasting(m));
        }
    }

    private static bool InPlay(ItemDef def) => !def.IsRecipe && (def.Purchasable || ItemLogic.Has(def.Name)) && !IsLoot(def);

    /// <summary>Used up as it is picked up, so that nobody ever holds it.</summary>
    private static bool IsLoot(ItemDef def) => KV.Flag(def.Raw, "ItemCastOnPickup");

    private static bool IsLasting(Modifier modifier) => modifier is MoonShardConsumed or HelmDominated or ForagerNuts;

    /// <summary>Null for what is consumed on the spot.</summary>
    private static Item? Acquire(HeroUnit hero, ItemDef def)
    {
        if (def.IsNeutralActiveDrop || def.IsNeutralPassiveDrop)
            return Wear(hero, def.Name);

        Assert.True(hero.Items.AddItem(def));
        return hero.Items.Bag[0];
    }

    /// <summary>Every number that the item statistics give a hero.</summary>
    private static string Describe(HeroUnit hero)
    {
        var stats = hero.Find<ItemStatsModifier>();
        var numbers = typeof(ItemStatsModifier).GetProperties().Where(property => property.DeclaringType == typeof(ItemStatsModifier));
        float reach = hero.Items.Bag[0]?.Value("base_attack_range") ?? 0;
        return $"{hero.HasShard} {hero.HasScepter} {reach} {string.Join(' ', numbers.Select(property => property.GetValue(stats)))}";
    }

    /// <summary>Aims the item the way its behaviour asks for, and demands that the cast is carried out and seen to be.</summary>
    private void UseAnyhow(Item item, Unit[] candidates)
    {
        var hero = item.Owner!;
        var logic = item.Logic!;
        bool used = false;
        hero.Controller!.SpellUsed += _ => used = true;
        item.Charges = Math.Max(item.Charges, 1);
        SimEvents.Pending.Clear();
        List<SimEventKind> shown = [];
        void Count(SimEvent simEvent) => shown.Add(simEvent.Kind);
        SimEvents.Emitted += Count;
        bool atPoint = item.Def.Is(AbilityBehavior.Point);
        Use(hero, item, logic.NeedsTarget ? candidates.First(logic.TargetFilter) : null, atPoint ? At(150, -100) : null);
        Run(4);
        SimEvents.Emitted -= Count;

        Assert.True(used, "The cast was accepted but never carried out.");
        if (item.Def.IsNeutralActiveDrop)
            Assert.True(shown.Contains(SimEventKind.Sound) && shown.Contains(SimEventKind.FxCreate), "Not both seen and heard.");
        Assert.True(shown.Count > 0 || item.Toggled || logic is PowerTreadsLogic or RoshanGiftLogic, "The cast showed nothing.");
    }

    private void Skirmish(HeroUnit hero, HeroUnit enemy)
    {
        hero.Orders.Attack(enemy);
        enemy.Orders.Attack(hero);
        Run(5);
        hero.TakeDamage(new DamageInfo(enemy, enemy.Abilities[0], 300, DamageType.Magical));
        Kill(enemy, hero);
        Kill(hero, enemy);
        hero.RespawnNow();
        Run(1);
    }
}
