namespace Kelvo.Sim;

// Which spell comes next in a fight and in flight. Each step that cannot be cast falls through to the next.
internal sealed partial class InvokerScript
{
    /// <summary>How far inside its travel a line spell is aimed.</summary>
    private const float TravelMargin = 100;

    private const float PursuerRadius = 900;

    /// <summary>The delayed spells that may follow a lift or a hold, best first, each with the key of its delay.</summary>
    private static readonly (string Spell, string DelayKey)[] FollowUps = [(SunStrike, "delay"), (Meteor, "land_time"), (Emp, "delay")];

    /// <summary>Until its tornado is there the hero only attacks: what it casts now would meet the enemy in the air.</summary>
    private float tornadoArrives;

    public override bool Fight(HeroUnit enemy)
    {
        if (Hub is null || SimTime.Now < tornadoArrives)
            return false;

        if (FollowUp(enemy) || FollowUpInTheAir())
            return true;

        if (enemy.Invulnerable)
        {
            Brain.MoveTo(enemy.Position, 0.8f * Me.AttackRange);
            return true;
        }

        bool open = !enemy.IsMagicImmune;
        return (open && (BlastToKill(enemy) || Lift(enemy) || Snap(enemy)))
            || Summon(enemy) || Hasten(enemy)
            || (open && (Drain(enemy) || Crush(enemy)))
            || Strike(enemy)
            || (open && (BlastAway(enemy) || Wall(enemy, 400)));
    }

    public override bool Retreat()
    {
        if (Hub is null || Hidden || Brain.NearestEnemyHero(PursuerRadius) is not { } pursuer)
            return false;

        if (Use(GhostWalk))
            return true;

        if (pursuer.IsMagicImmune || pursuer.IsStunned || pursuer.Invulnerable)
            return false;

        float distance = Me.DistanceTo(pursuer);
        return Wall(pursuer, 500) || Snap(pursuer)
            || (Reaches(Tornado, pursuer) && UseTowards(Tornado, pursuer.Position))
            || (distance <= MathF.Min(500, ValueOf(Blast, "travel_distance")) && UseTowards(Blast, pursuer.Position));
    }

    private static bool Slowed(Unit enemy) => enemy.IsStunned || enemy.IsRooted || !enemy.Orders.IsMoving || enemy.MoveSpeed < 250;

    /// <summary>For how many more seconds an enemy hangs in the air, and for how many it is held on the ground.</summary>
    private static (float Lift, float Held) Restraints(Unit enemy)
    {
        float lift = 0;
        float held = 0;
        foreach (var modifier in enemy.Modifiers)
        {
            if (modifier.IsPermanent)
                continue;

            if (modifier.Lifted)
                lift = MathF.Max(lift, modifier.Remaining);
            else if ((modifier.Stunned || modifier.Rooted) && modifier is not KnockbackModifier)
                held = MathF.Max(held, modifier.Remaining);
        }

        return (lift, held);
    }

    /// <summary>Whether a spell would land while the enemy is held, or after it has come down and before it has walked out.</summary>
    private static bool InWindow(Unit enemy, float delay, float radius, float lift, float held)
    {
        if (lift <= 0)
            return held > 0 && held >= delay - 0.2f;

        return delay >= lift && delay - lift <= Math.Clamp(0.6f * radius / MathF.Max(100, enemy.MoveSpeed), 0.3f, 1.5f);
    }

    private bool Reaches(string lineSpell, Unit enemy) => Me.DistanceTo(enemy) <= ValueOf(lineSpell, "travel_distance") - TravelMargin;

    private bool UseTowards(string spell, Vector3 point) => Use(spell, direction: Me.DirectionTo(point));

