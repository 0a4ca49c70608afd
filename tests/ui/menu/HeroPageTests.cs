using Marvessa;

namespace Kelvo.Ui.Tests;

public sealed class HeroPageTests : MenuTest
{
    [Fact]
    public void The_numbers_of_every_hero_are_those_it_has_at_level_one_in_a_match()
    {
        Scenes.Clear(includeKept: true);
        MatchHost.EnsureWorld();
        foreach (string name in GameBootstrap.Playable)
        {
            var hero = ServerMap.SpawnHero(name, Team.Radiant, Vector3.Zero);
            var shown = new HeroStats(GameData.Hero(name)!);
            Assert.Equal(
                [
                    $"{hero.BaseMaxHealth:0}", $"{hero.BaseHealthRegen:0.0}", $"{hero.BaseMaxMana:0}", $"{hero.BaseManaRegen:0.0}",
                    $"{hero.BaseArmor:0.#}", $"{Maths.RoundEven(100 * hero.BaseMagicResist)}",
                    $"{(int)hero.BaseDamageMin} - {(int)hero.BaseDamageMax}",
                ],
                (string[])[shown.Health, shown.HealthRegen, shown.Mana, shown.ManaRegen, shown.Armor, shown.MagicResist, shown.Damage]);
        }
    }

    [Fact]
    public void An_ability_is_described_with_its_values_at_all_levels()
    {
        OpenMenu();
        Menu.OpenHero(Lina);
        Run(0.5f);

        Assert.Contains(Shown<Label>(Find("Description")), line => line.Text.Contains("\u00a0/\u00a0"));
    }

    [Fact]
    public void The_talents_of_every_hero_can_be_read_to_their_end()
    {
        OpenMenu();
        foreach (string hero in GameBootstrap.Playable)
        {
            Menu.OpenHero(hero);
            Run(0.5f);
            Tap("Talents");
            foreach (var talent in Shown<Label>(Find("Description")).Where(label => label.Truncate))
            {
                talent.Truncate = false;
                Assert.True(talent.DrawnSize.Y <= talent.Rect.Height, talent.Text);
            }
        }
    }

    [Theory]
    [InlineData("Melee", "", true, false)]
    [InlineData("Melee Ranged", "", false, true)]
    [InlineData("Complexity2 Complexity1", "", true, false)]
    [InlineData("Complexity2 Complexity2", "  ", true, true)]
    [InlineData("Carry Durable", "", true, false)]
    [InlineData("Disabler", " СВЕЧА ", false, true)]
    public void The_gallery_dims_the_heroes_that_lack_anything_asked_for(string filters, string query, bool axeIsLit, bool linaIsLit)
    {
        OpenMenu();
        Tap("Rail0");
        foreach (string filter in filters.Split(' '))
            Tap("Filters/" + filter);
        Find("Search").Get<TextField>()!.Text = query;
        Run(0.5f);

        Assert.Equal((axeIsLit, linaIsLit), (IsLit(Axe), IsLit(Lina)));

        bool IsLit(string hero) => Find("Heroes/" + hero).Get<Image>()!.Color == Color.White;
    }

    [Fact]
    public void Holding_a_filter_explains_it_and_does_not_toggle_it()
    {
        OpenMenu();
        Tap("Rail0");
        var point = Reach.PointOn(Find("Filters/Durable"));
        Input.PostPointer(InputKind.PointerDown, point);
        Run(0.6f);
        Assert.Equal("Стойкость", TextOf("HeroTip/Title"));

        Input.PostPointer(InputKind.PointerMove, Screen.Size / 2);
        Run(0.2f);
        Assert.False(Menu.Root.Find("HeroTip")!.ActiveSelf);

        Input.PostPointer(InputKind.PointerUp, point);
        Run(0.5f);
        Assert.Equal(Color.White, Find("Heroes/" + Lina).Get<Image>()!.Color);
    }

    [Fact]
    public void A_chosen_set_takes_the_place_of_the_body_and_keeps_the_hero_moving()
    {
        CosmeticsDef.Enabled = true;
        OpenMenu();
        Menu.OpenHero(Axe);
        Run(0.5f);
        Tap("Горновой");

        var hero = Menu.Stage.Object.Find("StageHero")!;
        List<SkinnedMeshRenderer> drawn = [];
        hero.GetAllInChildren(drawn);
        Assert.Equal((1, "axe_furnace"), (CosmeticsDef.Worn(Axe), Assert.Single(drawn).Object.Name));
        Assert.Same(drawn[0], hero.Get<AnimationPlayer>()!.CulledWith);
    }
}
