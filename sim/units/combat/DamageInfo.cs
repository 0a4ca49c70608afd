namespace Kelvo.Sim;

/// <summary>One instance of damage. Every hook gets its own copy.</summary>
public struct DamageInfo
{
    /// <summary>Null for damage from the world.</summary>
    public Unit? Attacker;

    /// <summary>Null for a plain attack.</summary>
    public AbilitySlot? Ability;

    /// <summary>Before the victim's reductions.</summary>
    public float Amount;

    /// <summary>The id of the attack record behind it, or 0.</summary>
    public int Record;

    public DamageType Type;
    public bool IsAttack;
    public bool Crit;

    /// <summary>Leaves at least 1 health.</summary>
    public bool NonLethal;

    /// <summary>Is itself reflected damage, and is not reflected again.</summary>
    public bool Reflection;

    public bool NoSpellAmp;

    /// <summary>Plain health removal: no amplification, block or resistance; immunities and shields still apply.</summary>
    public bool HpLoss;

    /// <summary>Breaks every shield, but is returned, stolen from and reported as the health that the victim had.</summary>
    public bool Execution;

    public DamageInfo(Unit? attacker, AbilitySlot? ability, float amount, DamageType type)
    {
        Attacker = attacker;
        Ability = ability;
        Amount = amount;
        Type = type;
    }

    /// <summary>More pure damage than anyone has health. Unlike a plain kill it respects invulnerability and death saves.</summary>
    public static DamageInfo Fatal(Unit? attacker = null, AbilitySlot? ability = null) =>
        new(attacker, ability, 10_000_000, DamageType.Pure) { Execution = true };
}
