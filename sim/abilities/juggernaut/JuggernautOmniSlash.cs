namespace Kelvo.Sim;

/// <summary>The hero turns invulnerable and leaps from one random enemy to the next, striking each.</summary>
[Ability("juggernaut_omni_slash")]
public class JuggernautOmniSlash : UnitTargetAbility
{
    public const string SlashActivity = "ACT_KELVO_OVERRIDE_ABILITY_4";

    private const float LandBehind = 64;
    private const float SpecialTrailLength = 300;

    private static readonly SlashLook OmniLook =
        new("Hero_Juggernaut.OmniSlash", "particles/status_fx/status_effect_omnislash.qpcf", swift: false);

    public virtual SlashLook Look => OmniLook;

    /// <summary>Seconds between strikes.</summary>
    public float Interval =>
        KelvoRules.AttackInterval(Owner.BaseAttackTime, Owner.AttackSpeed) / MathF.Max(0.1f, OmniV("attack_rate_multiplier"));

    protected override float AreaRadius => OmniV("omni_slash_radius");

    /// <summary>A value of the hero's full version of the ability, which the short one shares.</summary>
    public float OmniV(string key) => (Owner.Ability("juggernaut_omni_slash") ?? Slot).Value(key);

    public override void ModifyCriteria(SpeechQuery query)
    {
        const TargetFlags Seen = TargetFlags.FowVisible | TargetFlags.MagicImmuneEnemies;
        if (Look.Swift || Target is null)
            return;
        if (CountUnits(Target.Position, AreaRadius, TargetTeam.Enemy, TargetType.Hero | TargetType.Basic, Seen) == 1)
            query.Set("lonetarget", 1);
    }

    public Unit? NextTarget()
    {
        using var foes = Foes(Owner.Position, AreaRadius);
        for (int i = foes.Count - 1; i >= 0; i--)
        {
            if (!CanSlash(foes[i]))
                foes.RemoveAt(i);
        }
        return foes.Count == 0 ? null : foes[SimRandom.Range(0, foes.Count)];
    }

    public void Hit(Unit target, int index)
    {
        var from = Owner.Position;
        Owner.Teleport(target.Position + Kit.Direction(target.Position - from, Facing) * KelvoUnits.U(LandBehind), duringCast: true);
        Owner.Object.Rotation = Maths.LookRotation(Kit.Direction(target.Position - Owner.Position, Facing));
        Owner.PlaySound(Look.Sound);
        ShowStrike(target, from, index);
        Sound("Hero_Juggernaut.OmniSlash.Damage", target.Position);
        Owner.PlayActivity(SlashActivity);
        target.TakeDamage(Kit.WeaponBlow(Owner, target));
    }

    public void End(Unit? last, bool onlyHeroes)
    {
        if (Owner.IsAlive)
        {
            var at = last is { IsAlive: true } ? last : Owner;
            Fx.From(Look.End, at).Bind(1, at).Bind(2, Owner, Attachments.HitLocation).Bind(3, Owner);
        }
        Announce("damageratio", onlyHeroes ? 1 : 0);
    }

    protected override void CastOn(Unit target)
    {
        Owner.Dispel(strong: false);
        Apply(Owner, new OmniSlashing { Next = target }, V("duration"))?.Slash();
    }

    private bool CanSlash(Unit foe) => foe is not HealingWardUnit && Owner.CanPickOut(foe)
        && Def.CanTargetEnemy(foe.Invulnerable, foe.IsDebuffImmune) && foe.Def.F("ImmuneToOmnislash") <= 0;

    private void ShowStrike(Unit target, Vector3 from, int index)
    {
        var to = Owner.Position;
        float length = KelvoUnits.Flat(from, to);
        Fx.From(Look.Hit, target).Bind(1, target);
        if (target is HeroUnit)
            Fx.On(Look.Overhead, target, SimFx.Overhead).Bind(1, target).Size(2, index);
        Fx.At(Look.Dash, from).Facing(0, Facing).Point(1, to).Bind(2, target, Attachments.HitLocation);
        var trail = Fx.At(Look.Trail, from).Point(1, to).Size(2, length);
        if (Look.Swift)
            trail.Bind(9, Owner).Value(10, index);
        if (length > SpecialTrailLength)
            Fx.At(Look.LongTrail, from).Point(1, to).Bind(2, target, Attachments.HitLocation).Bind(3, target);
    }
}

/// <summary>The short version that the scepter grants.</summary>
[Ability("juggernaut_swift_slash")]
public sealed class JuggernautSwiftSlash : JuggernautOmniSlash
{
    private static readonly SlashLook SwiftLook =
        new("Hero_Juggernaut.SwiftSlash", "particles/status_fx/status_effect_swiftslash.qpcf", swift: true);

    public override SlashLook Look => SwiftLook;
}

/// <summary>The sound and effects of one version of the slashing.</summary>
public sealed class SlashLook(string sound, string status, bool swift)
{
    private const string Prefix = "particles/units/heroes/hero_juggernaut/juggernaut_";

    public bool Swift => swift;
    public string Sound => sound;
    public string Status => status;
    public string Light { get; } = Effect("omnislash_light", swift);
    public string Hit { get; } = Effect("omni_slash_tgt", swift);
    public string Overhead { get; } = Effect("omni_slash_tgt_overhead", swift);
    public string Dash { get; } = Effect("omni_dash", swift);
    public string Trail { get; } = Effect("omni_slash_trail", swift);
    public string LongTrail { get; } = Effect("omni_slash_trail_special", swift);
    public string End { get; } = Effect("omni_end", swift);

    private static string Effect(string name, bool swift) => $"{Prefix}{name}{(swift ? "_scepter" : "")}.qpcf";
}

/// <summary>The state of slashing; it ends early when no enemy is left.</summary>
public sealed class OmniSlashing : KitModifier
{
    /// <summary>The unit to strike next, or null for a random one.</summary>
    public Unit? Next;

    private Unit? last;
    private int strikes;
    private bool onlyHeroes = true;
    private float nextAt;

    public override string Icon => "juggernaut_omni_slash";
    public override string EffectName => Omni.Look.Light;
    public override string StatusEffect => Omni.Look.Status;
    public override int StatusEffectPriority => 100;
    public override float ThinkInterval => SimTime.Dt;
    public override float AttackSpeed => Omni.OmniV("bonus_attack_speed");
    public override float BonusDamage => Omni.OmniV("bonus_damage");
    public override bool Disarmed => true;
    public override bool Rooted => true;
    public override bool MotionControlled => true;
    public override bool Invulnerable => true;

    private JuggernautOmniSlash Omni => Logic<JuggernautOmniSlash>();

    /// <summary>The short slashing, cast during the long one, does not cut it off.</summary>
    public override void Refresh(float duration) => base.Refresh(MathF.Max(duration, Remaining));

    public void Slash()
    {
        if ((Next is { IsAlive: true } ? Next : Omni.NextTarget()) is not { } target)
        {
            Destroy();
            return;
        }
        last = target;
        Next = null;
        onlyHeroes &= target.LooksLikeHero;
        Omni.Hit(target, strikes++);
        nextAt = SimTime.Now + Omni.Interval;
    }

    public override void OnThink()
    {
        Kit.KeepActivity(Parent, JuggernautOmniSlash.SlashActivity);
        if (SimTime.Now >= nextAt)
            Slash();
    }

    public override void OnDestroy()
    {
        Omni.End(last, onlyHeroes);
        Kit.EndActivity(Parent, JuggernautOmniSlash.SlashActivity);
    }
}
