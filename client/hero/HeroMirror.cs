namespace Kelvo.Client;

/// <summary>The own hero for the HUD, and the context in which tooltips compute ability values. Numbers change silently.</summary>
public sealed class HeroMirror : IValueContext
{
    public readonly List<AbilityMirror> Abilities = [];
    public readonly List<BuffMirror> Buffs = [];
    public readonly InventoryMirror Items;
    public readonly string?[] NeutralTrinkets = new string?[HeroState.MaxNeutralOptions];
    public readonly string?[] NeutralEnhancements = new string?[HeroState.MaxNeutralOptions];
    public readonly byte[] CampStacks = new byte[HeroState.MaxCamps];

    public int Id;
    public string? Npc;
    public HeroDef? Def;
    public Team Team;
    public bool IsAlive = true;
    public float Health;
    public float MaxHealth = 1;
    public int RecentDamage;
    public float HealthRegen;
    public float Mana;
    public float MaxMana;
    public float ManaRegen;
    public int Level = 1;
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
    public int BuybackCost;
    public bool CanBuyback;
    public bool NeedsScepterChoice;
    public bool NeedsShardChoice;
    public string? Channel;
    public float ChannelProgress;
    public int SquadManual;
    public ulong CampEmptyMask;
    public NeutralState Neutral = new();

    /// <summary>Grows whenever the set, the visibility or the order of the ability buttons changes.</summary>
    public int VisibleVersion;

    private readonly List<BuffMirror> buffPool = [];
    private Countdown respawn;
    private Countdown buyback;
    private Countdown glyph;
    private Countdown taunt;
    private bool hasScepter;
    private bool hasShard;
    private int scepterUpgrade;
    private int shardUpgrade;
    private int talentsLearned;
    private int talentsAvailable;

    public HeroMirror() => Items = new InventoryMirror(this);

    /// <summary>Raised when the HUD's structure is out of date: hero, level, points, life, talents, upgrades or abilities.</summary>
    public event Action? Changed;

    public event Action? NeutralChanged;

    public bool HasScepter { get => hasScepter; set => hasScepter = value; }

    public bool HasShard { get => hasShard; set => hasShard = value; }

    public int ScepterUpgrade { get => scepterUpgrade; set => scepterUpgrade = value; }

    public int ShardUpgrade { get => shardUpgrade; set => shardUpgrade = value; }

    public string? Facet { get; set; }

    public int HeroLevel => Level;

    /// <summary>None while there is nothing left to learn, however many the hero has.</summary>
    public int PointsToSpend => Abilities.Exists(static ability => ability.CanLearn) ? SkillPoints : 0;

    public bool Ready => Id != 0;

    public int Appearance => ClientWorld.Get(Id)?.Appearance ?? 0;

    public float RespawnLeft => IsAlive ? 0 : respawn.Left;

    public float BuybackCooldown => buyback.Left;

    public float GlyphCooldown => glyph.Left;

    public float TauntCooldown => taunt.Left;

    public List<string> Talents { get; private set; } = [];

    public bool HasTalent(string talent) => HasBit(talentsLearned, Talents.IndexOf(talent));

    public bool CanLearnTalent(int index) => HasBit(talentsAvailable, index);

    public bool CanLearn(AbilityMirror? ability) => ability is { CanLearn: true };

    public int LevelKeyLevel(string levelKey)
    {
        foreach (var ability in Abilities)
        {
            if (ability.Def is not null && AbilityDef.IsLevelKeyOf(ability.Def.Name, levelKey))
                return ability.Level + ability.Def.ScepterBonusLevels(this);
        }

        return 0;
    }

    public void Apply(HeroState state)
    {
        bool changed = ApplyIdentity(state) | ApplyProgress(state) | ApplyUpgrades(state) | ApplyAbilities(state.Abilities);
        ApplyNumbers(state);
        ApplyBuffs(state.Buffs);
        CampEmptyMask = state.CampEmptyMask;
        state.CampStacks.CopyTo(CampStacks, 0);
        ApplyNeutral(state);
        Items.Apply(state);
        if (changed)
            Changed?.Invoke();
    }

    /// <summary>The prediction has rearranged the ability buttons.</summary>
    internal void LayoutPredicted()
    {
        VisibleVersion++;
        Changed?.Invoke();
    }

    private static bool HasBit(int mask, int index) => index is >= 0 and < HeroState.MaxTalents && (mask & (1 << index)) != 0;

