namespace Kelvo.Sim;

/// <summary>A short memory of what heroes and casters have suffered and done, from which bots predict the next seconds.</summary>
public static class BotHistory
{
    public const float DamageWindow = 2;
    public const float MotionWindow = 2;
    public const float MotionStep = 0.1f;

    private const float HostileMemory = 3;
    private const float HostileDamage = 50;
    private const float Never = -1000;
    private const float Immortal = 999999;
    private const float Slack = 0.001f;

    private static readonly Dictionary<Unit, Record> records = [];
    private static Cadence sampling;

    /// <summary>Takes the samples that are due.</summary>
    public static void Update()
    {
        if (!sampling.Due(MotionStep))
            return;

        foreach (var unit in UnitCensus.HeroLikes)
            RecordOf(unit).Sample(unit);

        foreach (var (unit, record) in records)
        {
            if (!Exists(unit))
            {
                records.Remove(unit);
            }
            else if (!unit.IsAlive)
            {
                record.Motion.Clear();
            }
        }
    }

    /// <summary>Seconds for which a hero has been attacking its current target.</summary>
    public static float AggroTime(Unit unit) =>
        Find(unit) is { Target: { } target } record && target == unit.Orders.Target ? SimTime.Now - record.TargetSince : 0;

    public static bool RecentlyHostile(Unit unit) => SimTime.Now - (Find(unit)?.HostileAt ?? Never) <= HostileMemory;

    public static float LastDamagedAt(Unit unit) => Find(unit)?.DamagedAt ?? Never;

    /// <summary>Damage taken a second, over the last two.</summary>
    public static float DamageRate(Unit unit, bool heroesOnly = false)
    {
        if (Find(unit) is not { } record)
            return 0;

        int sum = 0;
        foreach (var (at, amount, byHero) in record.Hits)
            sum += at >= SimTime.Now - DamageWindow && (byHero || !heroesOnly) ? (int)amount : 0;

        return sum / DamageWindow;
    }

    public static float TimeToDie(Unit unit) => DamageRate(unit) is > 0 and var rate ? (int)unit.Health / rate : Immortal;

    public static int PredictedHP(Unit unit, float seconds) => (int)unit.Health - (int)(DamageRate(unit) * seconds);

    /// <summary>A hero's or illusion's velocity over the last seconds, in game units a second; zero for other units.</summary>
    public static Vector3 Velocity(Unit unit, float window)
    {
        if (Find(unit) is { Motion.Count: >= 2 } record)
        {
            foreach (var (at, position) in record.Motion)
            {
                float age = SimTime.Now - at;
                if (age <= window + Slack)
                    return age > Slack ? (unit.Position - position).Flat() * (KelvoUnits.FromOstra / age) : Vector3.Zero;
            }
        }

        return Vector3.Zero;
    }

    /// <summary>Where a unit will be if it goes on as in the last <paramref name="window"/> seconds.</summary>
    public static Vector3 Predict(Unit unit, float seconds, float window = 1) =>
        unit.Position + (Velocity(unit, window) * KelvoUnits.U(seconds));

    /// <summary>Where a hero has jumped from says nothing of where it is going.</summary>
    public static void OnTeleport(HeroUnit hero) => Find(hero)?.Motion.Clear();

    [ClearAtWorldStart]
    private static void Reset()
    {
        records.Clear();
        sampling = default;
    }

    [SubscribeOnce]
    private static void Hook()
    {
        Unit.AnyDamaged += OnDamaged;
        HeroController.AnySpellUsed += OnSpell;
    }

    private static Record? Find(Unit unit) => records.TryGetValue(unit, out var record) ? record : null;

    private static Record RecordOf(Unit unit) => Find(unit) ?? (records[unit] = new Record());

    private static void OnDamaged(Unit victim, DamageInfo damage, float amount)
    {
        if (amount <= 0 || !(BotIllusions.Tracked(victim) || victim.Def.BaseMana > 0))
            return;

        RecordOf(victim).Suffer(amount, damage.Attacker is { LooksLikeHero: true });
        if (amount >= HostileDamage && !damage.IsAttack)
            NoteHostility(damage.Attacker, victim);
    }

    private static void OnSpell(Unit caster, AbilitySlot slot, Unit? target) => NoteHostility(caster, target);

    private static void NoteHostility(Unit? actor, Unit? victim)
    {
        if (actor is HeroUnit && victim is HeroUnit && actor.IsEnemy(victim))
            RecordOf(actor).HostileAt = SimTime.Now;
    }

    private sealed class Record
    {
        public readonly Queue<(float At, float Amount, bool ByHero)> Hits = [];
        public readonly Queue<(float At, Vector3 Position)> Motion = [];
        public float DamagedAt = Never;
        public float HostileAt = Never;
        public Unit? Target;
        public float TargetSince;

        private Vector3 place;

        public void Suffer(float amount, bool byHero)
        {
            DamagedAt = SimTime.Now;
            Hits.Enqueue((SimTime.Now, amount, byHero));
            while (Hits.Peek().At < SimTime.Now - DamageWindow)
                Hits.Dequeue();
        }

        public void Sample(Unit unit)
        {
            if (unit.Orders.Target != Target)
            {
                Target = unit.Orders.Target;
                TargetSince = SimTime.Now;
            }

            // Nobody walks so fast: a push or a leap, which also ends sooner than it would seem.
            if (KelvoUnits.Flat(place, unit.Position) > 2 * MotionStep * unit.MoveSpeed)
                Motion.Clear();

            place = unit.Position;
            Motion.Enqueue((SimTime.Now, place));
            while (Motion.Peek().At < SimTime.Now - MotionWindow - Slack)
                Motion.Dequeue();
        }
    }
}
