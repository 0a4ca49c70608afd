namespace Kelvo.Sim;

/// <summary>Marks that modifiers leave on an attack so that procs do not stack.</summary>
[Flags]
public enum ProcFlags
{
    None = 0,
    Bash = 1,
    Mkb = 2,
    ArrayProc = 4,
    ManaBurn = 8,
    ChainLightning = 16,
    Cleave = 32,
    Echo = 64,
    BashHit = 128,
}

/// <summary>One attack, for the modifiers of both sides to read and mark. Pooled: keep the id, not the record.</summary>
public sealed class AttackRecord
{
    [SurvivesWorld]
    private static readonly Stack<AttackRecord> pool = [];

    [SurvivesWorld]
    private static int lastId;

    public int Id;
    public Unit Attacker = null!;
    public Unit Target = null!;

    /// <summary>Ignores evasion; the attacker's own miss chance still applies.</summary>
    public bool CannotMiss;

    public bool Missed;

    /// <summary>The chosen critical strike, 200 being double damage; 0 for none.</summary>
    public float CritPct;

    public Modifier? CritWinner;
    public Modifier? ProcWinner;
    public ProcFlags Procs;

    /// <summary>An instant attack outside the attack cycle.</summary>
    public bool Secondary;

    /// <summary>The damage before the critical strike.</summary>
    public float BaseDamage;

    /// <summary>The damage with the physical procs, known once it lands.</summary>
    public float Damage;

    /// <summary>Replaces the attacker's projectile.</summary>
    public string? Projectile;

    public float BonusDamage;
    public float DamageMult;

    /// <summary>What the attack's projectile delivers.</summary>
    internal DamageInfo Payload;

    internal string? ImpactSound;

    private bool open;

    public static AttackRecord Begin(Unit attacker, Unit target, bool secondary)
    {
        var r = pool.Count > 0 ? pool.Pop() : new AttackRecord();
        r.Id = ++lastId;
        r.Attacker = attacker;
        r.Target = target;
        r.Secondary = secondary;
        r.CannotMiss = false;
        r.Missed = false;
        r.CritPct = 0;
        r.BaseDamage = 0;
        r.Damage = 0;
        r.BonusDamage = 0;
        r.Procs = ProcFlags.None;
        r.DamageMult = 1;
        r.open = true;
        return r;
    }

    /// <summary>Tells the attacker's modifiers and returns the record to the pool.</summary>
    public void End()
    {
        if (!open)
            return;
        open = false;
        foreach (var m in Attacker.Hooks(ModifierTrait.OnAttackRecordDestroy))
            m.OnAttackRecordDestroy(this);
        Attacker = null!;
        Target = null!;
        CritWinner = null;
        ProcWinner = null;
        Projectile = null;
        ImpactSound = null;
        Payload = default;
        pool.Push(this);
    }

    /// <summary>The attack's projectile has reached its target.</summary>
    internal void Land()
    {
        Target.PlaySound(ImpactSound);
        UnitOrders.Hit(Attacker, Target, Payload, Missed, this);
    }
}
