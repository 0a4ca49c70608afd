namespace Kelvo.Sim;

// What makes a bot want to attack an enemy hero, beyond the odds of the fight.
internal sealed partial class AttackMode
{
    // By the seconds that either side would live.
    private static readonly Consideration Superiority = new(From: 0.75f, To: 2, Weight: 0.5f);
    private static readonly Consideration ShortLife = new(From: 4, To: 0, Weight: -0.6f);
    private static readonly Consideration ToughInLane = new(From: 3, To: 6, Weight: -0.4f);

    // By the number of allies who attack the same target, and of those who share a tower's fire, as per cent for each.
    private static readonly Consideration Company = new(From: 0, To: 2, Weight: 0.4f);
    private static readonly Consideration TowerFire = new(From: 15, To: 80, Weight: -1);

    // By the seconds for which spells hold or hinder.
    private static readonly Consideration OurStuns = new(From: 0, To: 5, Weight: 0.3f);
    private static readonly Consideration OurSlows = new(From: 0, To: 5, Weight: 0.15f);
    private static readonly Consideration TheirStuns = new(From: 0, To: 5, Weight: -0.3f);
    private static readonly Consideration TheirSlows = new(From: 0, To: 5, Weight: -0.15f);

    // By the way to the target, by how far a fleeing one has got, and by the seconds that it has been out of reach.
    private static readonly Consideration Way = new(From: 300, To: 600, Weight: -0.4f);
    private static readonly Consideration Lead = new(From: 0, To: 700, Weight: -0.8f);
    private static readonly Consideration Weariness = new(From: 2, To: 8, Weight: -1.5f);

    private const float Persistence = 0.1f;
    private const float EarlyLane = -0.2f;
    private const float Besieging = -0.2f;
    private const float Guarding = 0.3f;
    private const float TargetFlees = 0.2f;
    private const float TargetStunned = 0.75f;
    private const float SpellsOnStunned = 0.4f;
    private const float SpellsOnHindered = 0.2f;
    private const float MostWill = 3;

    private static float PathSpeed(Unit unit) => unit.IsStunned || unit.IsRooted ? 0 : unit.MoveSpeed;

    private float WillToAttack(HeroUnit target, Force ours, Force theirs, float myLife, float targetLife)
    {
        float will = 1 + Superiority.Of(myLife / targetLife) + ShortLife.Of(myLife)
            + Company.Of(ours.Joined) + TheirStuns.Of(theirs.Stun / ours.Heroes) + TheirSlows.Of(theirs.Slow / ours.Heroes)
            + Way.Of(Me.WayToHit(target)) + (Brain.HitsUnderTower(target) ? TowerFire.Of(100f / ours.Heroes) : 0)
            + ChaseProspect(target) + Helplessness(target, ours) + PlaceBias(targetLife)
            + (BotBrain.Attacks(Me, target) ? Persistence : 0);
        return Math.Clamp(will, 0, MostWill);
    }

    /// <summary>A fleeing bot is worth less when it cannot be caught, and ever less the longer it stays out of reach.</summary>
    private float ChaseProspect(HeroUnit target)
    {
        if (target.Brain?.Mode != BotMode.Retreat)
            return 0;

        float gap = Me.WayToHit(target) + MathF.Min(0, 4 * (PathSpeed(target) - PathSpeed(Me)));
        bool canCatch = BotEstimate.StunDuration(Me) > 0 || BotEstimate.SlowDuration(Me) > 0 || BotEstimate.HasBlink(Me);
        float weariness = BotBrain.Attacks(Me, target) ? Weariness.Of(SimTime.Now - closeToPreyAt) : 0;
        return weariness + (canCatch ? 0 : TargetFlees + Lead.Of(gap));
    }

    /// <summary>Early lanes ask for caution, a building within reach for the building, an own one for its defense.</summary>
    private float PlaceBias(float targetLife)
    {
        bool earlyLane = !Team.LateGame && Team.NearestLane(Me.Position, out _) is not null;
        bool besieging = false;
        foreach (var lane in Team.Lanes)
        {
            besieging |= Brain.DesireOf(BotModes.Push(lane.Number)) >= BotConst.DesireModerate
                && Team.Opposite(lane).Exposed?.DistanceTo(Me) < 1000;
        }

        bool guarding = Brain.Mode.IsDefend() && Team.Lane(Brain.Mode.Lane()).Exposed?.DistanceTo(Me) < BotConst.SiegeReach;
        return (earlyLane ? EarlyLane + ToughInLane.Of(targetLife) : 0) + (besieging ? Besieging : 0) + (guarding ? Guarding : 0);
    }

    private static float Helplessness(HeroUnit target, Force ours)
    {
        bool hindered = target.IsRooted || target.MoveSpeed < target.Def.MoveSpeed;
        float toSpells = OurStuns.Of(ours.Stun) + OurSlows.Of(ours.Slow)
            + (target.IsStunned ? SpellsOnStunned : 0) + (hindered ? SpellsOnHindered : 0);
        return (target.IsMagicImmune ? 0 : toSpells) + (target.IsStunned ? TargetStunned : 0);
    }

    /// <summary>Something that changes the will: not at all at one value, by its whole weight at another.</summary>
    private readonly record struct Consideration(float From, float To, float Weight)
    {
        public float Of(float value) => BotEstimate.Remap(value, From, To, 0, Weight);
    }
}
