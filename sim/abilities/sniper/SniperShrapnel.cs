namespace Kelvo.Sim;

/// <summary>After a moment, a hail of shot slows and hurts whoever stands in an area.</summary>
[Ability("sniper_shrapnel")]
public sealed class SniperShrapnel : KitAbility
{
    private const string LaunchFx = "particles/units/heroes/hero_sniper/sniper_shrapnel_launch.qpcf";
    private const float LaunchHeight = 2048;
    private const float SpeechDelay = 0.1f;

    public override AimShape Aim => new(AimKind.Point, CastRange, V("radius"));

    public override void OnSpellStart()
    {
        var at = AimPoint(CastRange);
        float radius = V("radius");
        float delay = V("damage_delay");
        float duration = V("duration");
        Owner.PlaySound("Hero_Sniper.ShrapnelShoot");
        Fx.From(LaunchFx, Owner, Attachments.Attack1).Point(1, KelvoUnits.Above(at, LaunchHeight));
        KelvoVision.Reveal(at, radius, delay + duration, Owner.Team);
        int shatter = Fx.Witnessed.Sound("Hero_Sniper.ShrapnelShatter", at);
        int heroes = CountUnits(at, radius, TargetTeam.Enemy, TargetType.Hero);
        SpeakCustom(Talker.Query().Set("shrapneltargets", heroes).Set("abilityname", "sniper_shrapnel"), SpeechTo.Nearby, SpeechDelay);
        SimDelay.After(delay, () =>
        {
            if (HasCaster)
                Leave(new ShrapnelArea(radius, shatter), at, duration);
            else
                SimFx.StopSound(shatter);
        });
    }
}

/// <summary>The area. It keeps a slow of its own on each enemy for exactly as long as that stands inside.</summary>
public sealed class ShrapnelArea(float radius, int sound) : ThinkerLogic, IBotDangerArea
{
    private const string AreaFx = "particles/units/heroes/hero_sniper/sniper_shrapnel.qpcf";

    private readonly Dictionary<Unit, ShrapnelSlow> inside = [];
    private AreaEffect hail = null!;

    public override float ThinkInterval => EveryStep;
    public int DangerZones => 1;
    public bool DangerBlockedByMagicImmune => false;

    public Vector3 DangerCenter(int zone) => Position;
    public float DangerRadius(int zone) => radius;
    public float DangerScore(HeroUnit hero) => 0.4f;

    /// <summary>A bot that wants a fight bears it, or it would run in and out until the fight is over.</summary>
    public bool DangerAppliesTo(HeroUnit hero) => !(hero.Brain?.DesireOf(BotMode.Attack) > 0);

    public override void OnCreated()
    {
        var reach = Vector3.UnitX * KelvoUnits.U(radius);
        hail = new AreaEffect(Team, Position - reach, Position + reach, side => Fx.At(AreaFx, Position, onlyTeam: side).Value(1, radius));
        hail.Show();
    }

    public override void OnThink()
    {
        hail.Show();
        using var foes = Foes(Position, radius);
        foreach (var (unit, slow) in inside)
        {
            if (slow.IsAttached && foes.Contains(unit))
                continue;
            slow.Destroy();
            inside.Remove(unit);
        }
        foreach (var foe in foes)
        {
            if (!inside.ContainsKey(foe) && Apply<ShrapnelSlow>(foe, -1) is { } slow)
                inside[foe] = slow;
        }
    }

    public override void OnDestroy()
    {
        foreach (var slow in inside.Values)
            slow.Destroy();
        hail.Release();
        SimFx.StopSound(sound);
    }
}

/// <summary>The slow and damage of one area.</summary>
public sealed class ShrapnelSlow : KitDebuff
{
    public override bool AllowMultiple => true;
    public override float MoveSpeedPct => V("slow_movement_speed");
    public override float ThinkInterval => Fast ? 0.1f : 1;

    private bool Fast => V("fast_tick") > 0;

    public override void OnCreated()
    {
        if (!Fast)
            OnThink();
    }

    public override void OnThink() => Damage(Parent, V("shrapnel_damage") * ThinkInterval, DamageType.Magical);
}
