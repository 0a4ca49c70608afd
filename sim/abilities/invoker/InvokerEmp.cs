namespace Kelvo.Sim;

/// <summary>A charge that builds up in plain sight, then burns the mana of the enemies around it and hurts them by as much.</summary>
[Ability("invoker_emp")]
public sealed class InvokerEmp : InvokerSpell
{
    public override AimShape Aim => new(AimKind.Point, CastRange, V("area_of_effect"));
    public override string CastActivity => "ACT_KELVO_CAST_EMP";

    public override void OnSpellStart()
    {
        Owner.PlaySound("Hero_Invoker.EMP.Cast");
        Leave(new InvokerEmpCharge(this), AimPoint(CastRange));
    }
}

/// <summary>The charge. With the shard it drags its victims towards the middle meanwhile.</summary>
public sealed class InvokerEmpCharge(InvokerEmp emp) : ThinkerLogic, IBotDangerArea
{
    private const string ChargeFx = "particles/units/heroes/hero_invoker/invoker_emp.qpcf";
    private const string BurnFx = "particles/generic_gameplay/generic_manaburn.qpcf";
    private const float FxHeight = 64;
    private const float PullHold = 0.1f;
    private const float DangerMargin = 200;

    // Bots fear the charge most with this much mana, and half as much with plenty.
    private const float MostFearedMana = 300;
    private const float PlentyOfMana = 2000;
    private const float WorstScore = 0.8f;

    private readonly float radius = emp.V("area_of_effect");
    private readonly float burn = emp.V("mana_burned");
    private readonly float damagePct = emp.V("damage_per_mana_pct");
    private readonly float restorePct = emp.V("self_mana_restore_pct");
    private readonly float dragSpeed = emp.V("drag_speed");
    private readonly float detonateAt = SimTime.Now + emp.V("delay");
    private int sound;

    public override float ThinkInterval => EveryStep;
    public int DangerZones => 1;
    public bool DangerBlockedByMagicImmune => false;

    public Vector3 DangerCenter(int zone) => Position;
    public float DangerRadius(int zone) => (int)radius + DangerMargin;
    public bool DangerAppliesTo(HeroUnit hero) => true;

    public float DangerScore(HeroUnit hero) => hero.Mana <= MostFearedMana
        ? WorstScore * Maths.Clamp01(hero.Mana / MostFearedMana)
        : Maths.Lerp(WorstScore, WorstScore / 2, Maths.InverseLerp(MostFearedMana, PlentyOfMana, hero.Mana));

    public override void OnCreated()
    {
        Effect = Fx.Witnessed.At(ChargeFx, KelvoUnits.Above(Position, FxHeight)).Size(1, Maths.RoundEven(radius));
        sound = Fx.Witnessed.Sound("Hero_Invoker.EMP.Charge", Position);
    }

    public override void OnThink()
    {
        if (SimTime.Now >= detonateAt)
            Discharge();
        else if (dragSpeed > 0)
            Drag();
    }

    public override void OnDestroy()
    {
        SimFx.StopSound(sound);
        Fx.Release(ref Effect, immediate: SimTime.Now < detonateAt);
    }

    private RentedList<Unit> Victims()
    {
        var foes = Foes(Position, radius);
        foes.RemoveAll(static foe => foe.IsDebuffImmune || foe.Invulnerable || InvokerTornado.IsLifted(foe));
        return foes;
    }

    private void Drag()
    {
        using var victims = Victims();
        foreach (var victim in victims)
        {
            float distance = KelvoUnits.Flat(victim.Position, Position);
            if (Apply<InvokerEmpPull>(victim, PullHold) is null || distance <= 1)
                continue;
            var next = Course.Between(victim.Position, Position).At(MathF.Min(dragSpeed * SimTime.Dt, distance));
            if (KelvoNav.Walkable(next))
                victim.Position = KelvoHeight.Snap(next);
        }
    }

    private void Discharge()
    {
        Fx.Witnessed.Sound("Hero_Invoker.EMP.Discharge", Position);
        float burnedFromHeroes = 0;
        using var victims = Victims();
        foreach (var victim in victims)
        {
            float burned = victim.BurnMana(burn);
            if (burned <= 0)
                continue;
            Fx.On(BurnFx, victim);
            if (victim.IsHero)
                burnedFromHeroes += burned;
            Damage(victim, burned * damagePct / 100, DamageType.Magical);
        }
        emp.Owner.GiveMana(burnedFromHeroes * restorePct / 100);
        Destroy();
    }
}

/// <summary>Marks a unit that is being dragged.</summary>
public sealed class InvokerEmpPull : KitDebuff;
