namespace Kelvo.Sim.Tests;

/// <summary>Checks that no talent, scepter or shard of a playable hero is an empty promise.</summary>
public class UpgradeTests : KitTest
{
    private const string Prefix = "special_bonus_";
    private const string Scepter = "scepter";
    private const string Shard = "shard";

    private static readonly Dictionary<string, Func<HeroUnit, float>> Statistics = new()
    {
        ["hp"] = hero => hero.MaxHealth,
        ["mp"] = hero => hero.MaxMana,
        ["hp_regen"] = hero => hero.HealthRegen,
        ["mp_regen"] = hero => hero.ManaRegen,
        ["armor"] = hero => hero.Armor,
        ["strength"] = hero => hero.Str,
        ["agility"] = hero => hero.Agi,
        ["intelligence"] = hero => hero.Int,
        ["all_stats"] = hero => (hero.Str + hero.Agi + hero.Int) / 3,
        ["cooldown_reduction"] = hero => 100 - 100 * hero.CooldownMult,
        ["attack_damage"] = hero => hero.DamageMin,
        ["attack_speed"] = hero => hero.AttackSpeed,
        ["spell_amplify"] = hero => hero.SpellAmp,
        ["magic_resistance"] = hero => 100 - 100 * (1 - hero.MagicResist) / (1 - hero.BaseMagicResist),
    };

    public static TheoryData<string> Heroes
    {
        get
        {
            GameData.Load("russian");
            return [.. HeroPool.Ported().Select(name => name[HeroDef.NamePrefix.Length..])];
        }
    }

    [Theory]
    [MemberData(nameof(Heroes))]
    public void A_talent_named_after_a_statistic_adds_the_number_in_its_name(string heroName)
    {
        foreach (string talent in Hero(heroName).Talents.Where(IsStatistic))
        {
            NewWorld();
            var hero = Hero(heroName, level: KelvoRules.XpTable.Length);
            int cut = talent.LastIndexOf('_');
            var read = Statistics[talent[Prefix.Length..cut]];
            float before = read(hero);

            LearnTalents(hero, talent);

            Assert.Equal(int.Parse(talent[(cut + 1)..]), read(hero) - before, 0.05f);
        }
    }

    [Theory]
    [MemberData(nameof(Heroes))]
    public void Every_other_upgrade_changes_how_each_ability_that_names_it_plays_out(string heroName)
    {
        var hero = Hero(heroName);
        List<string> upgrades = [Scepter, Shard, .. hero.Talents.Where(talent => !IsStatistic(talent))];
        var abilities = hero.Abilities.ToList();

        Assert.All(upgrades, upgrade => Assert.Contains(abilities, slot => Names(slot.Def, upgrade) || IsGranted(slot, upgrade)));
        Assert.All(abilities.Select(slot => slot.Def).Where(ability => upgrades.Exists(upgrade => Names(ability, upgrade))), ability =>
        {
            int plain = Skirmish(heroName, ability.Name, null);
            Assert.Equal(plain, Skirmish(heroName, ability.Name, null));
            Assert.All(
                upgrades.Where(upgrade => Names(ability, upgrade)),
                upgrade => Assert.NotEqual(plain, Skirmish(heroName, ability.Name, upgrade)));
        });
    }

    [Theory]
    [MemberData(nameof(Heroes))]
    public void A_talent_that_gives_an_ability_charges_does_not_make_it_rarer(string heroName)
    {
        var gifts =
            from slot in Hero(heroName).Abilities
            from bonus in slot.Def.Values.GetValueOrDefault("AbilityCharges")?.Bonuses ?? []
            select (slot.Def, bonus.Source);
        foreach (var (ability, talent) in gifts.ToList())
        {
            NewWorld();
            var hero = Hero(heroName);
            LearnTalents(hero, [.. hero.Talents.Where(other => other != talent)]);
            float[] waits = [.. Enumerable.Range(1, ability.MaxLevel).Select(level => ability.Cooldown(level, hero))];
            LearnTalents(hero, talent);
            Assert.All(waits, (wait, i) => Assert.InRange(ability.Value("AbilityChargeRestoreTime", i + 1, hero), 1, wait));
        }
    }

    private static bool IsStatistic(string talent) => !talent.StartsWith(Prefix + "unique");

    private static bool IsGranted(AbilitySlot slot, string upgrade) =>
        (upgrade == Scepter && slot.GrantedByScepter) || (upgrade == Shard && slot.GrantedByShard);

    private static bool Names(AbilityDef ability, string upgrade) => ChangesValue(ability, upgrade)
        || GameData.Localize($"KELVO_Tooltip_ability_{ability.Name}_{upgrade}_description", "") != "";

