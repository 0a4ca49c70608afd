namespace Kelvo.Sim;

// The life of a cast: approach, cast point, payment, effect, channel.
public abstract partial class NeutralAbility
{
    /// <summary>The second point of a spell that is aimed along a vector.</summary>
    public Vector3? VectorPoint;

    /// <summary>The unit of the running or the last cast.</summary>
    public Unit? CursorTarget { get; private set; }

    public Vector3 CursorPosition { get; private set; }
    public float CastRangeBase => Def.CastRange(ValueLevel);

    /// <summary>A wild creep casts an immediate spell without turning to its target.</summary>
    public bool ImmediateNow => NeutralImmediate && Npc.Team == Team.Neutral;

    public bool CanStart => IsReady && Npc is { IsAlive: true, IsStunned: false, IsSilenced: false, TauntedBy: null }
        && !(Def.Is(AbilityBehavior.RootDisables) && Npc.IsRooted);

    protected virtual bool NeutralImmediate => false;

    public override float CastRangeTo(Unit? target) => Npc.CastRangeOf(CastRangeBase);

    public bool CastNoTarget() => Begin(null, null);

    public bool CastOnUnit(Unit? target) => target is not null && Begin(target, null);

    public bool CastAtPoint(Vector3 point) => Begin(null, point);

    public bool ValidTarget(Unit? target) =>
        target is { IsAlive: true } && UnitFilter.Check(Npc, target, Def) == 0 && MayAimAt(target);

    /// <summary>Switches a toggled spell without cost or cooldown.</summary>
    public void ForceToggle(bool on)
    {
        if (Toggled != on)
        {
            Toggled = on;
            OnToggle(on);
        }
    }

    /// <summary>Starts the cast point; a cast <paramref name="alongside"/> another one resolves at once.</summary>
    internal void StartPhase(Unit? target, Vector3? point, bool alongside)
    {
        CursorTarget = target;
        CursorPosition = target?.Position ?? point ?? Npc.Position;
        var facing = ImmediateNow ? Vector3.Zero : (CursorPosition - Npc.Position).Flat();
        float castPoint = Def.CastPoint(ValueLevel) / MathF.Max(0.01f, Npc.CastSpeed);
        OnPhaseStart();
        if (alongside)
        {
            Finish();
        }
        else if (castPoint <= 0 && facing.LengthSquared() < 1e-6f)
        {
            Npc.Orders.PlayInstantCast(Def.CastAnimation);
            Finish();
        }
        else
        {
            Npc.CastingAbility = this;
            Npc.Orders.BeginCast(castPoint, Def.CastAnimation, () => EndPhase(completed: true), () => EndPhase(completed: false), facing);
        }
    }

    protected virtual void OnPhaseStart()
    {
    }

    protected virtual void OnPhaseInterrupted()
    {
    }

    protected virtual void OnSpellStart()
    {
    }

    protected virtual void OnToggle(bool on)
    {
    }

    protected virtual void OnChannelFinish(bool interrupted)
    {
    }

    private bool MayAimAt(Unit target) => !Npc.IsEnemy(target) || Def.CanTargetEnemy(target.Invulnerable, target.IsDebuffImmune);

    private bool Begin(Unit? target, Vector3? point)
    {
        bool busy = Npc.Orders.IsCasting;
        bool blocked = busy && (!Def.Is(AbilityBehavior.IgnoreChannel) || Npc.CastingAbility == this);
        if (!CanStart || blocked || (target is not null && !ValidTarget(target)))
            return false;

        if (InRange(target, point))
        {
            StartPhase(target, point, alongside: busy);
            return true;
        }

        if (!busy)
            Npc.Approach(this, target, point);

        return !busy;
    }

    private bool InRange(Unit? target, Vector3? point) => CastRangeBase <= 0 || (target is not null
        ? Npc.DistanceTo(target) <= CastRange + target.HullRadius
        : point is null || !Def.Is(AbilityBehavior.Point) || KelvoUnits.Flat(Npc.Position, point.Value) <= CastRange);

    private void EndPhase(bool completed)
    {
        if (Npc.CastingAbility == this)
            Npc.CastingAbility = null;
        if (completed)
        {
            Finish();
        }
        else
        {
            OnPhaseInterrupted();
        }
    }

    private void Finish()
    {
        if ((CursorTarget is { } target && (!target.IsAlive || !MayAimAt(target))) || !Npc.IsAlive || !Npc.SpendMana(ManaCost))
        {
            OnPhaseInterrupted();
            return;
        }

        bool toggle = Def.Is(AbilityBehavior.Toggle);
        if (!toggle)
            StartCooldownKV();

        Npc.NotifyAction();
        ModifierEvents.AbilityExecuted(Npc, this, CursorTarget);
        if (toggle)
        {
            ForceToggle(!Toggled);
            return;
        }

        OnSpellStart();
        if (Def.Is(AbilityBehavior.Channelled) && Npc.IsAlive)
        {
            string? activity = KV.Str(Def.Raw, "AbilityChannelAnimation", Def.CastAnimation);
            Npc.Orders.BeginChannel(V("AbilityChannelTime"), Def.Name, activity, () => OnChannelFinish(false), () => OnChannelFinish(true));
        }
    }
}
