namespace Kelvo.Sim;

/// <summary>Where on its source's model a projectile is shown leaving.</summary>
public enum ProjectileAttach : byte
{
    None,
    Attack1,
    Attack2,
    HitLocation,
    Attack3,
    Attack4,
}

/// <summary>Every tracking projectile of the match: a point that flies at a unit and acts on arrival.</summary>
public static class Projectiles
{
    /// <summary>Metres above a unit's feet.</summary>
    public const float LaunchHeight = 1.5f, HitHeight = 1.2f;

    private static readonly List<Projectile> flying = [];

    [SurvivesWorld]
    private static readonly Stack<Projectile> pool = [];

    /// <summary>Calls <paramref name="onHit"/> on arrival at a living target. The speed is in game units per second.</summary>
    public static void Launch(Vector3 from, Unit target, float speedUnits, string? particle, Action? onHit, Unit? source = null,
        ProjectileAttach attach = ProjectileAttach.None) => Start(from, target, speedUnits, particle, source, attach).OnHit = onHit;

    /// <summary>Sends an attack on its way. Its record ends with the projectile, whether that hits or is lost.</summary>
    internal static void LaunchAttack(AttackRecord attack, float speedUnits, string? particle)
    {
        var source = attack.Attacker;
        if (source is HeroUnit hero && InvokerInvoke.UsesKidAttack(hero))
            particle = InvokerInvoke.KidAttackParticle(source.OrbState);
        var from = source.Position + Vector3.UnitY * LaunchHeight;
        Start(from, attack.Target, speedUnits, particle, source, ProjectileAttach.Attack1).Attack = attack;
    }

    public static void Tick(float dt)
    {
        // A hit may launch or dodge other projectiles; the ids tell a pooled object from its next use.
        using var batch = RentedList<(Projectile Projectile, int Id)>.Rent();
        foreach (var p in flying)
            batch.Add((p, p.Id));
        for (int i = batch.Count - 1; i >= 0; i--)
        {
            var (p, id) = batch[i];
            if (p.Id == id && p.Advance(dt))
                End(p, p.Goal, hit: p.Target.IsAlive);
        }
    }

    /// <summary>Every projectile flying at the unit is lost.</summary>
    public static void Dodge(Unit? target)
    {
        for (int i = flying.Count - 1; i >= 0; i--)
        {
            if (i < flying.Count && flying[i].Target == target)
                End(flying[i], flying[i].Goal, hit: false);
        }
    }

    /// <summary>Appends the time to impact and the source of every attack flying at the unit.</summary>
    public static void Incoming(Unit target, List<(float Seconds, Unit Source)> into)
    {
        foreach (var p in flying)
        {
            if (p.Target == target && p.Attack is { } attack && p.Speed > 0)
                into.Add((Vector3.Distance(p.Goal, p.Position) / p.Speed, attack.Attacker));
        }
    }

    public static void Clear()
    {
        while (flying.Count > 0)
            End(flying[0], flying[0].Position, hit: false);
    }

    public static string? AttachmentName(ProjectileAttach a) => a switch
    {
        ProjectileAttach.Attack1 => Attachments.Attack1,
        ProjectileAttach.Attack2 => Attachments.Attack2,
        ProjectileAttach.HitLocation => Attachments.HitLocation,
        ProjectileAttach.Attack3 => Attachments.Attack3,
        ProjectileAttach.Attack4 => Attachments.Attack4,
        _ => null,
    };

    private static Projectile Start(Vector3 from, Unit target, float speedUnits, string? particle, Unit? source, ProjectileAttach attach)
    {
        var p = pool.Count > 0 ? pool.Pop() : new Projectile();
        p.Id = SimEvents.NextId();
        p.Target = target;
        p.Position = from;
        p.Speed = KelvoUnits.U(MathF.Max(1, speedUnits));
        p.Aim();
        flying.Add(p);
        SimEvents.Emit(new SimEvent
        {
            Kind = SimEventKind.ProjectileLaunch,
            Id = p.Id,
            Entity = source?.Id ?? 0,
            Target = target.Id,
            Name = PersonaSwap.Particle(source, particle),
            Attachment = AttachmentName(attach),
            Pos = from,
            Value = p.Speed,
        });
        return p;
    }

    [ClearAtWorldStart]
    private static void ForgetFlying() => flying.Clear();

    private static void End(Projectile p, Vector3 at, bool hit)
    {
        SimEvents.Emit(new SimEvent { Kind = SimEventKind.ProjectileEnd, Id = p.Id, Pos = at, Flag = !hit });
        var attack = p.Attack;
        var onHit = p.OnHit;
        p.Id = 0;
        p.Target = null!;
        p.Attack = null;
        p.OnHit = null;
        flying.Remove(p);
        pool.Push(p);

        if (hit)
        {
            attack?.Land();
            onHit?.Invoke();
        }
        else
        {
            attack?.End();
        }
    }

    private sealed class Projectile
    {
        public int Id;
        public Unit Target = null!;
        public Vector3 Position;

        /// <summary>Where the target was last seen alive.</summary>
        public Vector3 Goal;

        /// <summary>Metres per second.</summary>
        public float Speed;

        public Action? OnHit;
        public AttackRecord? Attack;

        public void Aim() => Goal = Target.Position + Vector3.UnitY * HitHeight;

        /// <summary>True on arrival.</summary>
        public bool Advance(float dt)
        {
            if (Target.IsAlive)
                Aim();
            var way = Goal - Position;
            if (way.Length() <= Speed * dt)
                return true;
            Position += way.Normalized() * (Speed * dt);
            return false;
        }
    }
}
