namespace Kelvo.Sim;

/// <summary>The hero runs to a point as a wave, out of all harm, and hurts whom he washes over.</summary>
[Ability("morphling_waveform")]
public sealed class MorphlingWaveform : KitAbility
{
    private MorphlingWave? wave;

    public override AimShape Aim => new(AimKind.Point, CastRange, V("width"));

    public override void OnSpellStart()
    {
        wave?.Destroy();
        var goal = JumpPoint(CastRange);
        var course = new Course(Owner.Position, Kit.Direction(goal - Owner.Position, Facing));
        Apply<MorphlingWaveformModifier>(Owner, -1);
        wave = Leave(new MorphlingWave(this, course, KelvoUnits.Flat(Owner.Position, goal)), course.Origin);
        Projectiles.Dodge(Owner);
        Owner.PlaySound("Hero_Morphling.Waveform");
        Owner.PlayGesture("ACT_WAVEFORM_START");
        Kit.TurnAtOnce(Owner, course.Direction);
    }

    public override void OnOwnerDied(DamageInfo killingBlow) => wave?.Destroy();

    public override void OnRemoved() => wave?.Destroy();
}

/// <summary>The wave that carries the hero.</summary>
public sealed class MorphlingWave(MorphlingWaveform waveform, Course course, float length) : Wave(course, length, waveform.V("speed"), [])
{
    private const string HitFx = "particles/units/heroes/hero_morphling/morphling_waveform_dmg.qpcf";

    private readonly float damage = MathF.Floor(waveform.V("AbilityDamage"));

    protected override string Particle => "particles/units/heroes/hero_morphling/morphling_waveform.qpcf";
    protected override float MaxHalfWidth { get; } = waveform.V("width");

    private HeroUnit Hero => waveform.Owner;

    public override void OnCreated()
    {
        base.OnCreated();
        new Fx(Effect).Value(2, MaxHalfWidth);
    }

    public override void OnDestroy()
    {
        Fx.Release(ref Effect, immediate: !Sweep.Done);
        Hero.Find<MorphlingWaveformModifier>()?.Destroy();
        if (Hero.IsAlive)
            Hero.FindClearSpace(avoidUnits: false);
    }

    protected override void OnAdvanced() => Hero.Position = KelvoHeight.Snap(Sweep.Head);

    protected override void OnArrived() => Hero.PlayGesture("ACT_WAVEFORM_END");

    protected override void Hit(Unit unit)
    {
        if (!Kit.Findable(unit, Hero))
            return;
        Damage(unit, damage, DamageType.Magical);
        Fx.On(HitFx, unit).Bind(1, unit, Attachments.HitLocation);
    }
}

/// <summary>Being water.</summary>
public sealed class MorphlingWaveformModifier : KitFixture
{
    public override bool Invulnerable => true;
    public override bool NoDraw => true;
}