    private bool FollowUp(HeroUnit enemy)
    {
        var (lift, held) = Restraints(enemy);
        foreach (var (spell, delayKey) in FollowUps)
        {
            bool suits = spell == SunStrike
                || (!enemy.IsMagicImmune && Me.DistanceTo(enemy) <= RangeOf(spell) && (spell != Emp || enemy.Mana > 0));
            if (suits && InWindow(enemy, Delay(spell, delayKey), ValueOf(spell, "area_of_effect"), lift, held)
                && Use(spell, point: enemy.Position))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Whoever its tornado has lifted is no longer its prey while another enemy can be hit.</summary>
    private bool FollowUpInTheAir()
    {
        foreach (var enemy in UnitCensus.Heroes)
        {
            if (enemy.Lifted && Brain.IsVisibleEnemy(enemy) && FollowUp(enemy))
                return true;
        }

        return false;
    }

    /// <summary>Whether a delayed spell could be on hand before a tornado cast now lets its victim down.</summary>
    private bool FollowUpReady(InvokerInvoke hub, AbilitySlot tornado)
    {
        bool tornadoInvoked = hub.IsInvoked(tornado);
        foreach (var (name, _) in FollowUps)
        {
            if (Spell(name) is not { CooldownLeft: <= 0 } spell || spell.ManaCost > Me.Mana - tornado.ManaCost || !Knows(name))
                continue;

            bool staysInvoked = hub.IsInvoked(spell) && (tornadoInvoked || hub.First == spell);
            float wait = tornadoInvoked ? hub.Slot.CooldownLeft : hub.CooldownOnCast(0);
            if (staysInvoked || wait <= tornado.Value("lift_duration"))
                return true;
        }

        return false;
    }

    private bool BlastToKill(HeroUnit enemy) =>
        Reaches(Blast, enemy) && enemy.Health <= ValueOf(Blast, "damage") * (1 - enemy.MagicResist) && UseTowards(Blast, enemy.Position);

    private bool Lift(HeroUnit enemy)
    {
        float seconds = Me.DistanceTo(enemy) / MathF.Max(1, ValueOf(Tornado, "travel_speed"));
        bool thrown = Restraints(enemy).Held <= 0 && Reaches(Tornado, enemy) && Spell(Tornado) is { } tornado
            && (!Me.Reaches(enemy) || FollowUpReady(Hub!, tornado))
            && UseTowards(Tornado, Lead(enemy, seconds));
        if (thrown)
            tornadoArrives = SimTime.Now + seconds;
        return thrown;
    }

    private bool Snap(HeroUnit enemy) => !enemy.IsDebuffImmune
        && Me.DistanceTo(enemy) <= RangeOf(ColdSnap) && enemy.Find<InvokerColdSnapDebuff>(Me) is null && Use(ColdSnap, enemy);

    private bool Summon(HeroUnit enemy) => Me.DistanceTo(enemy) <= 900 && ForgedSpiritUnit.CountOf(Me) == 0 && Use(ForgeSpirit);

    private bool Hasten(HeroUnit enemy) => AlacrityTarget(enemy) is { } ally && Use(Alacrity, ally);

    private Unit? AlacrityTarget(HeroUnit enemy)
    {
        if (Me.Reaches(enemy) && !Me.IsDisarmed && Me.Find<InvokerAlacrityBuff>() is null)
            return Me;

        using var spirits = Minion.Living<ForgedSpiritUnit>(Me);
        foreach (var spirit in spirits)
        {
            if (spirit.Find<InvokerAlacrityBuff>() is null && Me.DistanceTo(spirit) <= RangeOf(Alacrity)
                && spirit.Reaches(enemy))
            {
                return spirit;
            }
        }

        return null;
    }

    private bool Drain(HeroUnit enemy)
    {
        float radius = ValueOf(Emp, "area_of_effect");
        return Me.DistanceTo(enemy) <= RangeOf(Emp) + (radius / 2) && enemy.Mana >= 0.3f * ValueOf(Emp, "mana_burned")
            && (Slowed(enemy) || EnemiesNear(enemy.Position, 0.6f * radius, TargetType.Hero) > 1)
            && Use(Emp, point: Lead(enemy, ValueOf(Emp, "delay")));
    }

    private bool Crush(HeroUnit enemy)
    {
        float distance = Me.DistanceTo(enemy);
        return distance <= RangeOf(Meteor) + (ValueOf(Meteor, "area_of_effect") / 2) && (Slowed(enemy) || Me.Reaches(enemy))
            && Use(Meteor, point: Lead(enemy, ValueOf(Meteor, "land_time")));
    }

    private bool Strike(HeroUnit enemy) =>
        Slowed(enemy) && Me.DistanceTo(enemy) <= 1400 && Use(SunStrike, point: Lead(enemy, Delay(SunStrike, "delay")));

    private bool BlastAway(HeroUnit enemy) =>
        Reaches(Blast, enemy) && ((enemy.Def.IsMelee && Me.DistanceTo(enemy) < 350) || enemy.HealthPct < 50)
        && UseTowards(Blast, enemy.Position);

    private bool Wall(HeroUnit enemy, float within) =>
        Me.DistanceTo(enemy) < within
        && (ValueOf(IceWall, "vector_cast_range") > 0 ? Use(IceWall, point: enemy.Position) : UseTowards(IceWall, enemy.Position));
}
