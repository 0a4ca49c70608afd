namespace Kelvo.Sim;

// Regeneration, healing, mana, and keeping both in proportion when their maxima change.
public partial class Unit
{
    private float fractionMaxHealth;
    private float fractionMaxMana;

    /// <summary>Target, amount, source, ability.</summary>
    public static event Action<Unit, float, Unit?, AbilitySlot?>? AnyHealed;

    public static event Action<Unit, float>? AnyManaGained;

    /// <summary>The maximum without extra pools.</summary>
    public float FractionMaxHealth => MaxHealth - Sum(ModifierTrait.ExtraPool, static m => m.ExtraPool ? m.BonusHealth : 0);

    public float FractionMaxMana => MaxMana - Sum(ModifierTrait.ExtraPool, static m => m.ExtraPool ? m.BonusMana : 0);

    public void Heal(float amount, Unit? source = null, AbilitySlot? ability = null)
    {
        if (amount <= 0 || !IsAlive)
            return;
        amount *= source?.HealSourceAmp ?? 1;
        amount *= HealTargetAmp * HealthRestoration;
        foreach (var m in Hooks(ModifierTrait.RedirectHealthGainPct, oldestFirst: true))
        {
            if (amount > 0 && m.RedirectHealthGainPct(ability) is > 0 and var pct)
            {
                float part = amount * MathF.Min(pct, 100) / 100;
                m.OnHealthGainRedirected(part);
                amount -= part;
            }
        }
        Health = MathF.Min(MaxHealth, Health + amount);
        SimLoop.Raise(
            AnyHealed, (unit: this, amount, source, ability), static (listener, e) => listener(e.unit, e.amount, e.source, e.ability));
    }

    public void SetHealthNonLethal(float hp)
    {
        if (IsAlive)
            Health = MathF.Min(MaxHealth, MathF.Max(1, hp));
    }

    /// <summary>False, with nothing paid, when the unit has less.</summary>
    public bool SpendMana(float amount)
    {
        if (Mana < amount)
            return false;
        Mana -= amount;
        if (amount > 0)
        {
            foreach (var m in Hooks(ModifierTrait.OnOwnerSpentMana))
                m.OnOwnerSpentMana(amount);
        }
        return true;
    }

    public void GiveMana(float mp)
    {
        if (mp <= 0 || !IsAlive)
            return;
        Mana = MathF.Min(MaxMana, Mana + mp);
        SimLoop.Raise(AnyManaGained, (unit: this, mp), static (listener, e) => listener(e.unit, e.mp));
    }

    /// <summary>Returns the mana actually removed.</summary>
    public float BurnMana(float mp)
    {
        float removed = MathF.Max(0, MathF.Min(mp, Mana));
        Mana -= removed;
        return removed;
    }

    public void RestoreFull()
    {
        Health = MaxHealth;
        Mana = MaxMana;
        SyncFractionBase();
    }

    public void Revive()
    {
        IsAlive = true;
        RestoreFull();
        foreach (var modifier in Modifiers)
            modifier.RestartThinking();
    }

    /// <summary>Keeps the percentages across a change of the maxima whose old values the caller knows.</summary>
    public void KeepFractions(float oldMaxHealth, float oldMaxMana)
    {
        if (oldMaxHealth > 0 && IsAlive)
            Health = MathF.Min(MaxHealth, Health / oldMaxHealth * MaxHealth);
        if (oldMaxMana > 0)
            Mana = MathF.Min(MaxMana, Mana / oldMaxMana * MaxMana);
        SyncFractionBase();
    }

    /// <summary>Keeps the percentages across whatever changed the maxima since they were last recorded.</summary>
    public void KeepFractionBase()
    {
        float health = FractionMaxHealth, mana = FractionMaxMana;
        if (fractionMaxHealth > 0 && IsAlive && health != fractionMaxHealth)
            Health = MathF.Min(MaxHealth, health * Health / fractionMaxHealth);
        if (fractionMaxMana > 0 && mana != fractionMaxMana)
            Mana = MathF.Min(MaxMana, mana * Mana / fractionMaxMana);
        fractionMaxHealth = health;
        fractionMaxMana = mana;
    }

    public void SyncFractionBase()
    {
        fractionMaxHealth = FractionMaxHealth;
        fractionMaxMana = FractionMaxMana;
    }

    private void Regenerate()
    {
        float regen = HealthRegen;
        if (regen > 0)
            regen *= HealthRestoration;
        // A drain never kills: it stops at 1 health.
        float health = MathF.Max(Health + regen * SimTime.Dt, MathF.Min(Health, 1));
        Health = MathF.Min(MaxHealth, health);
        Mana = MathF.Max(0, MathF.Min(MaxMana, Mana + ManaRegen * SimTime.Dt));
    }
}
