namespace Kelvo.Sim;

/// <summary>The numbers of several items together: most add up, some count once at their largest, resistances multiply.</summary>
public struct ItemStats()
{
    public float Str, Agi, Int;
    public float Damage, AttackSpeed, Lifesteal, MeleeRange, RangedRange;
    public float Health, Mana, ManaPct, HealthRegen, ManaRegen, ManaRegenAmp, Restoration, HealAmp;
    public float Armor, SlowResistance, StatusResistance;
    public float BootSpeed, LaceSpeed, OtherSpeed, SpeedPct, NightVision;
    public float StaffSpellAmp, BonusSpellAmp, CastRange, CooldownReduction, ManaCostReduction;
    public float BroochLifesteal, MaskLifesteal, VeilLifesteal;

    /// <summary>The fractions of magical damage and of attacks that get through.</summary>
    public float MagicTaken = 1, AttacksTaken = 1;

    /// <summary>Adds one item; without an instance the definition counts at its first level.</summary>
    public void Add(ItemDef def, HeroUnit hero, Item? instance)
    {
        var item = new Source(def, instance);
        if (CountsCommonKeys(def))
        {
            AddAttributes(item, hero);
            AddAttack(item, hero.IsMeleeNow);
            AddBody(item);
            AddMovement(item, hero.IsMeleeNow);
            AddMagic(item);
        }

        Particular.Add(ref this, item);
    }

    /// <summary>Whether carrying the item gives what the common keys, such as "bonus_armor", say.</summary>
    public static bool CountsCommonKeys(ItemDef def) =>
        !(def.Consumable && def.Has("buff_duration")) && !def.IsNeutralActiveDrop && !def.IsNeutralPassiveDrop
            && def.Name != RapierLogic.Name;

    private void AddAttributes(Source item, HeroUnit hero)
    {
        float all = item.V("bonus_all_stats") + item.V("bonus_stats");
        Str += all + item.V("bonus_strength") + item.V("bonus_str");
        Agi += all + item.V("bonus_agility") + item.V("bonus_agi");
        Int += all + item.V("bonus_intellect") + item.V("bonus_intelligence") + item.V("bonus_int");
        switch ((item.Instance?.Logic as PowerTreadsLogic)?.StatAttribute ?? hero.Def.PrimaryAttribute)
        {
            case HeroAttribute.Intellect:
                Int += item.V("bonus_stat");
                break;
            case HeroAttribute.Agility:
                Agi += item.V("bonus_stat");
                break;
            default:
                Str += item.V("bonus_stat");
                break;
        }
    }

    private void AddAttack(Source item, bool melee)
    {
        Damage += item.V("bonus_damage") + item.V(melee ? "bonus_damage_melee" : "bonus_damage_range");
        AttackSpeed += item.V("bonus_attack_speed");
        Lifesteal += item.V("lifesteal_percent");
        item.Largest(ref RangedRange, "base_attack_range");
        item.Largest(ref MeleeRange, "melee_attack_range");
        item.Largest(ref MeleeRange, "base_attack_range_melee");
    }

    private void AddBody(Source item)
    {
        Armor += item.V("bonus_armor");
        Health += item.V("bonus_health");
        HealthRegen += item.V("bonus_health_regen") + item.V("bonus_regen") + item.V("health_regen") + item.V("bonus_hp_regen");
        MagicTaken *= 1 - (item.V("bonus_magical_armor") + item.V("bonus_spell_resist") + item.V("magic_resistance")) / 100;
        AttacksTaken *= 1 - (item.V("bonus_evasion") + item.V("evasion")) / 100;
        item.Largest(ref Restoration, "hp_regen_amp");
        item.Largest(ref HealAmp, "heal_increase_passive");
        item.Largest(ref SlowResistance, "slow_resistance");
        item.Largest(ref NightVision, "bonus_night_vision");
        if (item.Def.Name != "item_aeon_disk")
            item.Largest(ref StatusResistance, "status_resistance");
    }