    private static bool ChangesValue(AbilityDef ability, string upgrade) => ability.Values.Values.Any(value => upgrade switch
    {
        Scepter => value.RequiresScepter || value.Bonuses.Exists(bonus => bonus.Kind == BonusKind.Scepter),
        Shard => value.RequiresShard || value.Bonuses.Exists(bonus => bonus.Kind == BonusKind.Shard),
        _ => value.Bonuses.Exists(bonus => bonus.Source == upgrade),
    });

    /// <summary>Folds in what a player could see of the units and of the ability's button.</summary>
    private static void Observe(ref HashCode seen, AbilitySlot slot)
    {
        seen.Add((slot.CooldownLeft, slot.AbilityCharges, slot.Logic!.Counter, slot.Logic.Aim, slot.Owner!.Items.ItemAt(0)!.CooldownLeft));
        foreach (var unit in Unit.All)
            seen.Add((unit.Position, unit.Health, unit.Mana, unit.MoveSpeed, unit.AttackSpeed, unit.MagicResist, unit.StateMask));
    }

    /// <summary>A fight in which the hero farms, casts twice, sees a hero fall and is slain twice, summed up in one number.</summary>
    private int Skirmish(string heroName, string ability, string? upgrade)
    {
        NewWorld();
        var hero = Hero(heroName, level: KelvoRules.XpTable.Length);
        new TestModifier { Health = 10_000 }.On(hero);
        hero.HasScepter = upgrade == Scepter;
        hero.HasShard = upgrade == Shard;
        if (upgrade is not (null or Scepter or Shard))
            LearnTalents(hero, upgrade);
        foreach (var each in hero.Abilities.Where(each => each is { GrantedByShard: false, GrantedByScepter: false }))
            each.SetLevel(Last);
        for (int i = 0; i < 40; i++)
            Kill(Creep(x: 5000), hero);
        hero.RestoreFull();

        var slot = hero.Ability(ability)!;
        hero.ChooseUpgrade(scepter: true, slot.Def.ScepterUpgradeId);
        hero.ChooseUpgrade(scepter: false, slot.Def.ShardUpgradeId);
        Invoke(hero, ability);
        var foes = new[] { 150, 300, 430, -600, 700 }.Select(x => Dummy(x)).ToList();
        var friend = Dummy(0, -200, Team.Radiant);
        friend.Health /= 2;
        hero.Items.Give(ItemDef.Get("item_blink"));
        hero.Items.ItemAt(0)!.StartCooldown(60);
        var seen = new HashCode();
        var first = foes[0];
        var second = foes[1];
        var last = foes[^1];
        last.Orders.Attack(hero);
        Exchange(slot, first, friend);
        Watch(ref seen, slot, 2.5f);
        Kill(first, hero);
        hero.Heal(100);
        foes[2].Orders.MoveTo(At(430, 500));
        hero.Orders.Attack(second);
        Watch(ref seen, slot, 3);
        Exchange(slot, second, friend);
        Watch(ref seen, slot, 4);
        if (slot.Logic is InvokerSunStrike)
            CastAlternative(slot);
        hero.Orders.Attack(second);
        Watch(ref seen, slot, 25);
        for (int life = 0; life < 2; life++)
        {
            hero.Orders.Attack(last);
            hero.TakeDamage(DamageInfo.Fatal(last));
            Watch(ref seen, slot, 4);
        }

        return seen.ToHashCode();
    }

    /// <summary>Casts the ability, or for a passive the hero's first spell, at a foe who answers with a spell of its own.</summary>
    private static void Exchange(AbilitySlot slot, HeroUnit foe, HeroUnit friend)
    {
        slot = slot.Passive ? slot.Owner!.Abilities.First(each => !each.Passive) : slot;
        var target = slot.Def.TeamMask == TargetTeam.Friendly ? friend : foe;
        Begin(slot, slot.Def.Is(AbilityBehavior.UnitTarget) ? target : null, slot.Def.Is(AbilityBehavior.Point) ? foe.Position : null);
        Begin(Learn(foe, "lina_laguna_blade"), slot.Owner, null);
    }

    private void CastAlternative(AbilitySlot slot)
    {
        slot.EndCooldown();
        slot.Owner!.Controller!.StartCast(slot, default, alternative: true);
        Run(1);
    }

    private void Watch(ref HashCode seen, AbilitySlot slot, float seconds)
    {
        for (int step = 0; step < seconds * SimTime.Rate; step++)
        {
            Step();
            Observe(ref seen, slot);
        }
    }
}
