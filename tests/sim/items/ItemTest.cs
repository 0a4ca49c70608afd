namespace Kelvo.Sim.Tests;

/// <summary>Short words for handing out and using items.</summary>
public abstract class ItemTest : SimTest
{
    protected static ItemDef Def(string name) => ItemDef.Get(name) ?? throw new ArgumentException($"No item '{name}'.", nameof(name));

    protected static Item Give(HeroUnit hero, string name)
    {
        Assert.True(hero.Items.Give(Def(name)));
        return hero.Items.Bag.Last(item => item?.Def.Name == name)!;
    }

    /// <summary>Puts a trinket or an enhancement into its neutral slot.</summary>
    protected static Item Wear(HeroUnit hero, string name)
    {
        var item = new Item(Def(name), hero);
        hero.Items.SetNeutral(item, item.Def.IsNeutralPassiveDrop);
        hero.Items.Notify();
        return item;
    }

    protected static float V(Item item, string key) => item.Value(key);

    /// <summary>Uses an item through the player's command and waits until the hero has turned and cast it.</summary>
    protected void Use(HeroUnit hero, Item item, Unit? target = null, Vector3? point = null)
    {
        int slot = hero.Items.SlotOf(item);
        var command = point is { } at ? GameCommand.UseItemAt(slot, at) : GameCommand.UseItem(slot, target: target?.Id ?? 0);
        Assert.Equal(CommandResult.Ok, hero.Controller!.Execute(command));
        FinishCast(hero);
    }

    protected void FinishCast(HeroUnit hero) =>
        RunUntil(() => !hero.Controller!.HasPendingCast && (!hero.Orders.IsCasting || hero.Orders.IsChanneling));
}