    private void AddMovement(Source item, bool melee)
    {
        float speed = item.V("bonus_movement_speed") + item.V("bonus_movement")
            + item.V(melee ? "bonus_movement_speed_melee" : "bonus_movement_speed_ranged");
        if (Particular.BrokenSpeed(item) is { } broken)
        {
            speed = broken;
            HealthRegen -= item.V("bonus_health_regen");
        }

        if (item.Def.IsBoots)
        {
            BootSpeed = Math.Max(BootSpeed, speed);
        }
        else
        {
            OtherSpeed += speed;
        }

        SpeedPct += item.V("movement_speed_percent_bonus");
    }

    private void AddMagic(Source item)
    {
        Mana += item.V("bonus_mana");
        ManaPct += item.V("bonus_max_mana_percentage");
        ManaRegen += item.V("bonus_mana_regen") + item.V("mana_regen") + item.V("bonus_mp_regen");
        item.Largest(ref ManaRegenAmp, "mana_regen_multiplier");
        item.Largest(ref BonusSpellAmp, "bonus_spell_amp");
        item.Largest(ref CooldownReduction, "bonus_cooldown");
        item.Largest(ref ManaCostReduction, "manacost_reduction");
        if (!item.Def.Name.StartsWith("item_dagon"))
            item.Largest(ref CastRange, "cast_range_bonus");
    }

    /// <summary>
    /// The keys that count only for certain items. They stand apart so that the content build can tell them from the rest.
    /// </summary>
    private static class Particular
    {
        public static float? BrokenSpeed(Source item) =>
            item.Def.Name == "item_tranquil_boots" && item.Instance?.Charges >= Math.Max(1, item.V("break_count"))
                ? item.V("broken_movement_speed")
                : null;

        public static void Add(ref ItemStats stats, Source item)
        {
            switch (item.Def.Name)
            {
                case RapierLogic.Name:
                    AddRapier(ref stats, item);
                    break;
                case "item_specialists_array" or "item_hydras_breath":
                    stats.Str += item.V("strength");
                    stats.Agi += item.V("agility");
                    stats.Damage += item.V("damage");
                    break;
                case "item_vladmir" or "item_buckler":
                    stats.Armor += item.V("armor");
                    break;
                case ItemNames.Mango:
                    stats.HealthRegen += item.V("hp_regen");
                    break;
                case "item_enhancement_fleetfooted":
                    item.Largest(ref stats.BootSpeed, "movespeed");
                    break;
                case "item_wind_lace":
                    item.Largest(ref stats.LaceSpeed, "movement_speed");
                    break;
                case "item_kaya" or "item_kaya_and_sange" or "item_yasha_and_kaya" or "item_meteor_hammer":
                    item.Largest(ref stats.StaffSpellAmp, "spell_amp");
                    break;
                case "item_voodoo_mask":
                    item.Largest(ref stats.MaskLifesteal, "spell_lifesteal");
                    break;
                case "item_revenants_brooch":
                    item.Largest(ref stats.BroochLifesteal, "spell_lifesteal");
                    break;
                case "item_bloodstone" or "item_veil_of_discord":
                    item.Largest(ref stats.VeilLifesteal, "spell_lifesteal");
                    break;
            }
        }

        private static void AddRapier(ref ItemStats stats, Source item)
        {
            stats.Damage += item.V("bonus_damage_base");
            if (item.Instance?.Toggled == true)
                item.Largest(ref stats.BonusSpellAmp, "bonus_spell_amp");
            else
                stats.Damage += item.V("bonus_damage");
        }
    }
    /// <summary>The item that is being added.</summary>
    private readonly record struct Source(ItemDef Def, Item? Instance)
    {
        public float V(string key) => Def.Value(key, Instance?.ValueLevel ?? 1);

        public void Largest(ref float field, string key) => field = Math.Max(field, V(key));
    }
}
