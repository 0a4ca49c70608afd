namespace Kelvo.Sim;

/// <summary>The base of the buffs that power runes give.</summary>
public abstract class RuneModifier(RuneType rune, string icon) : Modifier
{
    public RuneType Rune => rune;
    public override string? Icon => icon;
}

/// <summary>Harder attacks and spells.</summary>
public sealed class RuneDoubleDamage() : RuneModifier(RuneType.DoubleDamage, "rune_doubledamage")
{
    public override float BaseDamagePct => 80;
    public override float SpellAmpPct => 15;
}

/// <summary>Top speed.</summary>
public sealed class RuneHaste() : RuneModifier(RuneType.Haste, "rune_haste")
{
    public override bool MaxMoveSpeed => true;
    public override string? ActivityModifier => "haste";
}

/// <summary>Invisibility after a short fade, until the next attack or spell.</summary>
public sealed class RuneInvisibility() : RuneModifier(RuneType.Invisibility, "rune_invis")
{
    public const float Fade = 2;

    public override bool Invisible => SimTime.Now - StartTime >= Fade;

    public override void OnOwnerAction() => Destroy();
}

/// <summary>Fills health and mana; slowly while enemy heroes keep hitting.</summary>
public sealed class RuneRegeneration() : RuneModifier(RuneType.Regeneration, "rune_regen")
{
    private const float FullRate = 0.06f;
    private const float DisturbedRate = 0.01f;
    private const float DisturbedFor = 3;
    private const float ShortestLife = 1;

    private float slowUntil;

    public override float HealthRegen => Rate * Parent.MaxHealth;
    public override float ManaRegen => Rate * Parent.MaxMana;
    public override float ThinkInterval => 0.25f;

    private float Rate => SimTime.Now < slowUntil ? DisturbedRate : FullRate;

    public override void OnThink()
    {
        if (SimTime.Now - StartTime > ShortestLife && Parent.Health >= Parent.MaxHealth - 0.5f && Parent.Mana >= Parent.MaxMana - 0.5f)
            Destroy();
    }

    public override void OnOwnerDamaged(DamageInfo d, float amount)
    {
        if (amount > 0 && d.Attacker is HeroUnit attacker && Parent.IsEnemy(attacker))
            slowUntil = SimTime.Now + DisturbedFor;
    }
}

/// <summary>Cheaper spells that come back sooner.</summary>
public sealed class RuneArcane() : RuneModifier(RuneType.Arcane, "rune_arcane")
{
    public override float CooldownReductionPct => 25;
    public override float ManaCostReductionPct => 30;
}

/// <summary>A barrier of half the hero's health.</summary>
public sealed class RuneShield() : RuneModifier(RuneType.Shield, "rune_shield")
{
    private const float HealthShare = 0.5f;

    private float left;

    public override float BarrierLeft => left;
    public override string? StatusEffect => "particles/status_fx/status_effect_shield_rune.qpcf";
    public override int StatusEffectPriority => 20010;

    public override void OnCreated() => OnRefresh();

    public override void OnRefresh() => left = HealthShare * Parent.MaxHealth;

    public override float Absorb(DamageInfo d, float amount)
    {
        float taken = MathF.Min(left, amount);
        left -= taken;
        if (left <= 0.01f)
            Destroy();

        return amount - taken;
    }
}

/// <summary>The instant in which the hero shakes off what pursues it, before two illusions step out.</summary>
public sealed class RuneIllusionPhase(float illusionSeconds) : Modifier
{
    public const float Phase = 0.1f;

    private const int Illusions = 2;
    private const float OutgoingPct = 35;
    private const float MeleeIncomingPct = 200;
    private const float RangedIncomingPct = 300;

    public override bool IsHidden => true;
    public override bool Stunned => true;
    public override bool Invulnerable => true;

    public override void OnCreated()
    {
        Projectiles.Dodge(Parent);

        // Not at the end: he is to do what he has been told meanwhile.
        Parent.Orders.Stop();
        foreach (var modifier in Parent.WalkModifiers())
        {
            if (modifier.IsDebuff)
                modifier.Destroy();
        }

        Fx.On("particles/items2_fx/manta_phase.qpcf", Parent);
    }

    public override void OnDestroy()
    {
        if (Parent is HeroUnit { IsAlive: true } hero)
            IllusionUnit.Conjure(hero, Illusions, illusionSeconds, OutgoingPct, hero.IsMeleeNow ? MeleeIncomingPct : RangedIncomingPct);
    }
}
