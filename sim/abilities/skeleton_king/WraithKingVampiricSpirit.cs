namespace Kelvo.Sim;

/// <summary>Attacks heal, and death is put off for a last stand as a wraith. The scepter extends that to allied heroes nearby.</summary>
[Ability("skeleton_king_vampiric_spirit")]
public sealed class WraithKingVampiricSpirit : KitAbility
{
    private const string LifestealFx = "particles/units/heroes/hero_skeletonking/wraith_king_vampiric_aura_lifesteal.qpcf";
    private const float CreepLifesteal = 0.6f;
    private const float AuraLinger = 0.5f;

    private Pulse aura = new(0.25f);

    public override bool TryDelayDeath(DamageInfo blow) => MakeWraith(Owner, blow);

    public override void Think()
    {
        if (!Owner.HasScepter || !aura.IsDue() || V("scepter_aura_radius") <= 0)
            return;
        using var allies = Allies(Owner.Position, V("scepter_aura_radius"));
        foreach (var ally in allies)
        {
            if (ally is HeroUnit && ally != Owner)
                Apply<WraithKingWraithDelay>(ally, AuraLinger);
        }
    }

    public bool MakeWraith(Unit who, DamageInfo blow) =>
        who.Find<WraithForm>() is null && Apply(who, new WraithForm { Blow = blow }, V("duration")) is not null;

    public void Lifesteal(Unit who, Unit victim, float damage)
    {
        if (!who.IsAlive || Level < 1)
            return;
        who.Heal(damage * V("vampiric_aura") / 100 * (victim.LooksLikeHero ? 1 : CreepLifesteal));
        Fx.On(LifestealFx, who);
    }

    protected override void Subscribe() => ListenDamaged(OnAnyDamaged);

    private void OnAnyDamaged(Unit target, DamageInfo d, float amount)
    {
        if (!d.IsAttack || amount <= 0 || target is BuildingUnit || d.Attacker is not { } attacker)
            return;
        if (((attacker as SkeletonUnit)?.Owner ?? attacker) == Owner)
            Lifesteal(attacker, target, amount);
    }
}

/// <summary>The last stand: invulnerable, and dead for real by the postponed blow however it ends.</summary>
public sealed class WraithForm : Modifier
{
    public DamageInfo Blow;

    public override string EffectName => "particles/units/heroes/hero_skeletonking/wraith_king_ghosts_ambient.qpcf";
    public override string StatusEffect => "particles/status_fx/status_effect_wraithking_ghosts.qpcf";
    public override int StatusEffectPriority => 20010;
    public override bool Invulnerable => true;
    public override bool SuppressesInjured => true;
    public override float AttackSpeed => V("scepter_attack_speed");
    public override float MoveSpeedPct => V("scepter_move_speed_pct");

    public override void OnCreated() => Parent.PlaySound("Hero_SkeletonKing.Reincarnate.Ghost");

    public override void OnDestroy()
    {
        if (Parent is not HeroUnit { IsAlive: true } hero)
            return;
        var reincarnation = hero.Logic<WraithKingReincarnation>();
        reincarnation?.EndingWraith = true;
        try
        {
            hero.FinishDeath(Blow, Duration);
        }
        finally
        {
            reincarnation?.EndingWraith = false;
        }
    }
}

/// <summary>On an allied hero: a blow that kills it in spite of its shields makes it a wraith.</summary>
public sealed class WraithKingWraithDelay : KitModifier
{
    public bool TryDelayDeath(DamageInfo blow) => Logic<WraithKingVampiricSpirit>().MakeWraith(Parent, blow);
}
