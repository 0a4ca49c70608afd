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

    private ItemDef def = null!;
    private int level;

    /// <summary>Adds one item; without an instance the definition counts at its first level.</summary>
    public void Add(ItemDef itemDef, HeroUnit hero, Item? item)
    {
        def = itemDef;
        level = item?.ValueLevel ?? 1;
        if (CountsCommonKeys(def))
        {
            AddAttributes(hero, item);
            AddAttack(hero.IsMeleeNow);
            AddBody();
            AddMovement(hero.IsMeleeNow, item);
            AddMagic();
        }

        Particular.Add(ref this, item);
    }

    /// <summary>Whether carrying the item gives what the common keys, such as "bonus_armor", say.</summary>
    public static bool CountsCommonKeys(ItemDef def) =>
        !(def.Consumable && def.Has("buff_duration")) && !def.IsNeutralActiveDrop && !def.IsNeutralPassiveDrop
            && def.Name != RapierLogic.Name;

    private readonly float V(string key) => def.Value(key, level);

    private readonly void Largest(ref float field, string key) => field = Math.Max(field, V(key));

    private void AddAttributes(HeroUnit hero, Item? item)
    {
        float all = V("bonus_all_stats") + V("bonus_stats");
        Str += all + V("bonus_strength") + V("bonus_str");
        Agi += all + V("bonus_agility") + V("bonus_agi");
        Int += all + V("bonus_intellect") + V("bonus_intelligence") + V("bonus_int");
        switch ((item?.Logic as PowerTreadsLogic)?.StatAttribute ?? hero.Def.PrimaryAttribute)
        {
            case HeroAttribute.Intellect:
                Int += V("bonus_stat");
                break;
            case HeroAttribute.Agility:
                Agi += V("bonus_stat");
                break;
            default:
                Str += V("bonus_stat");
                break;
        }
    }

    private void AddAttack(bool melee)
    {
        Damage += V("bonus_damage") + V(melee ? "bonus_damage_melee" : "bonus_damage_range");
        AttackSpeed += V("bonus_attack_speed");
        Lifesteal += V("lifesteal_percent");
        Largest(ref RangedRange, "base_attack_range");
        Largest(ref MeleeRange, "melee_attack_range");
        Largest(ref MeleeRange, "base_attack_range_melee");
    }

    private void AddBody()
    {
        Armor += V("bonus_armor");
        Health += V("bonus_health");
        HealthRegen += V("bonus_health_regen") + V("bonus_regen") + V("health_regen") + V("bonus_hp_regen");
        MagicTaken *= 1 - (V("bonus_magical_armor") + V("bonus_spell_resist") + V("magic_resistance")) / 100;
        AttacksTaken *= 1 - (V("bonus_evasion") + V("evasion")) / 100;
        Largest(ref Restoration, "hp_regen_amp");
        Largest(ref HealAmp, "heal_increase_passive");
        Largest(ref SlowResistance, "slow_resistance");
        Largest(ref NightVision, "bonus_night_vision");
        if (def.Name != "item_aeon_disk")
            Largest(ref StatusResistance, "status_resistance");
    }

    private void AddMovement(bool melee, Item? item)
    {
        float speed = V("bonus_movement_speed") + V("bonus_movement")
            + V(melee ? "bonus_movement_speed_melee" : "bonus_movement_speed_ranged");
        if (Particular.BrokenSpeed(this, item) is { } broken)
        {
            speed = broken;
            HealthRegen -= V("bonus_health_regen");
        }

        if (def.IsBoots)
        {
            BootSpeed = Math.Max(BootSpeed, speed);
        }
        else
        {
            OtherSpeed += speed;
        }

        SpeedPct += V("movement_speed_percent_bonus");
    }

    private void AddMagic()
    {
        Mana += V("bonus_mana");
        ManaPct += V("bonus_max_mana_percentage");
        ManaRegen += V("bonus_mana_regen") + V("mana_regen") + V("bonus_mp_regen");
        Largest(ref ManaRegenAmp, "mana_regen_multiplier");
        Largest(ref BonusSpellAmp, "bonus_spell_amp");
        Largest(ref CooldownReduction, "bonus_cooldown");
        Largest(ref ManaCostReduction, "manacost_reduction");
        if (!def.Name.StartsWith("item_dagon"))
            Largest(ref CastRange, "cast_range_bonus");
    }

    /// <summary>
    /// The keys that count only for certain items. They stand apart so that the content build can tell them from the rest.
    /// </summary>
    private static class Particular
    {
        public static float? BrokenSpeed(in ItemStats stats, Item? item) =>
            stats.def.Name == "item_tranquil_boots" && item?.Charges >= Math.Max(1, stats.V("break_count"))
                ? stats.V("broken_movement_speed")
                : null;

        public static void Add(ref ItemStats stats, Item? item)
        {
            switch (stats.def.Name)
            {
                case RapierLogic.Name:
                    AddRapier(ref stats, magical: item?.Toggled == true);
                    break;
                case "item_specialists_array" or "item_hydras_breath":
                    stats.Str += stats.V("strength");
                    stats.Agi += stats.V("agility");
                    stats.Damage += stats.V("damage");
                    break;
                case "item_vladmir" or "item_buckler":
                    stats.Armor += stats.V("armor");
                    break;
                case ItemNames.Mango:
                    stats.HealthRegen += stats.V("hp_regen");
                    break;
                case "item_enhancement_fleetfooted":
                    stats.Largest(ref stats.BootSpeed, "movespeed");
                    break;
                case "item_wind_lace":
                    stats.Largest(ref stats.LaceSpeed, "movement_speed");
                    break;
                case "item_kaya" or "item_kaya_and_sange" or "item_yasha_and_kaya" or "item_meteor_hammer":
                    stats.Largest(ref stats.StaffSpellAmp, "spell_amp");
                    break;
                case "item_voodoo_mask":
                    stats.Largest(ref stats.MaskLifesteal, "spell_lifesteal");
                    break;
                case "item_revenants_brooch":
                    stats.Largest(ref stats.BroochLifesteal, "spell_lifesteal");
                    break;
                case "item_bloodstone" or "item_veil_of_discord":
                    stats.Largest(ref stats.VeilLifesteal, "spell_lifesteal");
                    break;
            }
        }

        private static void AddRapier(ref ItemStats stats, bool magical)
        {
            stats.Damage += stats.V("bonus_damage_base");
            if (magical)
                stats.Largest(ref stats.BonusSpellAmp, "bonus_spell_amp");
            else
                stats.Damage += stats.V("bonus_damage");
        }
    }
}
