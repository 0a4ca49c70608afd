namespace Kelvo.Sim;

/// <summary>A long, slowly aimed shot that also strikes like an attack. Any hero kill makes it ready again.</summary>
[Ability("sniper_assassinate")]
public sealed class SniperAssassinate : UnitTargetAbility
{
    private const string BulletFx = "particles/units/heroes/hero_sniper/sniper_assassinate.qpcf";
    private const float MiniStun = 0.01f;
    private const float MarkDuration = 4;
    private const float FailSpeechDelay = 1;

    private Modifier? mark;
    private int loadSound;

    public override float CastPointOnCast(float standard) =>
        Owner.HasScepter && V("scepter_cast_point") is > 0 and var quick ? quick : standard;

    public override void OnPhaseStart()
    {
        loadSound = Owner.PlaySound("Ability.AssassinateLoad");
        if (Target is not null)
            mark = Apply<AssassinateMark>(Target, MarkDuration);
    }

    public override void OnPhaseInterrupted()
    {
        mark?.Destroy();
        Fx.Silence(ref loadSound);
    }

    protected override void Subscribe()
    {
        Rewards.HeroKilled += OnHeroKilled;
        AtRemoval(() => Rewards.HeroKilled -= OnHeroKilled);
    }

    protected override void CastOn(Unit target)
    {
        mark?.Destroy();
        if (target.Invulnerable)
            return;
        Owner.PlaySound("Ability.Assassinate");
        Owner.PlaySound("Hero_Sniper.AssassinateProjectile");
        float damage = V("damage");
        float stun = Owner.HasScepter ? V("scepter_stun_duration") : MiniStun;
        Kit.Throw(Owner, target, V("projectile_speed"), BulletFx, () => Hit(target, damage, stun));
    }

    private void Hit(Unit target, float damage, float stun)
    {
        target.PlaySound("Hero_Sniper.AssassinateDamage");
        Damage(target, damage, DamageType.Magical);
        if (!target.IsAlive || !HasCaster)
            return;
        if (!Owner.Orders.IsNullified(target))
            target.TakeDamage(Kit.WeaponBlow(Owner, target));
        if (!target.IsAlive)
            return;
        var query = Talker.Query().Set("assassinatefail_healthfraction", target.Health / MathF.Max(1, target.MaxHealth));
        SpeakCustom(query, SpeechTo.Single, FailSpeechDelay);
        Apply<AssassinateStun>(target, stun);
    }

    private void OnHeroKilled(Unit? killer, HeroUnit victim, int gold)
    {
        if (((killer as IllusionUnit)?.Owner ?? killer) == Owner && Owner.IsEnemy(victim))
            Slot.EndCooldown();
    }
}

/// <summary>Keeps the target in sight while the shot is aimed.</summary>
public sealed class AssassinateMark : KitDebuff
{
    private const string CrossFx = "particles/units/heroes/hero_sniper/sniper_crosshair.qpcf";
    private const float RevealRadius = 64;

    public override float ThinkInterval => 0.1f;

    public override void OnCreated()
    {
        Effect = Fx.On(CrossFx, Parent, onlyTeam: Caster?.Team);
        OnThink();
    }

    public override void OnThink()
    {
        if (Exists(Caster))
            KelvoVision.Reveal(Parent.Position, RevealRadius, 2 * ThinkInterval, Caster.Team);
    }
}

/// <summary>The shot's stun, which a strong dispel always removes.</summary>
public sealed class AssassinateStun : StunModifier
{
    public override string Icon => "sniper_assassinate";

    public override bool DispellableBy(bool strong) => strong;
}
