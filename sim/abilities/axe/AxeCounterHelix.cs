namespace Kelvo.Sim;

/// <summary>After every few attacks taken, a spin that hurts all enemies around.</summary>
[Ability("axe_counter_helix")]
public sealed class AxeCounterHelix : KitAbility
{
    private const string SpinFx = "particles/units/heroes/hero_axe/axe_counterhelix.qpcf";

    private int attacks;
    private float readyAt;

    protected override void Subscribe() => ListenDamaged(OnAnyDamaged);

    protected override void KeepPassives() => Keep<CounterHelixCounter>()?.Stacks = Math.Max(1, Whole("trigger_attacks") - attacks);

    private void OnAnyDamaged(Unit target, DamageInfo d, float amount)
    {
        if (!d.IsAttack || !Owner.IsAlive)
            return;
        bool struck = target == Owner && Owner.IsEnemy(d.Attacker);
        if (!struck && !(d.Attacker == Owner && Owner.HasScepter && V("attacks_increase_counter") > 0))
            return;
        if (++attacks >= Whole("trigger_attacks") && SimTime.Now >= readyAt)
        {
            attacks = 0;
            readyAt = SimTime.Now + V("AbilityCooldown");
            Spin();
        }
        KeepPassives();
    }

    private void Spin()
    {
        Fx.From(SpinFx, Owner, null).Bind(1, Owner, Attachments.Attack1).Bind(2, Owner, Attachments.Attack2)
            .Value(3, V("radius"));
        Owner.PlaySound("Hero_Axe.CounterHelix");
        Owner.PlayGesture("ACT_KELVO_CAST_ABILITY_3");
        int maxStacks = Owner.HasScepter ? Whole("max_stacks") : 0;
        using var foes = Foes(Owner.Position, V("radius"));
        foreach (var foe in foes)
        {
            Damage(foe, V("damage"), DamageType.Pure);
            if (maxStacks > 0 && Apply<CounterHelixWeakness>(foe, V("debuff_duration")) is { } weakness)
                weakness.Stacks = Math.Min(weakness.Stacks + 1, maxStacks);
        }
    }
}

/// <summary>Shows the attacks still needed, and softens those of weakened enemies.</summary>
public sealed class CounterHelixCounter : KitCounter
{
    public override float Absorb(DamageInfo d, float amount) =>
        d.IsAttack && d.Attacker?.Find<CounterHelixWeakness>(Parent) is { } weakness ? amount * weakness.DamageLeft : amount;
}

/// <summary>Its bearer's attacks do less to the spinner.</summary>
public sealed class CounterHelixWeakness : KitDebuff
{
    public float DamageLeft => MathF.Max(0, 1 - V("damage_reduction") * Stacks / 100);
}
