namespace Kelvo.Sim;

/// <summary>A spin that hurts everything near and makes the hero immune to debuffs.</summary>
[Ability("juggernaut_blade_fury")]
public sealed class JuggernautBladeFury : KitAbility
{
    public const string SpinActivity = "ACT_KELVO_OVERRIDE_ABILITY_1";

    private const string HitFx = "particles/units/heroes/hero_juggernaut/juggernaut_blade_fury_tgt.qpcf";
    private const float TeleportSpeechRadius = 1200;

    private readonly Prd critPrd = new();

    public float Radius => V("blade_fury_radius");

    public override AimShape Aim => new(AimKind.Area, 0, Radius);

    public override void OnSpellStart()
    {
        Owner.Dispel(strong: false);
        if (Apply<BladeFurySpin>(Owner, V("duration")) is not null)
            Owner.PlayActivity(SpinActivity);
    }

    public override void Think()
    {
        if (Own<BladeFurySpin>() is not null && Own<OmniSlashing>() is null)
            Kit.KeepActivity(Owner, SpinActivity);
    }

    public bool Affects(Unit unit) => unit is { IsAlive: true, Invulnerable: false } and not HealingWardUnit
        && Kit.IsCreature(unit) && Owner.IsEnemy(unit) && unit.WithinRadius(Owner.Position, Radius);

    public void Tick()
    {
        float damage = V("blade_fury_damage") * V("blade_fury_damage_tick");
        var dance = V("can_crit") > 0 ? Owner.Logic<JuggernautBladeDance>() : null;
        using var foes = Foes(Owner.Position, Radius);
        foreach (var foe in foes)
        {
            if (!Affects(foe))
                continue;
            float critPct = dance is { Level: > 0, Slot.IsBroken: false } ? dance.RollCrit(critPrd) : 0;
            Damage(foe, critPct > 0 ? damage * critPct / 100 : damage, DamageType.Magical);
            Fx.On(HitFx, foe, Attachments.HitLocation);
            Sound("Hero_Juggernaut.BladeFury.Impact", foe.Position);
        }
    }

    public void Teleported()
    {
        if (CountUnits(Owner.Position, TeleportSpeechRadius, TargetTeam.Enemy, TargetType.Hero, TargetFlags.FowVisible) > 0)
            SpeakCustom(Talker.Query().Set("teleporting", "1"), SpeechTo.Nearby);
    }
}

/// <summary>The spin. Attacks on units within it do nothing, and it ends with a strong dispel.</summary>
public sealed class BladeFurySpin : KitModifier, IBotDangerArea
{
    private const string SpinFx = "particles/units/heroes/hero_juggernaut/juggernaut_blade_fury.qpcf";
    private const string NullFx = "particles/units/heroes/hero_juggernaut/juggernaut_blade_fury_null.qpcf";
    private const string StartSound = "Hero_Juggernaut.BladeFuryStart";
    private const float DangerMargin = 100;

    public override float ThinkInterval => IntervalOf("blade_fury_damage_tick");
    public override float MoveSpeedFlat => V("bonus_movespeed");
    public override float DebuffImmunityResistPct => V("immunity_resist");
    public override bool DebuffImmune => true;

    public Unit DangerSource => Parent;
    public int DangerZones => 1;
    public bool DangerBlockedByMagicImmune => true;

    private JuggernautBladeFury Fury => Logic<JuggernautBladeFury>();

    public Vector3 DangerCenter(int zone) => Parent.Position;
    public float DangerRadius(int zone) => Fury.Radius + V("blade_fury_outer_radius") + DangerMargin;
    public float DangerScore(HeroUnit hero) => BotDanger.HpF(hero, 200, 1300, 0.3f);
    public bool DangerAppliesTo(HeroUnit hero) => true;

    public override bool NullifyAttack(Unit target) => Fury.Affects(target);

    public override void OnCreated()
    {
        Effect = Fx.On(SpinFx, Parent).Size(5, Fury.Radius);
        Hold(Fx.From(NullFx, Parent, null).Size(5, Fury.Radius));
        LoopSound(StartSound);
        Fury.Tick();
    }

    public override void OnRefresh() => LoopSound(StartSound);

    public override void OnThink() => Fury.Tick();

    public override void OnParentTeleported() => Fury.Teleported();

    public override void OnDestroy()
    {
        Parent.PlaySound("Hero_Juggernaut.BladeFuryStop");
        Parent.Dispel(strong: true);
        Kit.EndActivity(Parent, JuggernautBladeFury.SpinActivity);
    }
}
