namespace Kelvo.Sim;

// How the boss fights: its choice of target, the slam, the bash and the roar.
public sealed partial class RoshanUnit
{
    public const int SlamCrowd = 3;
    public const float SlamCrowdRadius = 250;

    /// <summary>The share of its health below which it roars.</summary>
    public const float RoarHealth = 0.85f;

    public const string RoarFx = "particles/neutral_fx/roshan_roar.qpcf";

    private const string CastActivity = "ACT_KELVO_CAST_ABILITY_1";

    /// <summary>For how many seconds after a hit it pursues the attacker outside its lair.</summary>
    private const float Grudge = 3;

    /// <summary>How far from its pit it pursues him.</summary>
    private const float Leash = 2 * LairRadius;

    /// <summary>The share of its health that it regains a second on its way back: so nobody wears it down by running.</summary>
    private const float Recovery = 0.04f;

    private float slamReadyAt;
    private float struckAt = float.NegativeInfinity;
    private float roarReadyAt;
    private float roarAt = float.PositiveInfinity;
    private Team roarBy;

    /// <summary>Everybody has heard that this one is there.</summary>
    public bool HasRoared { get; private set; }

    private Unit? Victim => Orders is { Current: UnitOrders.Order.Attack, Target: { IsAlive: true } target } ? target : null;

    private bool MayPursue => SimTime.Now - struckAt <= Grudge && KelvoUnits.Flat(Position, pit) <= Leash;

    private static float GrownDamage(AbilityDef? ability) => Value(ability, "damage") + Value(ability, "damage_growth") * Minutes;

    /// <summary>False when there is nobody to fight in the lair.</summary>
    private bool Fight()
    {
        if (Victim is { } runaway && (runaway.Invisible || (!InLair(runaway) && !MayPursue)))
            Orders.MoveTo(pit);
        if (Victim is null)
        {
            if (Nearest(AcquisitionRange + HullRadius) is not { } intruder || !InLair(intruder))
                return false;
            Orders.Attack(intruder);
        }

        TrySlam();
        return true;
    }

    private Unit? Nearest(float range)
    {
        Nearest<Unit> nearest = new(range);
        using var foes = Area.Foes(this, Position, range);
        foreach (var foe in foes)
        {
            if (!foe.Invisible)
                nearest.Offer(foe, DistanceTo(foe));
        }

        return nearest.Found;
    }

    private void OnAnyDamaged(Unit victim, DamageInfo damage, float amount)
    {
        if (!IsAlive)
            return;

        if (victim == this && damage.Attacker is { IsAlive: true } attacker && IsEnemy(attacker))
            Answer(attacker);
        else if (damage.Attacker == this && damage.IsAttack && victim.IsAlive)
            TryBash(victim);
    }

    private void Answer(Unit attacker)
    {
        TryRoarAt(attacker.Team);
        if (IsRelocating)
            Hurry(attacker);
        else if (Victim is null && InLair(this))
            Orders.Attack(attacker);
        if (Victim == attacker)
            struckAt = SimTime.Now;
    }

    private void TryBash(Unit victim)
    {
        if (bash is null || Value(bash, "bash_chance") <= SimRandom.Value * 100)
            return;

        Damage(victim, Value(bash, "bonus_damage"));
        victim.AddModifier(new StunModifier { Particle = StunModifier.BashedFx }, this, null, Value(bash, "stun_duration"));
        victim.PlaySound("Roshan.Bash");
    }

    private void TrySlam()
    {
        if (slam is null || SimTime.Now < slamReadyAt || Orders.IsCasting)
            return;

        using var crowd = Area.Foes(this, Position, SlamCrowdRadius);
        if (crowd.Count < SlamCrowd)
            return;

        slamReadyAt = SimTime.Now + slam.Cooldown(1);
        Orders.BeginCast(slam.CastPoint(1), CastActivity, Slam, null);
    }

    private void Slam()
    {
        Fx.At("particles/neutral_fx/roshan_slam.qpcf", Position).Size(1, Value(slam, "radius"));
        SimFx.Sound("Roshan.Slam", Position);
        float againstCreeps = 1 + Value(slam, "damage_bonus_creeps") / 100;
        using var victims = Area.Foes(this, Position, Value(slam, "radius"));
        foreach (var victim in victims)
        {
            Damage(victim, GrownDamage(slam) * (victim.LooksLikeHero ? 1 : againstCreeps));
            var slow = new SlowModifier { IconName = "roshan_slam", Pct = Value(slam, "slow_amount") };
            victim.AddModifier(slow, this, null, Value(slam, "slow_duration"));
        }
    }

    private void TryRoarAt(Team side)
    {
        if (roar is null || side != LastKiller || float.IsFinite(roarAt) || SimTime.Now < roarReadyAt || Health >= RoarHealth * MaxHealth)
            return;

        roarBy = side;
        roarAt = SimTime.Now + Value(roar, "windup_time");
        roarReadyAt = SimTime.Now + roar.Cooldown(1);
        PlayActivity(roar.CastAnimation ?? CastActivity);
    }

    private void Roar()
    {
        roarAt = float.PositiveInfinity;
        HasRoared = true;
        foreach (var modifier in WalkModifiers())
        {
            if (modifier.IsDebuff)
                modifier.Destroy();
        }

        Fx.On(RoarFx, this).Size(1, Value(roar, "radius"));
        PlaySound("Roshan.RevengeRoar");
        using var victims = Area.Foes(this, Position, Value(roar, "radius"));
        foreach (var victim in victims)
        {
            Damage(victim, GrownDamage(roar));
            victim.AddModifier(new RoshanRoarDisarm(), this, null, Value(roar, "disarm_duration"));
            victim.AddModifier(new RoshanRoarVulnerable(Value(roar, "damage_pct")), this, null, Value(roar, "duration"));
        }

        Roared?.Invoke(roarBy);
    }
}
