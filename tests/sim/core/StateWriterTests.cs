using System.Collections;
using System.Reflection;

namespace Kelvo.Sim.Tests;

/// <summary>Walks the fields of the records that <see cref="PlayerStateWriter"/> writes, so that a new one needs no new test.</summary>
public sealed class StateWriterTests : ItemTest
{
    private const BindingFlags Public = BindingFlags.Instance | BindingFlags.Public;

    /// <summary>Fields whose source has a member of the same name that means something else.</summary>
    private static readonly string[] Namesakes =
    [
        "HeroState.SquadManual", "ItemState.AbilityCharges",
        "CourierInfo.BurstCooldown", "CourierInfo.ShieldCooldown", "CourierInfo.InHomeShop",
    ];

    private readonly HeroUnit hero;

    public StateWriterTests()
    {
        UseRealMap(preGame: 1000);
        hero = Hero("pudge", level: 25);
        MatchServer.AddPlayer(hero, bot: true, null);
    }

    [Fact]
    public void Nothing_of_a_recycled_record_stays()
    {
        var (one, other) = (WriteOver(1), WriteOver(2));
        Assert.Empty(Leaves(one.Self).Concat(Leaves(one.Players[0])).Except(Leaves(other.Self).Concat(Leaves(other.Players[0]))));
    }

    [Fact]
    public void A_field_holds_what_its_source_has_under_that_name()
    {
        hero.Kills = 1;
        hero.Deaths = 2;
        hero.Assists = 3;
        hero.LastHits = 4;
        hero.Denies = 5;
        hero.Health /= 2;
        hero.Mana /= 3;
        var item = Give(hero, "item_dagon");
        var slot = Learn(hero, "pudge_meat_hook", 2);
        slot.StartCooldown(5);
        var snapshot = WriteOver(1);
        Assert.Empty(Disagreements(snapshot.Self, hero));
        Assert.Empty(Disagreements(snapshot.Players[0], hero));
        Assert.Empty(Disagreements(snapshot.Self.Items[0], item));
        Assert.Empty(Disagreements(snapshot.Self.Abilities[hero.Abilities.IndexOf(slot)], slot));
        Assert.Empty(Disagreements(snapshot.Self.Courier, CourierUnit.Of(hero)!));
    }

    /// <summary>These records are made anew each time, so a field that the writer forgets is always zero.</summary>
    [Fact]
    public void Every_field_of_the_small_records_is_written_at_some_time()
    {
        Type[] records = [typeof(AbilityState), typeof(ItemState), typeof(BuffState), typeof(StockState), typeof(CourierInfo)];
        var unseen = records.SelectMany(record => record.GetFields(Public)).ToHashSet();
        foreach (var subject in BusyMoments())
        {
            var state = new HeroState();
            PlayerStateWriter.WriteHero(state, subject);
            object[] parts = [.. state.Abilities, .. state.Items, .. state.Buffs, .. state.Stock, state.Courier];
            unseen.RemoveWhere(field => parts.Any(part => part.GetType() == field.DeclaringType && !IsZero(field, part)));
        }

        Assert.Empty(unseen.Select(field => $"{field.DeclaringType!.Name}.{field.Name}"));
    }

    private static bool IsZero(FieldInfo field, object record) =>
        Equals(field.GetValue(record), field.FieldType.IsValueType ? Activator.CreateInstance(field.FieldType) : null);

    private static IEnumerable<string> Disagreements(object record, object source) =>
        from field in record.GetType().GetFields(Public)
        let label = $"{record.GetType().Name}.{field.Name}"
        let member = source.GetType().GetMember(field.Name, MemberTypes.Field | MemberTypes.Property, Public).FirstOrDefault()
        let value = member is PropertyInfo property ? property.GetValue(source) : (member as FieldInfo)?.GetValue(source)
        where value?.GetType() == field.FieldType && !Namesakes.Contains(label) && !value.Equals(field.GetValue(record))
        select label;

    private static IEnumerable<string> Leaves(object? value, string path = "") => value switch
    {
        null or string or ValueType => [$"{path} = {value}"],
        IList list => list.Cast<object?>().SelectMany((item, index) => Leaves(item, $"{path}[{index}]")),
        _ => value.GetType().GetFields(Public).SelectMany(field => Leaves(field.GetValue(value), $"{path}.{field.Name}")),
    };

    private static object Sentinel(Type type, object? existing, int mark)
    {
        if (type == typeof(string) || type.IsPrimitive)
            return type == typeof(bool) ? mark == 1 : Convert.ChangeType(100 + mark, type);
        if (type.IsEnum)
            return Enum.ToObject(type, 100 + mark);

        object made = existing ?? Activator.CreateInstance(type)!;
        if (made is Array array)
        {
            for (int i = 0; i < array.Length; i++)
                array.SetValue(Sentinel(type.GetElementType()!, null, mark), i);
        }
        else if (made is IList list)
        {
            list.Add(Sentinel(type.GetGenericArguments()[0], null, mark));
        }
        else
        {
            foreach (var field in type.GetFields(Public))
                field.SetValue(made, Sentinel(field.FieldType, field.GetValue(made), mark));
        }
        return made;
    }

    private Snapshot WriteOver(int mark)
    {
        var snapshot = new Snapshot();
        Sentinel(typeof(HeroState), snapshot.Self, mark);
        Sentinel(typeof(PlayerInfo), snapshot.AddPlayer(), mark);
        snapshot.Players.Clear();
        PlayerStateWriter.WriteHero(snapshot.Self, hero);
        PlayerStateWriter.WritePlayers(snapshot, hero.Team);
        return snapshot;
    }

    private IEnumerable<HeroUnit> BusyMoments()
    {
        foreach (string name in HeroPool.Ported())
            yield return Hero(name[HeroDef.NamePrefix.Length..], level: 2);

        var rot = Learn(hero, "pudge_rot");
        rot.Toggled = true;
        Learn(hero, "pudge_meat_hook").StartCooldown(5);
        hero.AddModifier(new SlowModifier { IconName = "slow", Stacks = 2 }, null, null, 5);
        foreach (var def in ItemDef.All.Values)
        {
            var item = new Item(def, hero) { Toggled = true, SecondaryCharges = 1, StoredRune = RuneType.Haste };
            item.StartCooldown(5);
            hero.Items.Bag[0] = item;
            yield return hero;
        }

        hero.Items.Bag[0] = null;
        Give(hero, "item_dagon");
        var courier = CourierUnit.Of(hero)!;
        Step();
        yield return hero;

        courier.AutoDeliver = true;
        courier.Put(new Item(Def("item_dagon"), hero));
        courier.Cast(CourierAbility.Burst);
        courier.Cast(CourierAbility.Shield);
        courier.Position = MapData.Shops.First(shop => shop.ShopType == ShopZones.Secret).Keeper;
        yield return hero;

        Kill(courier);
        yield return hero;
    }
}
