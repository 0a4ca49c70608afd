namespace Kelvo.Sim;

/// <summary>A delayed bolt that grows with every hero who dies soon after it. A talent adds a cleaving fist for a while.</summary>
[Ability("lion_finger_of_death")]
public sealed class LionFingerOfDeath : UnitTargetAbility
{
    public const string Palm = "attach_palm_l";

    private const string BoltFx = "particles/units/heroes/hero_lion/lion_spell_finger_of_death.qpcf";
    private const string ChargeFx = "particles/units/heroes/hero_lion/lion_spell_finger_of_death_charge.qpcf";
    private const string OverheadFx = "particles/units/heroes/hero_lion/lion_spell_finger_of_death_overhead.qpcf";
    private const string CounterFx = "particles/units/heroes/hero_lion/lion_spell_finger_of_death_overhead_counter.qpcf";

    // The bolt bends to one side, in the air, about two thirds of its way.
    private const float BendHeight = 96;
    private const float NearestBend = 0.6f;
    private const float FarthestBend = 0.7f;
    private const float LeastBend = 25;
    private const float MostBend = 200;

    public int Kills;

    private readonly Dictionary<Unit, float> markedUntil = [];

    public float KillBonus => V("damage_per_kill") * Kills;
    public override int Counter => Kills;

    protected override float AreaRadius => V("splash_radius");

    public override void OnPhaseStart()
    {
        Fx.From(ChargeFx, Owner, Palm).Bind(1, Owner);
        Owner.PlaySound("Hero_Lion.FingerOfDeath.Precast");
    }

    protected override void Subscribe()
    {
        ListenDied(OnAnyDied);
        ListenDamaged(OnAnyDamaged);
    }

    protected override void CastOn(Unit target)
    {
        var (victim, source) = Reflect(target);
        Owner.PlaySound("Hero_Lion.FingerOfDeath");
        ShowBolt(source, victim);
        Doom(victim, source);
        if (AreaRadius > 0 && source == Owner)
            Splash(victim);
        if (!AltCast && V("punch_duration") > 0)
            Apply<LionFist>(Owner, V("punch_duration"));
    }

    private static void ShowBolt(Unit source, Unit victim)
    {
        var way = (victim.Position - source.Position).Flat();
        float share = SimRandom.Range(NearestBend, FarthestBend);
        int side = SimRandom.Range(0, 2) == 0 ? -1 : 1;
        float aside = KelvoUnits.U(side * SimRandom.Range(LeastBend, MostBend));
        var bend = source.Position + way * share + way.Normalized().RotatedY(90) * aside;
        victim.PlaySound("Hero_Lion.FingerOfDeathImpact");
        source.Fx.Bolt(BoltFx, source, victim, Attachments.Attack2).Bind(2, victim)
            .Point(3, victim.Position).Bind(10, source).Point(6, KelvoUnits.Above(bend, BendHeight));
    }

    private void Splash(Unit center)
    {
        using var others = Foes(center.Position, AreaRadius);
        others.Remove(center);
        foreach (var other in others)
        {
            ShowBolt(Owner, other);
            if (!other.TryBlockSpell(Owner))
                Doom(other, Owner);
        }
    }

    private void Doom(Unit victim, Unit source)
    {
        float damage = V("damage") + KillBonus;
        SimDelay.After(V("damage_delay"), () =>
        {
            if (!victim.IsAlive || victim.Invulnerable)
                return;
            if (source == Owner)
                Mark(victim);
            Damage(victim, damage, DamageType.Magical, source);
        });
    }

    private void Mark(Unit unit)
    {
        if (unit is HeroUnit && Owner.IsEnemy(unit))
            markedUntil[unit] = SimTime.Now + V("grace_period");
    }

    private void OnAnyDamaged(Unit target, DamageInfo d, float amount)
    {
        // The blow has killed him, but he makes a last stand first.
        if (markedUntil.TryGetValue(target, out float deadline) && SimTime.Now <= deadline && target.Find<WraithForm>() is not null)
            markedUntil[target] = float.PositiveInfinity;
        if (d.Attacker != Owner || !d.IsAttack || Own<LionFist>() is null)
            return;
        Mark(target);
        target.PlaySound("Hero_Lion.Punch.Attack.Impact");
        if (d.Ability is not null)
            return;
        float startWidth = V("cleave_starting_width");
        float endWidth = V("cleave_ending_width");
        Cleave.Do(Owner, target, d.Amount, V("cleave_damage"), startWidth, endWidth, V("cleave_distance"), Slot, Mark);
    }

    private void OnAnyDied(Unit victim, DamageInfo blow)
    {
        if (!markedUntil.Remove(victim, out float deadline) || SimTime.Now > deadline)
            return;
        Kills++;
        Keep<LionFingerKillCounter>()?.Stacks = Kills;
        Owner.PlaySound("Hero_Lion.KillCounter");
        var at = victim.Position;
        if (Kills > 1)
            Fx.At(CounterFx, at).Point(0, at).Value(11, 0, Kills).Value(12, 10);
        Fx.At(OverheadFx, at).Point(0, at).Value(1, 1);
    }
}

/// <summary>The fist: melee attacks that cleave and mark like the bolt.</summary>
public sealed class LionFist : KitModifier
{
    private const string FistFx = "particles/units/heroes/hero_lion/lion_fistofdeath_buff.qpcf";

    public override string Icon => "lion_fist_of_death";
    public override string ActivityModifier => "melee";
    public override float MoveSpeedFlat => V("punch_bonus_movespeed");
    public override float BonusDamage => V("punch_bonus_damage_base") + Logic<LionFingerOfDeath>().KillBonus;
    public override float AttackRangeOverride => V("punch_attack_range");

    public override void OnCreated() => Effect = Fx.On(FistFx, Parent, LionFingerOfDeath.Palm);
}

/// <summary>Shows the kills counted.</summary>
public sealed class LionFingerKillCounter : KitCounter;
