namespace Kelvo.Net;

/// <summary>The table of the own hero: its sections, then a row for each ability and for each item slot.</summary>
internal static class SelfRows
{
    private const int AbilityBase = 100;
    private const int ItemBase = 200;

    private enum Section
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
    }

    public static void Write(DeltaFrame table, HeroState hero, StringUse use)
    {
        for (var section = Section.Core; section <= Section.Stock; section++)
        {
            WriteSection(table.BeginRow((int)section), section, hero, use, table.Tick);
            table.EndGroup();
        }

        for (int i = 0; i < Math.Min(hero.Abilities.Count, ItemBase - AbilityBase); i++)
        {
            SlotRows.WriteAbility(table.BeginRow(AbilityBase + i), hero.Abilities[i], use, table.Tick);
            table.EndGroup();
        }

        for (int i = 0; i < hero.Items.Length; i++)
        {
            SlotRows.WriteItem(table.BeginRow(ItemBase + i), hero.Items[i], use, table.Tick);
            table.EndGroup();
        }
    }

    public static void Read(DeltaFrame table, HeroState hero, NetStrings strings)
    {
        hero.Abilities.Clear();
        for (int row = 0; row < table.Count; row++)
        {
            var r = table.Read(row, 0);
            long key = table.Keys[row];
            switch (key)
            {
                case >= ItemBase and < ItemBase + HeroState.ItemSlots:
                    hero.Items[key - ItemBase] = SlotRows.ReadItem(ref r, strings, table.Tick);
                    break;
                case >= AbilityBase and < ItemBase:
                    while (hero.Abilities.Count < key - AbilityBase)
                        hero.Abilities.Add(default);
                    hero.Abilities.Add(SlotRows.ReadAbility(ref r, strings, table.Tick));
                    break;
                case >= 0 and < AbilityBase:
                    ReadSection(ref r, (Section)key, hero, strings, table.Tick);
                    break;
            }
        }
    }

    private static void WriteSection(NetWriter w, Section section, HeroState hero, StringUse use, int tick)
    {
        switch (section)
        {
            case Section.Core:
                HeroSections.WriteCore(w, hero, use);
                break;
            case Section.Numbers:
                HeroSections.WriteNumbers(w, hero);
                break;
            case Section.Score:
                HeroSections.WriteScore(w, hero, tick);
                break;
            case Section.Channel:
                HeroSections.WriteChannel(w, hero, use);
                break;
            case Section.Courier:
                HeroSections.WriteCourier(w, hero, use, tick);
                break;
            case Section.Camps:
                HeroSections.WriteCamps(w, hero);
                break;
            case Section.Neutral:
                HeroSections.WriteNeutral(w, hero, use);
                break;
            case Section.Buffs:
                HeroSections.WriteBuffs(w, hero.Buffs, use);
                break;
            case Section.Stock:
                HeroSections.WriteStock(w, hero.Stock, use, tick);
                break;
        }
    }

    private static void ReadSection(ref NetReader r, Section section, HeroState hero, NetStrings strings, int tick)
    {
        switch (section)
        {
            case Section.Core:
                HeroSections.ReadCore(ref r, hero, strings);
                break;
            case Section.Numbers:
                HeroSections.ReadNumbers(ref r, hero);
                break;
            case Section.Score:
                HeroSections.ReadScore(ref r, hero, tick);
                break;
            case Section.Channel:
                HeroSections.ReadChannel(ref r, hero, strings);
                break;
            case Section.Courier:
                HeroSections.ReadCourier(ref r, hero, strings, tick);
                break;
            case Section.Camps:
                HeroSections.ReadCamps(ref r, hero);
                break;
            case Section.Neutral:
                HeroSections.ReadNeutral(ref r, hero, strings);
                break;
            case Section.Buffs:
                HeroSections.ReadBuffs(ref r, hero.Buffs, strings);
                break;
            case Section.Stock:
                HeroSections.ReadStock(ref r, hero.Stock, strings, tick);
                break;
        }
    }
}
