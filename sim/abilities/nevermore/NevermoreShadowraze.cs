namespace Kelvo.Sim;

/// <summary>A blast at a fixed distance ahead. The three ranges share their stacks, so each further hit hurts and slows more.</summary>
[Ability("nevermore_shadowraze1")]
[Ability("nevermore_shadowraze2")]
[Ability("nevermore_shadowraze3")]
public sealed class NevermoreShadowraze : KitAbility
{
    private const string BlastFx = "particles/units/heroes/hero_nevermore/nevermore_shadowraze.qpcf";
    private const string DoubleFx = "particles/units/heroes/hero_nevermore/nevermore_shadowraze_double.qpcf";
    private const string TripleFx = "particles/units/heroes/hero_nevermore/nevermore_shadowraze_triple.qpcf";
    private const float FxHeight = 40;

    private int doubleFx;

    public override AimShape Aim => new(AimKind.Direction, V("shadowraze_range"), V("shadowraze_radius"));

    public override void ModifyCriteria(SpeechQuery query) =>
        query.Set("abilityname", "nevermore_shadowraze").Set("shadowraze", Def.Name[^1] - '0');

    public override void OnSpellStart()
    {
        var center = InFront(V("shadowraze_range"));
        Fx.Witnessed.Ring(BlastFx, KelvoUnits.Above(center, FxHeight), V("shadowraze_radius"));
        Fx.Witnessed.Sound("Hero_Nevermore.Shadowraze", center);
        float damage = V("shadowraze_damage") + V("damage_per_soul") * NevermoreNecromastery.SoulsOf(Owner);
        int streak = 0;
        bool seen = false;
        using var foes = Foes(center, V("shadowraze_radius"));
        foreach (var foe in foes)
        {
            if (foe.Invulnerable)
                continue;
            if (foe.IsHero && Apply<ShadowrazeCounter>(foe, V("shadowraze_cooldown")) is { } counter)
            {
                streak = Math.Max(streak, ++counter.Stacks);
                seen = KelvoVision.Visible(foe, Owner.Team);
            }
            Hit(foe, damage);
        }
        if (seen)
            ShowStreak(streak);
    }

    private void Hit(Unit foe, float damage)
    {
        int stacks = foe.Find<ShadowrazeDebuff>(Owner)?.Stacks ?? 0;
        Damage(foe, damage + V("stack_bonus_damage") * stacks, DamageType.Magical);
        if (V("procs_attack") > 0 && foe.IsAlive)
        {
            float blow = SimRandom.Range(Owner.DamageMin, Owner.DamageMax);
            foe.TakeDamage(new DamageInfo(Owner, Slot, blow, DamageType.Physical) { IsAttack = true });
        }
        if (!foe.IsDebuffImmune && Apply<ShadowrazeDebuff>(foe, V("duration")) is { } debuff)
        {
            debuff.Stacks = stacks + 1;
            debuff.SlowPerStack = V("movement_speed_debuff");
        }
        if (foe.IsHero)
            Slot.ReduceCooldown(V("cooldown_reduction_on_hero_hit"));
    }

    private void ShowStreak(int streak)
    {
        if (streak == 2)
        {
            doubleFx = Fx.On(DoubleFx, Owner).Bind(1, Owner, Attachments.HitLocation);
        }
        else if (streak == 3)
        {
            Fx.Release(ref doubleFx, immediate: true);
            Fx.On(TripleFx, Owner).Bind(1, Owner, Attachments.HitLocation);
        }
    }
}

/// <summary>Counts the razes that hit a hero in a row.</summary>
public sealed class ShadowrazeCounter : Modifier
{
    public override bool IsHidden => true;
}

/// <summary>The stacking slow of the razes.</summary>
public sealed class ShadowrazeDebuff : KitDebuff
{
    public float SlowPerStack;

    public override string Icon => "nevermore_shadowraze1";
    public override string EffectName => "particles/units/heroes/hero_nevermore/nevermore_shadowraze_debuff.qpcf";
    public override float MoveSpeedPct => -SlowPerStack * Stacks;
}
