namespace Kelvo.Client.Tests;

public sealed class MirrorTests : ClientWorldFixture
{
    private readonly HeroState state = new() { Id = MyId, Npc = HeroNpc, Alive = true, Level = 1 };
    private readonly HeroMirror hero = new();

    [Fact]
    public void Numbers_change_silently_and_cooldowns_run_on_between_snapshots()
    {
        state.Abilities.Add(new AbilityState { Name = "lion_impale", Visible = true, CooldownLeft = 4, CooldownLength = 10 });
        hero.Apply(state);
        var button = hero.Abilities[0];
        int changes = 0;
        hero.Changed += () => changes++;
        state.Gold = 500;
        state.Health = 20;
        hero.Apply(state);
        Wait(1.5f);
        Assert.Equal((0, 500), (changes, hero.Gold));
        Assert.Equal(0.25f, button.CooldownFraction, 0.005f);

        state.Abilities[0] = state.Abilities[0] with { Level = 1 };
        hero.Apply(state);
        Assert.Equal((1, button), (changes, hero.Abilities[0]));
    }

    [Fact]
    public void An_item_keeps_its_mirror_only_while_it_stays_in_its_slot()
    {
        state.Items[0] = new ItemState { Uid = 7, Name = "item_tango", Charges = 3, StoredRune = -1 };
        hero.Apply(state);
        var held = hero.Items.Bag[0];
        int changes = 0;
        hero.Items.Changed += () => changes++;
        state.Items[0].CooldownLeft = 2;
        hero.Apply(state);
        state.Items[0].Charges = 2;
        hero.Apply(state);
        Assert.Equal((1, true), (changes, hero.Items.Holds(held)));

        (state.Items[0], state.Items[HeroState.NeutralSlot]) = (default, state.Items[0]);
        hero.Apply(state);
        Assert.Equal((2, false, -2), (changes, hero.Items.Holds(held), hero.Items.Neutral?.Slot));
        Assert.True(hero.Items.Holds(hero.Items.Neutral));
    }

    [Fact]
    public void Secret_goods_need_the_hero_or_a_living_courier_at_the_secret_shop()
    {
        var item = ItemDef.All.Values.First(item => item is { SecretShop: true, Purchasable: true });
        state.Gold = item.Cost;
        Assert.False(CanBuyWith(new CourierInfo { Id = 2, InSecretShop = true }));
        Assert.True(CanBuyWith(new CourierInfo { Id = 2, InSecretShop = true, Alive = true }));

        bool CanBuyWith(CourierInfo courier)
        {
            state.Courier = courier;
            hero.Apply(state);
            return hero.Items.CanBuy(item);
        }
    }

    [Fact]
    public void A_hurt_trail_waits_a_moment_and_then_drains()
    {
        var trail = default(HealthTrail);
        trail.Tick(1000, 1000, 0, 0);
        trail.Tick(700, 1000, 0, 0);
        trail.Tick(700, 1000, 0.1f, 0.1f);
        Assert.Equal(1, trail.HurtEnd(700, 1000));
        trail.Tick(700, 1000, 0.4f, 0.3f);
        Assert.Equal(150, trail.Hurt, 0.1f);
    }
}
