namespace Kelvo.Sim;

// The damage pipeline and death. The order of the stages is what makes amplification, blocks, shields and lifesteal interact.
public partial class Unit
{
    public const string DamageFlashFx = "particles/generic_gameplay/damage_flash.qpcf";
    public const string LifestealFx = "particles/generic_gameplay/generic_lifesteal.qpcf";
    public const string LifestealCreepFx = "particles/generic_gameplay/generic_lifesteal_lanecreeps.qpcf";
    public const string BloodFx = "particles/generic_gameplay/generic_hit_blood.qpcf";

    /// <summary>A unit with this much health or less is dead.</summary>
    public const float DeadAtHealth = 0.5f;

    private const float CreepSpellLifesteal = 0.2f;
    private const int CreepBloodChancePct = 75;
    private const float DamagePerBloodSize = 175;

    /// <summary>Counts deaths, so that a blow notices one that happened inside its own hooks even when a revival followed.</summary>
    private int deathSerial;

    /// <summary>Victim and killing blow.</summary>
    public static event Action<Unit, DamageInfo>? AnyDied;

    /// <summary>Victim, damage and the health it lost, which may be 0; raised before a death.</summary>
    public static event Action<Unit, DamageInfo, float>? AnyDamaged;

    /// <summary>Grows by one with every call of <see cref="TakeDamage"/>.</summary>
    [SurvivesWorld]
    public static int DamageSerial { get; set; }

    /// <summary>Returns the health actually removed.</summary>
    public float TakeDamage(DamageInfo d)
    {
        DamageSerial++;
        if (!IsAlive || d.Amount <= 0 || Invulnerable)
            return 0;
        bool immune = IsImmuneTo(d.Attacker, d.Ability);
        if ((immune && d.Type == DamageType.Pure) || IgnoresDamage(d.Type))
            return 0;

        int life = deathSerial;
        float amount = d.HpLoss ? d.Amount : Mitigate(ref d, immune);
        amount = OfferToShields(d, amount);
        if (deathSerial != life)
            return 0;

        if (d.Crit && d.IsAttack && amount > 0)
            SimFx.Alert(OverheadAlertType.Critical, this, Maths.RoundEven(amount));
        if (d.NonLethal)
            amount = MathF.Min(amount, MathF.Max(0, Health - 1));
        if (Health - amount <= DeadAtHealth && DelayDeath(d))
            amount = MathF.Max(0, Health - 1);
        if (deathSerial != life)
            return 0;
        if (d.Execution)
            amount = MathF.Min(amount, Health);
        Health -= amount;

        if (d.Attacker is { } attacker)
        {
            ShowHit(d, attacker, amount);
            GrantLifesteal(d, attacker, amount);
        }
        SimLoop.Raise(AnyDamaged, (victim: this, d, amount), static (listener, e) => listener(e.victim, e.d, e.amount));
        if (amount > 0 && deathSerial == life)
            OnDamaged(d, amount);
        if (Health <= DeadAtHealth)
            Kill(d);
        return amount;
    }

    /// <summary>Kills the unit at once, past every protection. Does nothing to a dead one.</summary>
    public void Kill(DamageInfo d)
    {
        if (!IsAlive)
            return;
        Health = 0;
        IsAlive = false;
        DeathTime = SimTime.Now;
        deathSerial++;
        foreach (var m in WalkModifiers())
        {
            if (!m.PersistsThroughDeath)
                RemoveModifier(m);
        }
        Orders.OnDeath();
        SimLoop.Raise(AnyDied, (victim: this, d), static (listener, e) => listener(e.victim, e.d));
        ModifierEvents.UnitDied(this, d);
        OnDeath(d);
    }

    /// <summary>Shows a blocked amount to both sides involved.</summary>
    public void BlockAlert(Unit? attacker, float blocked)
    {
        var defender = Rewards.Credit(this);
        if (defender is not null)
            SimFx.Alert(OverheadAlertType.Block, this, (int)blocked, defender.Team);
        if (attacker is HeroUnit && attacker.Team != defender?.Team)
            SimFx.Alert(OverheadAlertType.Block, this, (int)blocked, attacker.Team);
    }

    /// <summary>Lets a kind of unit change damage after resistances and before shields.</summary>
    protected virtual float ModifyIncoming(DamageInfo d, float amount) => amount;

    /// <summary>True leaves the unit at 1 health instead of letting the blow kill it.</summary>
    protected virtual bool DelayDeath(DamageInfo d) => false;

    protected virtual void OnDamaged(DamageInfo d, float amount) { }
    protected virtual void OnDeath(DamageInfo killingBlow) { }

    private bool IgnoresDamage(DamageType type)
    {
        foreach (var m in With(ModifierTrait.NoDamage))
        {
            if (m.NoDamage(type))
                return true;
        }
        return false;
    }

