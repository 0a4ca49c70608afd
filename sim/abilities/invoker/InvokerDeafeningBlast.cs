namespace Kelvo.Sim;

/// <summary>A widening wave of sound, or a ring of them, that pushes enemies back and disarms them.</summary>
[Ability("invoker_deafening_blast")]
public sealed class InvokerDeafeningBlast : InvokerSpell
{
    public override AimShape Aim => new(AimKind.Direction, V("travel_distance"), V("radius_start"));
    public override float TapRange => CastRange;
    public override string CastActivity => "ACT_KELVO_CAST_DEAFENING_BLAST";

    public override void OnSpellStart()
    {
        Owner.PlaySound("Hero_Invoker.DeafeningBlast");
        int count = Math.Max(1, Whole("radial_count"));
        HashSet<Unit> struck = [];
        for (int i = 0; i < count; i++)
        {
            var course = new Course(Owner.Position, AimDirection.RotatedY(i * 360f / count));
            Leave(new InvokerDeafeningBlastWave(this, course, struck), course.Origin);
        }
    }
}

/// <summary>One direction of the blast.</summary>
public sealed class InvokerDeafeningBlastWave(InvokerDeafeningBlast blast, Course course, HashSet<Unit> struck)
    : Wave(course, blast.V("travel_distance"), blast.V("travel_speed"), struck)
{
    private readonly float startRadius = blast.V("radius_start");
    private readonly float endRadius = blast.V("radius_end");

    protected override string Particle => "particles/units/heroes/hero_invoker/invoker_deafening_blast.qpcf";
    protected override float MaxHalfWidth => Maths.Lerp(startRadius, endRadius, Travelled / MathF.Max(1, Length));

    public override void OnCreated()
    {
        base.OnCreated();
        Sight = new WaveSight(startRadius, 4 * SimTime.Dt, V("end_vision_duration"));
    }

    protected override void OnAdvanced() => Sight.Radius = MaxHalfWidth;

    protected override bool Affects(Unit unit) => !unit.Invulnerable;

    protected override void Hit(Unit unit)
    {
        var push = new InvokerDeafeningBlastKnockback { Disable = false, IconName = blast.Def.Texture };
        Apply(unit, push, V("knockback_duration"))?.Restart(Course.Direction);
        Apply<InvokerDeafeningBlastDisarm>(unit, V("disarm_duration"));
        Damage(unit, V("damage"), DamageType.Magical);
    }
}

/// <summary>A push that keeps its speed for the first third of its time and then dies down.</summary>
public sealed class InvokerDeafeningBlastKnockback : KnockbackModifier
{
    // The push is measured in beats of its own, a little shorter than a simulation step.
    private const float Interval = 0.03f;
    private const float Step = 6;
    private const float Decay = 0.98f;

    private int beats;
    private float pushed;

    public override string EffectName => "particles/units/heroes/hero_invoker/invoker_deafening_blast_knockback_debuff.qpcf";
    public override bool Rooted => true;

    /// <summary>How far a push of this duration carries.</summary>
    public static float DistanceFor(float duration) => Travel(BeatsIn(duration), BeatsIn(duration));

    public void Restart(Vector3 direction)
    {
        Dir = direction;
        beats = BeatsIn(Duration);
        Distance = DistanceFor(Duration);
        pushed = 0;
    }

    public override void OnThink()
    {
        if (Parent.Lifted)
            Destroy();
        else
            Advance((SimTime.Now - StartTime) / Interval);
    }

    public override void OnDestroy()
    {
        if (Expired && Parent is { IsAlive: true, Lifted: false })
            Advance(beats);
    }

    private static int BeatsIn(float duration) => Math.Max(0, Maths.Floor(duration / Interval + 0.1f));

    private static float Travel(float beat, int beats)
    {
        int steady = beats / 3;
        return beat <= steady ? Step * beat : Step * steady + Step * Decay * (1 - MathF.Pow(Decay, beat - steady)) / (1 - Decay);
    }

    private void Advance(float beat)
    {
        float goal = Travel(MathF.Min(beat, beats), beats);
        if (goal <= pushed)
            return;
        var next = Parent.Position + Dir * KelvoUnits.U(goal - pushed);
        bool open = KelvoNav.Walkable(next);
        if (open)
            Parent.Position = KelvoHeight.Snap(next);
        pushed = open ? goal : Distance;
    }
}

/// <summary>The disarm that the blast leaves.</summary>
public sealed class InvokerDeafeningBlastDisarm : KitDebuff
{
    public override string EffectName => "particles/units/heroes/hero_invoker/invoker_deafening_blast_disarm_debuff.qpcf";
    public override bool EffectOverhead => true;
    public override string StatusEffect => "particles/status_fx/status_effect_iceblast.qpcf";
    public override int StatusEffectPriority => 40;
    public override bool Disarmed => true;
}
