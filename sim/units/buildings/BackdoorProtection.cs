namespace Kelvo.Sim;

/// <summary>While no enemy creeps are near, a building takes less damage and heals back what it takes.</summary>
public sealed class BackdoorProtection(AbilityDef def) : Modifier
{
    private const float Interval = 0.1f;
    private const float DamageShare = 0.5f;
    private const float IllusionDamageShare = 0.25f;

    private readonly float radius = def.Value("radius", 1);
    private readonly float delay = def.Value("activation_time", 1);
    private readonly float regen = def.Value("regen_rate", 1);
    private float? activeAt;
    private float damageToHeal;

    public bool Active { get; private set; }

    public override bool IsHidden => true;
    public override bool PersistsThroughDeath => true;
    public override float ThinkInterval => Interval;

    public override void OnThink()
    {
        activeAt = EnemyCreepNear() ? null : activeAt ?? SimTime.Now + delay;
        Active = SimTime.Now >= activeAt;
        if (!Active || damageToHeal <= 0)
            return;
        float amount = MathF.Min(damageToHeal, regen * Interval);
        Parent.Heal(amount);
        damageToHeal -= amount;
    }

    public override float Absorb(DamageInfo d, float amount)
    {
        if (!Active || d.Attacker is null)
            return amount;
        return amount * (d.Attacker is IllusionUnit ? IllusionDamageShare : DamageShare);
    }

    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        if (Active)
            damageToHeal += amount;
    }

    /// <summary>A creep that a hero has taken over doesn't count: with it he would come alone all the same.</summary>
    private bool EnemyCreepNear()
    {
        foreach (var creep in UnitCensus.SideCreeps)
        {
            if (Parent.IsEnemy(creep) && creep is { IsAlive: true, PlayerOwner: null } && Parent.DistanceTo(creep) <= radius)
                return true;
        }

        return false;
    }
}
