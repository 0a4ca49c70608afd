namespace Kelvo.Sim;

/// <summary>One ability of one owner: its level, cooldown and charges, and the behaviour that carries it out.</summary>
public class AbilitySlot
{
    private const int ChargesUnset = -1;

    /// <summary>The hero; null for the spells of creeps.</summary>
    public HeroUnit? Owner;

    /// <summary>Forces <see cref="Visible"/> when set.</summary>
    public bool? ShownOverride;

    /// <summary>The position of the ability's button.</summary>
    public int Order;

    public bool Toggled;

    /// <summary>A temporary copy that casts a reflected spell back; it is never reflected again.</summary>
    public bool IsReflectedCopy;

    private float cooldownEnd;
    private float lastCooldown;
    private int charges = ChargesUnset;
    private float chargeAt;
    private float chargeLength;

    public AbilitySlot(HeroUnit? owner, AbilityDef def)
        : this(owner, def, AbilityRegistry.Create)
    {
    }

    public AbilitySlot(HeroUnit? owner, AbilityDef def, Func<AbilitySlot, AbilityLogic?> factory)
    {
        Owner = owner;
        Def = def;
        Order = owner?.Abilities.Count ?? 0;
        GrantedByShard = KV.Flag(def.Raw, "IsGrantedByShard");
        GrantedByScepter = KV.Flag(def.Raw, "IsGrantedByScepter");
        Logic = factory(this);
    }

    public AbilityDef Def { get; }

    public AbilityLogic? Logic { get; }

    /// <summary>The learned level, without the levels a scepter adds; 0 when not learned.</summary>
    public int Level { get; private set; }

    public bool Removed { get; private set; }

    public bool GrantedByShard { get; }

    public bool GrantedByScepter { get; }

    public int EffectiveLevel => Level + Def.ScepterBonusLevels(Owner);

    public int MaxLevelNow => Def.MaxLevelFor(Owner);

    public bool Learnable => Def.Learnable && !GrantedByShard && !GrantedByScepter;

    public virtual bool IsItem => false;

    public virtual bool Visible => this switch
    {
        { ShownOverride: { } shown } => shown,
        { GrantedByShard: true } => Owner?.HasShard == true,
        { GrantedByScepter: true } => Owner?.HasScepter == true,
        _ => Def.Visible,
    };

    public virtual bool Passive => Def.Passive && Logic?.ActiveNow != true;

    /// <summary>A passive ability during a break neither thinks nor notices damage. See also <see cref="Modifier.IsBroken"/>.</summary>
    public bool IsBroken => Owner is { PassivesDisabled: true } && Passive && !IsItem;

    public virtual float ManaCost => HeroDemo.FreeSpells ? 0 : Def.ManaCost(ValueLevel, Owner) * (Owner?.ManaCostMult ?? 1);

    public virtual float CooldownTotal => Def.Cooldown(ValueLevel, Owner) * (Owner?.CooldownMult ?? 1);

    /// <summary>Learned, active, off cooldown, affordable and allowed by its behaviour.</summary>
    public virtual bool IsReady =>
        EffectiveLevel > 0 && !Passive && CooldownLeft <= 0 && (MaxCharges < 1 || AbilityCharges > 0) && Affordable
        && Logic?.CanCast != false;

    public bool Affordable => Owner is null || Owner.Mana >= ManaCost;

    /// <summary>The level at which values are read: an unlearned ability reads its first level.</summary>
    public int ValueLevel => Math.Max(1, Level);

    /// <summary>
    /// How far the owner casts it, with everything that lengthens his casts. The aim, its marker, the choice of a target and the cast all
    /// go by this. One that is not above 0 sets no limit.
    /// </summary>
    public float CastRange => CastRangeTo(null);

    /// <summary>How long the wait was when it began: for the last cooldown or, without a charge in hand, for the next charge.</summary>
    public float CooldownLength => OutOfCharges ? Math.Max(lastCooldown, chargeLength) : lastCooldown;

    public float CooldownEndsAt
    {
        get => cooldownEnd;
        set
        {
            cooldownEnd = value;
            lastCooldown = Math.Max(lastCooldown, value - SimTime.Now);
        }
    }

    /// <summary>Seconds until the next use, which includes waiting for a charge.</summary>
    public float CooldownLeft => Math.Max(0, (OutOfCharges ? Math.Max(cooldownEnd, chargeAt) : cooldownEnd) - SimTime.Now);

    public int MaxCharges => Level < 1 ? 0 : Maths.RoundEven(Def.Charges(ValueLevel, Owner));

