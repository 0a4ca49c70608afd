using System.Runtime.InteropServices;

namespace Kelvo.Net;

/// <summary>The table of the own hero: its sections, then a row for each ability and for each item slot.</summary>
internal static class SelfRows
{
    private enum Key : long
    {
        Core,
        Numbers,
        Score,
        Channel,
        Courier,
        Camps,
        Neutral,
        Buffs,
        Stock,
        FirstAbility = 100,
        FirstItem = 200,
        End = FirstItem + HeroState.ItemSlots,
    }

    public static void Write(DeltaFrame table, HeroState hero, StringUse use)
    {
        WriteRows(Key.Core, Key.Stock - Key.Core + 1);
        WriteRows(Key.FirstAbility, Math.Min(hero.Abilities.Count, Key.FirstItem - Key.FirstAbility));
        WriteRows(Key.FirstItem, HeroState.ItemSlots);

        void WriteRows(Key first, long count)
        {
            for (var key = first; key < first + count; key++)
            {
                var row = new Row(table.BeginRow((long)key), use, table.Tick);
                Fields(ref row, key, hero);
                table.EndGroup();
            }
        }
    }

    public static void Read(DeltaFrame table, HeroState hero, NetStrings strings)
    {
        hero.Abilities.Clear();
        Array.Clear(hero.Items);
        for (int i = 0; i < table.Count; i++)
        {
            var row = new Row(table.Read(i, 0), strings, table.Tick);
            Fields(ref row, (Key)table.Keys[i], hero);
        }
    }

    private static void Fields(ref Row row, Key key, HeroState hero)
    {
        switch (key)
        {
            case Key.Core:
                HeroSections.Core(ref row, hero);
                break;
            case Key.Numbers:
                HeroSections.Numbers(ref row, hero);
                break;
            case Key.Score:
                HeroSections.Score(ref row, hero);
                break;
            case Key.Channel:
                HeroSections.Channel(ref row, hero);
                break;
            case Key.Courier:
                HeroSections.Courier(ref row, hero);
                break;
            case Key.Camps:
                HeroSections.Camps(ref row, hero);
                break;
            case Key.Neutral:
                HeroSections.Neutral(ref row, hero);
                break;
            case Key.Buffs:
                row.Each(hero.Buffs, HeroSections.Buff);
                break;
            case Key.Stock:
                row.Each(hero.Stock, HeroSections.Stock);
                break;
            case >= Key.FirstAbility and < Key.FirstItem:
                SlotRows.Ability(ref row, ref Slot(hero.Abilities, key - Key.FirstAbility));
                break;
            case >= Key.FirstItem and < Key.End:
                SlotRows.Item(ref row, ref hero.Items[key - Key.FirstItem]);
                break;
        }
    }

    private static ref AbilityState Slot(List<AbilityState> abilities, long index)
    {
        while (abilities.Count <= index)
            abilities.Add(default);
        return ref CollectionsMarshal.AsSpan(abilities)[(int)index];
    }
}
