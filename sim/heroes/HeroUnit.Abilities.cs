namespace Kelvo.Sim;

// The ability list, and the scepter and shard that upgrade it.
public sealed partial class HeroUnit
{
    /// <summary>The abilities in the order of the definition, then those added later.</summary>
    public readonly List<AbilitySlot> Abilities = [];

    private readonly Dictionary<string, AbilitySlot?> levelKeySlots = [];
    private bool hasShard;
    private bool scepterItem;

    /// <summary>Raised at the finish of every ability cast, with the mana spent.</summary>
    public event Action<AbilitySlot, float>? AbilityCast;

    public string? Facet { get; set; }

    /// <summary>The id of the chosen scepter upgrade; 0 until one is chosen.</summary>
    public int ScepterUpgrade { get; private set; }

    /// <summary>The id of the chosen shard upgrade; 0 until one is chosen.</summary>
    public int ShardUpgrade { get; private set; }

    /// <summary>The scepter's effect was taken in for good, so no item is needed.</summary>
    public bool ScepterConsumed { get; private set; }

    /// <summary>Whether the scepter's effect holds. Setting it sets <see cref="ScepterConsumed"/>.</summary>
    public bool HasScepter
    {
        get => ScepterConsumed || scepterItem;
        set
        {
            bool before = HasScepter;
            ScepterConsumed = value;
            Upgraded(before != HasScepter);
        }
    }

    public bool HasShard
    {
        get => hasShard;
        set
        {
            bool changed = hasShard != value;
            hasShard = value;
            Upgraded(changed);
        }
    }

    public AbilitySlot? Ability(string name)
    {
        foreach (var slot in Abilities)
        {
            if (slot.Def.Name == name)
                return slot;
        }

        return null;
    }

    /// <summary>The behaviour of the first ability of that class.</summary>
    public T? Logic<T>()
        where T : AbilityLogic
    {
        foreach (var slot in Abilities)
        {
            if (slot.Logic is T logic)
                return logic;
        }

        return null;
    }

    public AbilitySlot AddAbility(AbilityDef def, int level, int order, bool hidden = false)
    {
        var slot = new AbilitySlot(this, def) { Order = order, ShownOverride = hidden ? false : null };
        Abilities.Add(slot);
        levelKeySlots.Clear();
        if (level > 0)
            slot.SetLevel(level);

        return slot;
    }

    /// <summary>Takes an ability away, with its running cast and every modifier it has put on any unit.</summary>
    public void RemoveAbility(AbilitySlot? slot)
    {
        if (slot is null || !Abilities.Contains(slot))
            return;

        Controller?.CancelCast(slot);
        slot.SwitchOff();
        slot.Logic?.OnRemoved();
        Abilities.Remove(slot);
        levelKeySlots.Clear();
        slot.MarkRemoved();
        DestroyModifiersOf(slot);
    }

    public void RaiseAbilityCast(AbilitySlot slot, float manaSpent) => AbilityCast?.Invoke(slot, manaSpent);

    /// <summary>The level of the ability that a value takes its own level from; 0 when the hero lacks it.</summary>
    public int LevelKeyLevel(string levelKey)
    {
        if (!levelKeySlots.TryGetValue(levelKey, out var slot))
            levelKeySlots[levelKey] = slot = FindLevelKeySlot(levelKey);

        return slot?.EffectiveLevel ?? 0;
    }

    /// <summary>The inventory reports whether a scepter is in the bag.</summary>
    public void SetScepterItem(bool has)
    {
        if (has != scepterItem)
        {
            scepterItem = has;
            Upgraded(changed: !ScepterConsumed);
        }
    }

    public bool NeedsUpgradeChoice(bool scepter) => scepter
        ? HasScepter && ScepterUpgrade == 0 && Def.ScepterChoices.Count > 0
        : hasShard && ShardUpgrade == 0 && Def.ShardChoices.Count > 0;

    /// <summary>Chooses one of the offered upgrades, once and for good.</summary>
    public bool ChooseUpgrade(bool scepter, int id)
    {
        if (!NeedsUpgradeChoice(scepter) || !(scepter ? Def.ScepterChoices : Def.ShardChoices).Any(choice => choice.Id == id))
            return false;

        if (scepter)
        {
            ScepterUpgrade = id;
        }
        else
        {
            ShardUpgrade = id;
        }

        Upgraded(changed: true);
        return true;
    }

    private static void DestroyModifiersOf(AbilitySlot slot)
    {
        using var doomed = RentedList<Modifier>.Rent();
        foreach (var unit in All)
        {
            for (int i = unit.Modifiers.Count - 1; i >= 0; i--)
            {
                if (unit.Modifiers[i].Ability == slot)
                    doomed.Add(unit.Modifiers[i]);
            }
        }

        foreach (var modifier in doomed)
            modifier.Destroy();
    }

    private AbilitySlot? FindLevelKeySlot(string levelKey) => Abilities.Find(slot => AbilityDef.IsLevelKeyOf(slot.Def.Name, levelKey));

    private void CreateAbilities()
    {
        foreach (string name in Def.Abilities)
        {
            if ((!name.StartsWith(HeroDef.TalentPrefix) || name == AttributeBonus.Name) && GameData.Ability(name) is { } def)
                Abilities.Add(new AbilitySlot(this, def));
        }

        for (int i = 0; i < Abilities.Count; i++)
        {
            if (Abilities[i].Def.Is(AbilityBehavior.Innate))
                Abilities[i].SetLevel(1);
        }
    }

    private void Upgraded(bool changed)
    {
        for (int i = 0; i < Abilities.Count; i++)
        {
            var slot = Abilities[i];
            if (slot.Level == 0 && ((slot.GrantedByShard && hasShard) || (slot.GrantedByScepter && HasScepter)))
                slot.SetLevel(1);
        }

        if (changed)
            RefreshAbilities();
    }

    /// <summary>Lets every learned ability read its values again.</summary>
    private void RefreshAbilities()
    {
        using var learned = LearnedLogics();
        foreach (var logic in learned)
        {
            if (!logic.Slot.Removed)
                logic.OnUpgrade();
        }
    }

    /// <summary>A copy, because the hooks of one ability may add or remove others.</summary>
    private RentedList<AbilityLogic> LearnedLogics()
    {
        var learned = RentedList<AbilityLogic>.Rent();
        foreach (var slot in Abilities)
        {
            if (slot is { Level: > 0, Logic: { } logic })
                learned.Add(logic);
        }

        return learned;
    }

    private void ThinkAbilities()
    {
        for (int i = 0; i < Abilities.Count && IsAlive; i++)
        {
            if (Abilities[i] is { Level: > 0, IsBroken: false, Logic: { } logic })
            {
                logic.Think();
                if (logic.Channeling)
                    logic.OnChannelThink();
            }
        }
    }
}