    /// <summary>The charges in hand. Nothing ticks them: every read catches up with the clock.</summary>
    public int AbilityCharges
    {
        get
        {
            int max = MaxCharges;
            if (max < 1)
                return 0;

            if (charges == ChargesUnset)
                charges = max;

            while (charges < max && chargeAt > 0 && SimTime.Now >= chargeAt)
            {
                charges++;
                chargeAt = charges < max ? chargeAt + chargeLength : 0;
            }

            return Math.Min(charges, max);
        }
    }

    private bool OutOfCharges => charges == 0 && MaxCharges > 0 && AbilityCharges == 0;

    /// <summary>A value of the definition at this slot's level, with the owner's talents and upgrades.</summary>
    public float Value(string key) => Def.Value(key, ValueLevel, Owner);

    /// <summary>The cast range towards that target, for which an item may have a range of its own.</summary>
    public virtual float CastRangeTo(Unit? target)
    {
        float defined = Logic?.CastRangeFor(target) ?? Def.CastRange(ValueLevel, Owner);
        return Owner?.CastRangeOf(defined, Def) ?? defined;
    }

    public void MarkRemoved()
    {
        Removed = true;
        Logic?.DropSubscriptions();
    }

    /// <summary>Shows a companion ability in this one's place on the panel, or undoes that.</summary>
    public void ShowCompanion(AbilitySlot? companion, bool shown)
    {
        if (companion is null || Owner is null)
            return;
        companion.Order = shown ? Order : Owner.Abilities.IndexOf(companion);
        companion.ShownOverride = shown ? true : null;
        ShownOverride = shown ? false : null;
    }

    /// <summary>Switches a toggled ability off.</summary>
    public void SwitchOff()
    {
        if (Toggled)
        {
            Toggled = false;
            Logic?.OnToggle(false);
        }
    }

    public void UseCharge()
    {
        charges = Math.Max(0, AbilityCharges - 1);
        if (chargeAt <= 0)
        {
            chargeLength = Def.Value("AbilityChargeRestoreTime", Level, Owner) * (Owner?.CooldownMult ?? 1);
            chargeAt = SimTime.Now + chargeLength;
        }
    }

    /// <summary>Starts the cooldown; an ability with charges also spends one.</summary>
    public void StartCooldown(float seconds)
    {
        if (HeroDemo.FreeSpells)
            return;

        if (MaxCharges > 0)
            UseCharge();

        lastCooldown = seconds;
        cooldownEnd = SimTime.Now + seconds;
    }

    public void ReduceCooldown(float seconds) => cooldownEnd -= seconds;

    /// <summary>Ends the cooldown and refills the charges.</summary>
    public void EndCooldown()
    {
        cooldownEnd = 0;
        if (MaxCharges > 0)
        {
            charges = MaxCharges;
            chargeAt = 0;
        }
    }

    /// <summary>Goes on with the cooldown and the charges of the slot that this one replaces.</summary>
    public void Resume(AbilitySlot earlier)
    {
        cooldownEnd = earlier.cooldownEnd;
        lastCooldown = earlier.lastCooldown;
        if (MaxCharges > 0)
        {
            charges = earlier.AbilityCharges + MaxCharges - earlier.MaxCharges;
            chargeAt = earlier.chargeAt;
            chargeLength = earlier.chargeLength;
        }
    }

    /// <summary>Sets the level within its limits; charges that the new level adds come filled.</summary>
    public void SetLevel(int level)
    {
        int oldLevel = Level;
        int oldMax = charges == ChargesUnset ? 0 : MaxCharges;
        int oldCharges = oldMax > 0 ? AbilityCharges : 0;
        SetLevelQuiet(level);

        int newMax = MaxCharges;
        if (oldMax > 0 && newMax > oldMax)
        {
            charges = oldCharges + newMax - oldMax;
            if (charges >= newMax)
                chargeAt = 0;
        }

        if (Level != oldLevel)
            Logic?.OnUpgrade();
    }

    /// <summary>Sets the level unless it is that high already.</summary>
    public void RaiseTo(int level) => SetLevel(Math.Max(Level, level));

    /// <summary>Sets the level within its limits without telling the behaviour.</summary>
    public void SetLevelQuiet(int level) => Level = Math.Clamp(level, 0, Math.Max(0, MaxLevelNow - Def.ScepterBonusLevels(Owner)));

    /// <summary>Sets a level that may exceed the definition's maximum.</summary>
    public void SetLevelUnclamped(int level)
    {
        int oldLevel = Level;
        Level = Math.Max(0, level);
        if (Level != oldLevel)
            Logic?.OnUpgrade();
    }
}
