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
        if (def.Consumable && def.Has("buff_duration"))
            return;

        if (def.IsNeutralActiveDrop || def.IsNeutralPassiveDrop)
        {
            Largest(ref BootSpeed, "movespeed", def.Name == "item_enhancement_fleetfooted");
        }
        else if (def.Name == RapierLogic.Name)
        {
            bool magical = item?.Toggled == true;
            Damage += V("bonus_damage_base") + (magical ? 0 : V("bonus_damage"));
            Largest(ref BonusSpellAmp, "bonus_spell_amp", magical);
        }
        else
        {
            AddAttributes(hero, item);
            AddAttack(hero.IsMeleeNow);
            AddBody();
            AddMovement(hero.IsMeleeNow, item);
            AddMagic();
        }
    }

    private readonly float V(string key) => def.Value(key, level);

    private readonly void Largest(ref float field, string key, bool applies = true) => field = applies ? Math.Max(field, V(key)) : field;

    private void AddAttributes(HeroUnit hero, Item? item)
    {
        float all = V("bonus_all_stats") + V("bonus_stats");
        Str += all + V("bonus_strength") + V("bonus_str");
        Agi += all + V("bonus_agility") + V("bonus_agi");
        Int += all + V("bonus_intellect") + V("bonus_intelligence") + V("bonus_int");
        if (def.Name is "item_specialists_array" or "item_hydras_breath")
        {
            Str += V("strength");
            Agi += V("agility");
            Damage += V("damage");
        }

        var chosen = (item?.Logic as PowerTreadsLogic)?.StatAttribute ?? hero.Def.PrimaryAttribute;
        ref float attribute = ref chosen == HeroAttribute.Intellect ? ref Int : ref chosen == HeroAttribute.Agility ? ref Agi : ref Str;
        attribute += V("bonus_stat");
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
        Armor += V("bonus_armor") + (def.Name is "item_vladmir" or "item_buckler" ? V("armor") : 0);
        Health += V("bonus_health");
        HealthRegen += V("bonus_health_regen") + V("bonus_regen") + V("health_regen") + V("bonus_hp_regen");
        HealthRegen += def.Name == ItemNames.Mango ? V("hp_regen") : 0;
        MagicTaken *= 1 - (V("bonus_magical_armor") + V("bonus_spell_resist") + V("magic_resistance")) / 100;
        AttacksTaken *= 1 - (V("bonus_evasion") + V("evasion")) / 100;
        Largest(ref Restoration, "hp_regen_amp");
        Largest(ref HealAmp, "heal_increase_passive");
        Largest(ref SlowResistance, "slow_resistance");
        Largest(ref StatusResistance, "status_resistance", def.Name != "item_aeon_disk");
        Largest(ref NightVision, "bonus_night_vision");
    }

    private void AddMovement(bool melee, Item? item)
    {
        float speed = V("bonus_movement_speed") + V("bonus_movement")
            + V(melee ? "bonus_movement_speed_melee" : "bonus_movement_speed_ranged");
        if (def.Name == "item_tranquil_boots" && item?.Charges >= Math.Max(1, V("break_count")))
        {
            speed = V("broken_movement_speed");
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

        Largest(ref LaceSpeed, "movement_speed", def.Name == "item_wind_lace");
        SpeedPct += V("movement_speed_percent_bonus");
    }

    private void AddMagic()
    {
        Mana += V("bonus_mana");
        ManaPct += V("bonus_max_mana_percentage");
        ManaRegen += V("bonus_mana_regen") + V("mana_regen") + V("bonus_mp_regen");
        Largest(ref ManaRegenAmp, "mana_regen_multiplier");
        bool staff = def.Name is "item_kaya" or "item_kaya_and_sange" or "item_yasha_and_kaya" or "item_meteor_hammer";
        Largest(ref StaffSpellAmp, "spell_amp", staff);
        Largest(ref BonusSpellAmp, "bonus_spell_amp");
        Largest(ref CastRange, "cast_range_bonus", !def.Name.StartsWith("item_dagon"));
        Largest(ref CooldownReduction, "bonus_cooldown");
        Largest(ref ManaCostReduction, "manacost_reduction");
        Largest(ref MaskLifesteal, "spell_lifesteal", def.Name == "item_voodoo_mask");
        Largest(ref BroochLifesteal, "spell_lifesteal", def.Name == "item_revenants_brooch");
        Largest(ref VeilLifesteal, "spell_lifesteal", def.Name is "item_bloodstone" or "item_veil_of_discord");
    }
}
