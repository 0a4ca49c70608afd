namespace Kelvo.Sim;

/// <summary>Puts up the one sign near which the hero's bombs and mines hit harder. It stands from the start of the cast point.</summary>
[Ability("techies_minefield_sign")]
public sealed class TechiesMinefieldSign : KitAbility
{
    private const string CastFx = "particles/units/heroes/hero_techies/techies_minefield_cast.qpcf";
    private const string ScepterCastFx = "particles/units/heroes/hero_techies/techies_minefield_agh.qpcf";

    private TechiesSignUnit? pending;
    private TechiesSignUnit? standing;
    private int castFx;
    private int startSound;

    public override AimShape Aim => new(AimKind.Point, CastRange, V("aura_radius"));

    public float MinefieldMult(Vector3 point) =>
        standing is { IsAlive: true } && KelvoUnits.Flat(standing.Position, point) <= V("aura_radius")
            ? 1 + V("bonus_mine_damage_pct") / 100
            : 1;

    public override void OnPhaseStart()
    {
        var point = AimPoint(CastRange);
        pending = new TechiesSignUnit(this).Plant(point);
        startSound = Owner.PlaySound("Hero_Techies.Sign.Start");
        castFx = Fx.Witnessed.At(Owner.HasScepter ? ScepterCastFx : CastFx, point).Bind(0, pending);
    }

    public override void OnPhaseInterrupted()
    {
        Fx.Release(ref castFx, immediate: true);
        Fx.Silence(ref startSound);
        pending?.Remove();
        pending = null;
    }

    public override void OnSpellStart()
    {
        Fx.Release(ref castFx);
        if (pending is { IsAlive: true })
        {
            standing?.Remove();
            standing = pending;
            standing.Activate(V("lifetime"));
        }
        pending = null;
    }
}

/// <summary>The sign. With the scepter the first hero to come near sets off a field in which every step may be a blast.</summary>
public sealed class TechiesSignUnit(TechiesMinefieldSign ability) : TechiesTrapUnit(ability)
{
    private const string Npc = "npc_kelvo_techies_minefield_sign";
    private const string SignFx = "particles/units/heroes/hero_techies/techies_sign_ambient_base.qpcf";
    private const string FieldFx = "particles/units/heroes/hero_techies/techies_minefield.qpcf";
    private const string StepFx = "particles/units/heroes/hero_techies/techies_minefield_scepter_explode.qpcf";
    private const float FieldFxHeight = 32;
    private const float FieldFxMargin = 10;
    private const float MarkLinger = 0.1f;

    private readonly Dictionary<Unit, (Vector3 Seen, float Walked)> walkers = [];
    private float? fieldUntil;
    private bool active;
    private int signFx;
    private int fieldFx;

    protected override float CorpseTime => 0;

    public TechiesSignUnit? Plant(Vector3 point) => Make(Npc, point, mine: false) ? this : null;

    public void Activate(float lifetime)
    {
        active = true;
        DieAt = SimTime.Now + lifetime;
        FindClearSpace();
        signFx = Fx.From(SignFx, this, null);
        PlaySound("Hero_Techies.Sign");
    }

    protected override void Live()
    {
        if (SimTime.Now >= fieldUntil)
            Fx.Release(ref fieldFx);
        else if (fieldUntil.HasValue)
            WatchSteps();
        else if (active && Owner.HasScepter)
            WaitForHero();
    }

    protected override void ReleaseEffects()
    {
        Fx.Release(ref signFx);
        Fx.Release(ref fieldFx);
    }

    private void WaitForHero()
    {
        using var near = Kit.FindableFoes(Owner, Position, V("trigger_radius"));
        if (!near.Exists(static unit => unit is HeroUnit))
            return;
        fieldUntil = SimTime.Now + V("minefield_duration");
        fieldFx = Fx.At(FieldFx, KelvoUnits.Above(Position, FieldFxHeight))
            .Value(1, V("aura_radius") + FieldFxMargin).Value(2, V("minefield_duration"));
        PlaySound("Hero_Techies.MinefieldSign.Trigger");
    }

    private void WatchSteps()
    {
        using var inside = Kit.FindableFoes(Owner, Position, V("aura_radius"));
        Area.ForgetLeavers(walkers, inside);
        float stride = V("scepter_move_amt");
        foreach (var unit in inside)
        {
            Ability.Apply<TechiesMinefieldTarget>(unit, MarkLinger);
            float walked = walkers.TryGetValue(unit, out var last) ? last.Walked + KelvoUnits.Flat(last.Seen, unit.Position) : 0;
            if (stride > 0 && walked >= stride)
            {
                walked = 0;
                Blast(unit, V("scepter_move_damage"));
                Fx.At(StepFx, unit.Position).Release();
                unit.PlaySound("Hero_Techies.MinefieldSign.Detonate");
            }
            walkers[unit] = (unit.Position, walked);
        }
    }
}

/// <summary>Tells a unit that it stands in the field.</summary>
public sealed class TechiesMinefieldTarget : KitDebuff
{
    public override string EffectName => "particles/units/heroes/hero_techies/techies_minefield_target.qpcf";

    public override bool DispellableBy(bool strong) => false;
}