    /// <summary>Amplification and blocks change the record that later hooks see; resistances only the result.</summary>
    private float Mitigate(ref DamageInfo d, bool immune)
    {
        if (d.Attacker is { } attacker)
        {
            if (!d.IsAttack && !d.NoSpellAmp)
                d.Amount *= 1 + (attacker.SpellAmp + attacker.SpellAmpAgainst(this)) / 100;
            d.Amount *= attacker.OutgoingMult;
        }
        d.Amount -= ConstantBlock(d);

        float amount = d.Type switch
        {
            DamageType.Magical => d.Amount * (1 - MagicResistVs(immune)),
            DamageType.Physical => d.Amount * KelvoRules.ArmorMultiplier(Armor),
            _ => d.Amount,
        };
        amount *= 1 + Sum(ModifierTrait.IncomingDamagePct, d, static (m, d) => m.IncomingDamagePct(d)) / 100;
        return ModifyIncoming(d, MathF.Max(0, amount));
    }

    private float ConstantBlock(in DamageInfo d)
    {
        float block = 0;
        if (d.Type == DamageType.Magical)
        {
            foreach (var m in Hooks(ModifierTrait.MagicalConstantBlock, oldestFirst: true))
                block = MathF.Max(block, m.MagicalConstantBlock(d));
            return MathF.Min(d.Amount, block);
        }
        if (d.Type != DamageType.Physical || !d.IsAttack || d.Attacker is null)
            return 0;

        foreach (var m in Hooks(ModifierTrait.PhysicalConstantBlock, oldestFirst: true))
            block = MathF.Max(block, m.PhysicalConstantBlock(d));
        block = MathF.Min(d.Amount, MathF.Max(block, RollInnateMeleeBlock()));
        if (block <= 0 || BlockDisabled)
            return 0;
        BlockAlert(d.Attacker, block);
        return block;
    }

    private float RollInnateMeleeBlock()
    {
        bool heroBody = this is HeroUnit or IllusionUnit { Source: not null };
        return heroBody && IsMeleeNow && SimRandom.Range(1, 101) <= KelvoRules.InnateMeleeBlockPct ? KelvoRules.InnateMeleeBlockAmount : 0;
    }

    private float OfferToShields(DamageInfo d, float amount)
    {
        foreach (var m in Hooks(ModifierTrait.Absorb))
        {
            if (amount <= 0)
                break;
            amount = m.Absorb(d, amount);
        }
        float felt = amount;
        if (d.Execution)
            d.Amount = felt = MathF.Min(amount, Health);
        foreach (var m in Hooks(ModifierTrait.OnOwnerDamaged))
            m.OnOwnerDamaged(d, felt);
        return amount;
    }

    private void ShowHit(in DamageInfo d, Unit attacker, float amount)
    {
        if (amount <= 0)
            return;
        if (Rewards.Credit(attacker) is { } hero)
        {
            if (amount >= 1 && Health > DeadAtHealth && !Invulnerable && !Def.DisableDamageDisplay)
                SimFx.Alert(OverheadAlertType.OutgoingDamage, this, (int)amount, hero.Team, hero);
            if (d.IsAttack && IsEnemy(attacker))
                SimFx.CreateFor(hero, DamageFlashFx, Position, this, Attachments.HitLocation);
        }
        if (d.IsAttack && d.Type == DamageType.Physical)
            Bleed(attacker, amount);
    }

    private void Bleed(Unit attacker, float amount)
    {
        if (this is BuildingUnit || (!IsHero && !attacker.IsHero && SimRandom.Range(0, 100) >= CreepBloodChancePct))
            return;
        var direction = (Position - attacker.Position).Flat().Normalized();
        Fx.On(BloodFx, this, Attachments.HitLocation)
            .Size(1, Math.Clamp(MathF.Sqrt(amount / DamagePerBloodSize), 0, 2))
            .Value(2, direction.X, direction.Z);
    }

    private void GrantLifesteal(in DamageInfo d, Unit attacker, float amount)
    {
        if (amount <= 0 || !attacker.IsAlive || this is BuildingUnit)
            return;
        if (d.IsAttack)
        {
            float pct = attacker.Sum(ModifierTrait.LifestealPct, static m => m.LifestealPct);
            if (pct <= 0)
                return;
            attacker.Heal(amount * pct / 100);
            Fx.On(IsHero ? LifestealFx : LifestealCreepFx, attacker);
        }
        else if (d.Ability is not null && attacker != this)
        {
            float pct = attacker.Sum(ModifierTrait.SpellLifestealPct, static m => m.SpellLifestealPct);
            attacker.Heal(amount * pct / 100 * (IsHero ? 1 : CreepSpellLifesteal));
        }
    }
}
