namespace Kelvo.Sim;

/// <summary>The hook in flight: out until it catches something, then back to the point it was thrown from.</summary>
public sealed class MeatHookChain(PudgeMeatHook hook, Course course) : ThinkerLogic, IBotLinearThreat
{
    private const string ChainFx = "particles/units/heroes/hero_pudge/pudge_meathook.qpcf";
    private const string ChainAttachment = "attach_weapon_chain_rt";
    private const string PullActivity = "ACT_KELVO_CHANNEL_ABILITY_1";
    private const float ChainHeight = 96;
    private const float MaxDragTime = 10;

    /// <summary>How far beside the hook's own width bots keep.</summary>
    private const float DangerMargin = 150;

    /// <summary>The chain counts as pulled in when this little of it is left.</summary>
    private const float LastGap = 0.5f;

    private readonly HeroUnit thrower = hook.Owner;
    private readonly LineSweep flight = new(course, hook.CastRange, hook.V("hook_speed"));
    private readonly float width = hook.V("hook_width");
    private Vector3 head = course.Origin;
    private float unpaidDrag;
    private bool back;
    private bool pullPending;
    private Unit? victim;
    private RuneObject? rune;
    private Modifier? followthrough;
    private Modifier? hold;
    private int ownSideSound;
    private int otherSideSound;

    public override float ThinkInterval => EveryStep;
    public Vector3 DangerPosition => head;
    public Vector3 DangerVelocity => back ? Vector3.Zero : course.Direction * flight.Speed;
    public float DangerFlown => flight.To / flight.Speed;
    public float DangerRadius => back ? 0 : width + DangerMargin;
    public bool DangerBlockedByMagicImmune => false;

    public static bool Ancient(Unit? unit) => unit is CreepUnit && UnitFilter.IsAncient(unit);

    public float DangerScore(HeroUnit hero) => 0.8f;

    public override void OnCreated()
    {
        const string Extend = "Hero_Pudge.AttackHookExtend";
        float length = flight.Length;
        float speed = flight.Speed;
        ownSideSound = SimFx.Sound(Extend, thrower.Position, thrower, thrower.Team);
        otherSideSound = SimFx.Sound(Extend, thrower.Position, thrower, thrower.Team.Other());
        followthrough = Apply<HookFollowthrough>(thrower, hook.HoldSeconds);
        Effect = Fx.On(ChainFx, thrower, ChainAttachment)
            .Point(1, KelvoUnits.Above(course.At(length), ChainHeight))
            .Value(2, speed, length, width)
            .Value(3, (2 * length / speed + 1) / 0.9f)
            .Value(4, 1)
            .Value(5, 0)
            .Bind(7, thrower, orient: true)
            .Lasting(course.Direction * KelvoUnits.U(speed));
    }

    public override void OnThink()
    {
        if (!thrower.IsAlive)
        {
            Destroy();
            return;
        }
        TryPullAnimation();
        if (back)
            ComeBack();
        else
            FlyOut();
    }

    public override void OnDestroy()
    {
        hold?.Destroy();
        if (victim is { IsAlive: true })
        {
            PayDragDamage(victim);
            victim.Position = Kit.OpenGround(victim.Position);
        }
        Silence();
        if (!Exists(thrower))
            return;
        thrower.PlaySound("Hero_Pudge.AttackHookRetractStop");
        Kit.EndActivity(thrower, PullActivity);
    }

    private bool CanCatch(Unit unit) => unit != thrower && Kit.IsCreature(unit) && !Ancient(unit)
        && unit is { IsAlive: true, Untargetable: false, Invulnerable: false, Team: not Team.None }
        && unit is not (HealingWardUnit or RoshanUnit or TormentorUnit);

