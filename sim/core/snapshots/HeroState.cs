namespace Kelvo.Sim;

/// <summary>What only a hero's own player learns about it.</summary>
public sealed class HeroState
{
    // The positions in Items: the bag, the stash, then the three special slots.
    public const int BagSlots = 6;
    public const int TpSlot = 12;
    public const int NeutralSlot = 13;
    public const int NeutralPassiveSlot = 14;
    public const int ItemSlots = 15;

    public const int CourierSlots = 6;
    public const int MaxCamps = 64;
    public const int MaxNeutralOptions = 9;

    /// <summary>As many as the masks have bits for.</summary>
    public const int MaxTalents = 31;

    public readonly List<AbilityState> Abilities = [];
    public readonly ItemState[] Items = new ItemState[ItemSlots];
    public readonly string?[] CourierItems = new string?[CourierSlots];
    public readonly string?[] NeutralTrinkets = new string?[MaxNeutralOptions];
    public readonly string?[] NeutralEnhancements = new string?[MaxNeutralOptions];
    public readonly byte[] CampStacks = new byte[MaxCamps];
    public readonly List<BuffState> Buffs = [];
    public readonly List<StockState> Stock = [];

    public int Id;
    public string? Npc;
    public Team Team;
    public bool Alive;
    public float Health;
    public float MaxHealth;
    public float HealthRegen;
    public float Mana;
    public float MaxMana;
    public float ManaRegen;
    public int RecentDamage;
    public int Level;
    public int SkillPoints;
    public int TalentPoints;
    public float XpInLevel;
    public float XpToNext;
    public int Gold;
    public int Kills;
    public int Deaths;
    public int Assists;
    public int LastHits;
    public int Denies;
    public float DamageMin;
    public float AttackRange;
    public float RespawnLeft;
    public float BuybackCooldown;
    public int BuybackCost;
    public bool CanBuyback;
    public bool HasScepter;
    public bool HasShard;
    public int ScepterUpgrade;
    public int ShardUpgrade;
    public bool NeedsScepterChoice;
    public bool NeedsShardChoice;
    public string? Facet;

    /// <summary>Bit i is set when talent i is learned.</summary>
    public int TalentsLearned;

    /// <summary>Bit i is set when talent i may be learned now.</summary>
    public int TalentsAvailable;

    public bool InShop;
    public bool InSecretShop;
    public NeutralState Neutral = new();
    public CourierInfo Courier;
    public float GlyphCooldown;
    public float TauntCooldown;

    /// <summary>How many living units the hero commands by hand.</summary>
    public int SquadManual;

    public string? Channel;
    public float ChannelProgress;

    /// <summary>Bit i is set when the side last saw neutral camp i empty.</summary>
    public ulong CampEmptyMask;
}

/// <summary>A hero's courier; all zero without one.</summary>
public record struct CourierInfo
{
    public int Id;
    public bool Alive;
    public bool Flying;
    public bool AutoDeliver;
    public bool BurstUnlocked;
    public bool ShieldUnlocked;
    public bool InSecretShop;
    public bool InHomeShop;
    public CourierState State;
    public int Level;
    public int ItemCount;
    public float RespawnLeft;
    public float BurstCooldown;
    public float BurstCooldownTotal;
    public float ShieldCooldown;
    public float ShieldCooldownTotal;
}

/// <summary>One ability slot of the own hero.</summary>
public record struct AbilityState
{
    public string? Name;
    public int Level;
    public float ManaCost;
    public float CooldownLeft;
    public float CooldownLength;
    public bool CanLearn;
    public AimShape Aim;

    /// <summary>With everything that lengthens the hero's casts.</summary>
    public float CastRange;

    public bool NeedsTarget;
    public bool AllowSelfTarget;
    public bool CanTargetAllies;

    /// <summary>The charges or another number for the button; -1 for none.</summary>
    public int Counter;

    public bool Visible;

    /// <summary>Whether the ability is toggled on.</summary>
    public bool Active;

    public bool Passive;
    public int Order;
}

/// <summary>One item position of the own hero; all zero when it is empty.</summary>
public record struct ItemState
{
    public int Uid;
    public string? Name;
    public int Charges;
    public int SellPrice;

    /// <summary>The hero has bought it himself. What a teammate bought completes none of his recipes.</summary>
    public bool Own;

    public float CooldownLeft;
    public float CooldownTotal;
    public float ManaCost;

    /// <summary>Whether the item has a use at all.</summary>
    public bool Active;

    public bool CanUse;
    public AimShape Aim;

    /// <summary>The type of the stored rune; -1 for none.</summary>
    public int StoredRune;

    public bool Toggled;
    public bool NeedsTarget;
    public bool AllowSelfTarget;
    public bool CanTargetAllies;
    public bool TargetsTree;
    public int Level;
    public int AbilityCharges;
    public string? Icon;
}

/// <summary>A visible modifier of the own hero.</summary>
public record struct BuffState
{
    public string? Icon;
    public bool Debuff;
    public int Stacks;
}

/// <summary>The side's stock of one limited item.</summary>
public record struct StockState
{
    public string? Item;
    public int Count;
    public float NextIn;
}