    private bool ApplyIdentity(HeroState state)
    {
        bool changed = (Id, Npc, IsAlive) != (state.Id, state.Npc, state.Alive);
        if (Npc != state.Npc)
        {
            Def = state.Npc is null ? null : GameData.Hero(state.Npc);
            Talents = Def?.Talents ?? [];
            Abilities.Clear();
        }

        Id = state.Id;
        Npc = state.Npc;
        IsAlive = state.Alive;
        Team = state.Team;
        Facet = state.Facet;
        return changed;
    }

    private bool ApplyProgress(HeroState state)
    {
        bool changed = Mirror.Take(ref Level, state.Level);
        changed |= Mirror.Take(ref SkillPoints, state.SkillPoints);
        changed |= Mirror.Take(ref TalentPoints, state.TalentPoints);
        changed |= Mirror.Take(ref talentsLearned, state.TalentsLearned);
        changed |= Mirror.Take(ref talentsAvailable, state.TalentsAvailable);
        return changed;
    }

    private bool ApplyUpgrades(HeroState state)
    {
        bool changed = Mirror.Take(ref hasScepter, state.HasScepter);
        changed |= Mirror.Take(ref scepterUpgrade, state.ScepterUpgrade);
        changed |= Mirror.Take(ref NeedsScepterChoice, state.NeedsScepterChoice);
        changed |= Mirror.Take(ref hasShard, state.HasShard);
        changed |= Mirror.Take(ref shardUpgrade, state.ShardUpgrade);
        changed |= Mirror.Take(ref NeedsShardChoice, state.NeedsShardChoice);
        return changed;
    }

    private void ApplyNumbers(HeroState state)
    {
        Health = state.Health;
        MaxHealth = state.MaxHealth;
        HealthRegen = state.HealthRegen;
        RecentDamage = state.RecentDamage;
        Mana = state.Mana;
        MaxMana = state.MaxMana;
        ManaRegen = state.ManaRegen;
        XpInLevel = state.XpInLevel;
        XpToNext = state.XpToNext;
        Gold = state.Gold;
        Kills = state.Kills;
        Deaths = state.Deaths;
        Assists = state.Assists;
        LastHits = state.LastHits;
        Denies = state.Denies;
        DamageMin = state.DamageMin;
        AttackRange = state.AttackRange;
        BuybackCost = state.BuybackCost;
        CanBuyback = state.CanBuyback;
        Channel = state.Channel;
        ChannelProgress = state.ChannelProgress;
        SquadManual = state.SquadManual;
        respawn = new Countdown(state.RespawnLeft);
        buyback = new Countdown(state.BuybackCooldown);
        glyph = new Countdown(state.GlyphCooldown);
        taunt = new Countdown(state.TauntCooldown);
    }

    private bool ApplyAbilities(List<AbilityState> states)
    {
        bool changed = !SameNames(states);
        if (changed)
        {
            Abilities.Clear();
            foreach (var state in states)
                Abilities.Add(new AbilityMirror(this, Abilities.Count, state.Name is null ? null : GameData.Ability(state.Name)));
            VisibleVersion++;
        }

        OwnOrbs.CheckLayout(states);
        for (int i = 0; i < states.Count; i++)
        {
            var state = OwnOrbs.Layout(i, states[i]);
            if ((Abilities[i].Visible, Abilities[i].Passive, Abilities[i].Order) != (state.Visible, state.Passive, state.Order))
                VisibleVersion++;
            changed |= Abilities[i].Apply(state);
        }

        return changed;
    }

    private bool SameNames(List<AbilityState> states)
    {
        bool same = states.Count == Abilities.Count;
        for (int i = 0; same && i < states.Count; i++)
            same = Abilities[i].Def?.Name == states[i].Name;
        return same;
    }

    private void ApplyNeutral(HeroState state)
    {
        bool same = Neutral == state.Neutral && NeutralTrinkets.AsSpan().SequenceEqual(state.NeutralTrinkets)
            && NeutralEnhancements.AsSpan().SequenceEqual(state.NeutralEnhancements);
        if (same)
            return;

        Neutral = state.Neutral;
        state.NeutralTrinkets.CopyTo(NeutralTrinkets);
        state.NeutralEnhancements.CopyTo(NeutralEnhancements);
        NeutralChanged?.Invoke();
    }

    private void ApplyBuffs(List<BuffState> states)
    {
        Buffs.Clear();
        foreach (var state in states)
        {
            if (buffPool.Count == Buffs.Count)
                buffPool.Add(new BuffMirror());
            Buffs.Add(buffPool[Buffs.Count]);
            Buffs[^1].Apply(state);
        }
    }
}
