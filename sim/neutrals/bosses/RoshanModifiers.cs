namespace Kelvo.Sim;

/// <summary>Those whom the roar reached cannot attack for a moment.</summary>
public sealed class RoshanRoarDisarm : Modifier
{
    public override bool IsDebuff => true;
    public override bool Disarmed => true;
    public override string Icon => "roshan_revengeroar";
    public override string EffectName => "particles/generic_gameplay/generic_disarm.qpcf";
    public override bool EffectOverhead => true;
    public override string StatusEffect => "particles/status_fx/status_effect_roshan_roar_disarm.qpcf";
    public override int StatusEffectPriority => 40;
}

/// <summary>Those whom the roar reached take more damage.</summary>
public sealed class RoshanRoarVulnerable(float pct) : Modifier
{
    public override bool IsDebuff => true;
    public override string Icon => "roshan_revengeroar";

    public override float Absorb(DamageInfo d, float amount) => amount * (1 + pct / 100);
}

/// <summary>The boss on its walk between the pits: it attacks nobody, but throws aside whoever stands in its way.</summary>
public sealed class RoshanMoving(float slowResist) : Modifier
{
    public const float Radius = 150;
    public const float Distance = 200;
    public const float KnockTime = 0.6f;
    public const float KnockDamage = 200;

    /// <summary>Seconds before the same unit is thrown again.</summary>
    public const float Timeout = 2;

    private readonly Dictionary<Unit, float> lastKnock = [];

    public override bool IsHidden => true;
    public override bool Disarmed => true;
    public override bool NoUnitCollision => true;
    public override float SlowResistancePct => slowResist;
    public override float ThinkInterval => 0.1f;

    public override void OnThink()
    {
        using var inTheWay = RentedList<Unit>.Rent();
        Unit.InRadius(Parent.Position, Radius, inTheWay, Kit.IsCreature);
        foreach (var unit in inTheWay)
        {
            bool spared = lastKnock.TryGetValue(unit, out float at) && SimTime.Now - at < Timeout;
            if (unit != Parent && !spared && unit.Find<KnockbackModifier>() is null)
                Knock(unit);
        }
    }

    private void Knock(Unit unit)
    {
        lastKnock[unit] = SimTime.Now;
        unit.AddModifier(new KnockbackModifier { Dir = unit.Position - Parent.Position, Distance = Distance }, Parent, null, KnockTime);
        unit.TakeDamage(new DamageInfo(Parent, null, KnockDamage, DamageType.Magical));
        SimFx.Sound(unit.IsHero ? "Roshan.Knockback" : "Roshan.Knockback.Creep", unit.Position);
    }
}

/// <summary>The boss shrugs off one spell per cooldown, and all debuffs sooner.</summary>
public sealed class RoshanSpellBlock(float resist, float cooldown) : Modifier
{
    private Pulse block = new(cooldown);

    public override bool IsHidden => true;
    public override bool PersistsThroughDeath => true;
    public override float StatusResistancePct => resist;

    public override bool TryBlockSpell(Unit? caster)
    {
        if (!block.IsDue())
            return false;

        Fx.On("particles/items_fx/immunity_sphere.qpcf", Parent);
        Parent.PlaySound("KELVO_Item.LinkensSphere.Activate");
        return true;
    }
}

/// <summary>The boss is hard to slow.</summary>
public sealed class RoshanDevotion(float pct) : Modifier
{
    public override bool IsHidden => true;
    public override bool PersistsThroughDeath => true;
    public override float SlowResistancePct => pct;
}
