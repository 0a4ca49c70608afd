namespace Kelvo.Sim;

/// <summary>The unit that a player or a bot plays, and the context in which its ability and item values are computed.</summary>
public sealed partial class HeroUnit : Unit, IValueContext
{
    public float LastBlinkTime;

    /// <summary>Permanent shifts of the base attributes, made by abilities that trade one for the other.</summary>
    public float BaseStrShift;

    public float BaseAgiShift;

    private bool spawnSpoken;

    public new HeroDef Def => (HeroDef)base.Def;

    public Inventory Items { get; private set; } = null!;

    public HeroController? Controller => Object.Get<HeroController>();

    public override bool IsHero => true;

    public float BaseStr => Def.BaseStr + Def.StrGain * (Level - 1) + BaseStrShift;

    public float BaseAgi => Def.BaseAgi + Def.AgiGain * (Level - 1) + BaseAgiShift;

    public float BaseInt => Def.BaseInt + Def.IntGain * (Level - 1);

    public float Str => BaseStr + Sum(ModifierTrait.Str, static m => m.Str);

    public float Agi => BaseAgi + Sum(ModifierTrait.Agi, static m => m.Agi);

    public float Int =>
        (BaseInt + Sum(ModifierTrait.Int, static m => m.Int)) * (1 + Sum(ModifierTrait.IntellectPct, static m => m.IntellectPct) / 100);

    public HeroAttribute PrimaryAttribute =>
        First(ModifierTrait.PrimaryAttribute, static m => m.PrimaryAttribute is not null)?.PrimaryAttribute ?? Def.PrimaryAttribute;

    /// <summary>The attack damage that the attributes give.</summary>
    public float PrimaryAttr => PrimaryAttribute switch
    {
        HeroAttribute.Strength => MathF.Floor(Str) * KelvoRules.DamagePerPrimary,
        HeroAttribute.Agility => MathF.Floor(Agi) * KelvoRules.DamagePerPrimary,
        HeroAttribute.Intellect => MathF.Floor(Int) * KelvoRules.DamagePerPrimary,
        _ => (MathF.Floor(Str) + MathF.Floor(Agi) + MathF.Floor(Int)) * KelvoRules.DamagePerUniversalAttr,
    };

    public override float BaseMaxHealth => Def.BaseHealth + KelvoRules.HpPerStr * (int)Str;
    public override float BaseHealthRegen => Def.BaseHealthRegen + KelvoRules.HpRegenPerStr * Str;
    public override float BaseMaxMana => Def.BaseMana + KelvoRules.ManaPerInt * (int)Int;
    public override float BaseManaRegen => Def.BaseManaRegen + KelvoRules.ManaRegenPerInt * Int;
    public override float BaseArmor => Def.BaseArmor + KelvoRules.ArmorPerAgi * Agi;
    public override float BaseMagicResist => Def.MagicResist / 100 + KelvoRules.MagicResistPerInt * Int;
    public override float BaseAttackSpeed => Def.BaseAttackSpeed + Agi;
    public override float BaseDamageMin => Def.AttackDamageMin + PrimaryAttr;
    public override float BaseDamageMax => Def.AttackDamageMax + PrimaryAttr;

    /// <summary>Builds the hero from its definition. Called once, before its first step.</summary>
    public void Init(string heroName, Team team)
    {
        InitUnit(GameData.Hero(heroName) ?? throw new ArgumentException($"Unknown hero '{heroName}'.", nameof(heroName)), team);
        Items = new Inventory(this);
        Items.Attach();
        CreateAbilities();
        RestoreFull();
        Orders.PlaySpawn();
    }

    /// <summary>Shifts the base attributes for good; health and mana keep their amounts, not their fractions.</summary>
    public void ModifyBaseAttributes(float strength, float agility)
    {
        BaseStrShift += strength;
        BaseAgiShift += agility;
        Health = Math.Min(Health, MaxHealth);
        Mana = Math.Min(Mana, MaxMana);
        SyncFractionBase();
    }

    /// <summary>
    /// Puts the hero on the walkable ground nearest to a point and stops its orders, but for one that it was given during the cast.
    /// </summary>
    public void Teleport(Vector3 destination, bool duringCast = false)
    {
        Position = Orders.SnapToGround(KelvoNav.NearestWalkable(destination, Team));
        if (duringCast)
            Orders.StopToJump();
        else
            Orders.Stop();
        BotHistory.OnTeleport(this);
    }

    public override void SimTick()
    {
        if (base.Def is null)
            return;

        KeepFractionBase();
        base.SimTick();
        RefreshRecentDamage();
        if (IsAlive && !spawnSpoken)
        {
            spawnSpoken = true;
            SpeechFeed.Spawn(this);
        }

        EarnPassiveGold();
        Items.Tick();
        if (IsAlive)
        {
            ThinkAbilities();
        }
        else if (SimTime.Now >= RespawnAt)
        {
            Respawn(buyback: false);
        }
    }

    protected override void OnDestroy()
    {
        foreach (var slot in Abilities)
            slot.Logic?.DropSubscriptions();
        foreach (var item in Items?.Equipped ?? [])
            item.Logic?.DropSubscriptions();

        base.OnDestroy();
    }
}