    private void FlyOut()
    {
        flight.Advance();
        head = flight.Head;

        float first = float.PositiveInfinity;
        foreach (var unit in Unit.All)
        {
            if (Sweeps(unit.Position, width + unit.HullRadius, out float along) && CanCatch(unit))
            {
                victim = unit;
                first = along;
            }
        }
        foreach (var candidate in RuneObject.All)
        {
            if (candidate.Available && Sweeps(candidate.Position, width, out float along))
            {
                rune = candidate;
                victim = null;
                first = along;
            }
        }

        if (victim is not null)
            Latch(victim);
        else if (rune is not null)
            LatchRune(rune);
        else if (flight.Done)
            TurnBackEmpty();

        // Who isn't within 60 degrees of the throw stands at the thrower's back or shoulder, and not in the hook's way.
        bool Sweeps(Vector3 point, float reach, out float along) => flight.Touches(point, reach, out along) && along < first
            && course.Along(point) >= KelvoUnits.Flat(point, course.Origin) / 2;
    }

    private void Latch(Unit unit)
    {
        hook.Hit(unit);
        if (unit.IsAlive)
        {
            hold = Apply<HookedModifier>(unit, MaxDragTime);
            head = unit.Position;
        }
        else
        {
            victim = null;
        }
        Grip();
    }

    private void LatchRune(RuneObject caught)
    {
        thrower.GiveMana(hook.Slot.ManaCost);
        hook.SpeakHooked(PudgeMeatHook.Catch.Rune);
        head = caught.Position;
        Grip();
    }

    private void TurnBackEmpty()
    {
        hook.SpeakHooked(PudgeMeatHook.Catch.Nothing);
        TurnBack();
    }

    private void Grip()
    {
        followthrough?.Destroy();
        var chain = new Fx(Effect).Value(4, 0).Value(5, 1);
        if (victim is null)
            chain.Point(1, head + Vector3.UnitY * Projectiles.HitHeight);
        else
            chain.Bind(1, victim, Attachments.HitLocation);
        TurnBack();
    }

    private void TurnBack()
    {
        back = true;
        pullPending = true;
        LastingEffects.Forget(Effect);
        Silence();
        ownSideSound = thrower.PlaySound("Hero_Pudge.AttackHookRetract");
        if (victim is null && rune is null)
            new Fx(Effect).Bind(1, thrower, ChainAttachment);
        TryPullAnimation();
    }

    private void ComeBack()
    {
        // A victim that died on the way is let go, so that it is not fetched from wherever it stands up again.
        if (victim is { IsAlive: false })
            victim = null;

        // Who is fetched out of the fog comes to see whose hand holds the chain.
        // Said at that moment alone, it would tell the thrower that somebody watches him.
        new Fx(Effect).Bind(0, thrower, ChainAttachment);

        float gap = KelvoUnits.Flat(head, course.Origin) - thrower.HullRadius - (victim?.HullRadius ?? 0);
        float move = Math.Clamp(gap, 0, flight.Speed * SimTime.Dt);
        head += (course.Origin - head).Flat().Normalized() * KelvoUnits.U(move);
        if (victim is not null)
        {
            victim.Position = KelvoHeight.Snap(head);
            unpaidDrag += move;
            if (unpaidDrag >= MathF.Max(1, V("min_distance_damage")))
                PayDragDamage(victim);
        }
        if (rune is { Available: true })
            rune.Object.Position = KelvoHeight.Snap(head);
        if (gap <= LastGap)
            Destroy();
    }

    private void PayDragDamage(Unit dragged)
    {
        if (hook.HasCaster && thrower.HasShard && thrower.IsEnemy(dragged))
            Damage(dragged, unpaidDrag * V("distance_to_damage") / 100, DamageType.Pure);
        unpaidDrag = 0;
    }

    /// <summary>Waits until the thrower can act, then shows the pull if he has nothing else to do.</summary>
    private void TryPullAnimation()
    {
        if (!pullPending || thrower.IsStunned || thrower.Orders.IsCasting || thrower.Activity == Activities.Disabled)
            return;
        pullPending = false;
        if (thrower.Activity == Activities.Idle)
            thrower.PlayActivity(PullActivity, thrower.CastSpeed);
    }

    private void Silence()
    {
        Fx.Silence(ref ownSideSound);
        Fx.Silence(ref otherSideSound);
    }
}
